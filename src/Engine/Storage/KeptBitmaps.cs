using System.Collections.Concurrent;

namespace Wadi.Engine;

/// <summary>
/// Decoded pictures that outlive an application, for the next one of the same process. A game has no use for it, but
/// whoever opens a hundred, as for pictures of all screens, waits only once.
/// </summary>
/// <param name="mostBytes">What comes after so many is decoded each time.</param>
public sealed class KeptBitmaps(long mostBytes)
{
    private readonly ConcurrentDictionary<string, Bitmap> _known = new(StringComparer.Ordinal);
    private long _bytes;

    public Bitmap? Find(string key) => _known.GetValueOrDefault(key);

    public void Keep(string key, Bitmap bitmap)
    {
        if (Interlocked.Read(ref _bytes) + bitmap.Pixels.Length <= mostBytes && _known.TryAdd(key, bitmap)) Interlocked.Add(ref _bytes, bitmap.Pixels.Length);
    }
}
