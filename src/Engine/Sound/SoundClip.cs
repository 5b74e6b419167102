namespace Wadi.Engine;

/// <summary>A sound ready to play: 48 kHz, left and right in turn.</summary>
public sealed class SoundClip(short[] samples)
{
    public const int Rate = 48000;

    public short[] Samples { get; } = samples;

    /// <summary>In seconds.</summary>
    public float Length => FrameCount / (float)Rate;

    /// <summary>A frame is one sample for each ear.</summary>
    internal int FrameCount => Samples.Length / 2;

    /// <summary>Reads a QOA file. Throws when it is damaged or of another kind than 48 kHz stereo.</summary>
    public static SoundClip Read(byte[] file) => new(QoaReader.Read(file));
}
