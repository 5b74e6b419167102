using System.Collections.Concurrent;
using Wadi.Desktop;
using Wadi.Engine;

namespace Wadi.Game.Tests;

/// <summary>The one window of this process. It has a thread of its own, while screens get ready side by side on others.</summary>
internal static class Laboratory
{
    private static readonly BlockingCollection<(Application Application, TaskCompletionSource<byte[]> Picture)> Orders = [];

    static Laboratory() => new Thread(Work) { IsBackground = true, Name = "laboratory" }.Start();

    public static byte[] TakePicture(Application application)
    {
        var picture = new TaskCompletionSource<byte[]>();
        Orders.Add((application, picture));
        return picture.Task.GetAwaiter().GetResult();
    }

    private static void Work()
    {
        Darkroom? darkroom = null;
        foreach ((Application application, TaskCompletionSource<byte[]> picture) in Orders.GetConsumingEnumerable())
            try
            {
                picture.SetResult((darkroom ??= new()).TakePicture(application));
            }
            catch (Exception fault)
            {
                picture.SetException(fault);
            }
    }
}
