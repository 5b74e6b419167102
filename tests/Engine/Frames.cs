namespace Wadi.Engine.Tests;

/// <summary>Lets an application without a window live, and shows what it has drawn.</summary>
internal static class Frames
{
    public static void Run(this Application application, double seconds, double frame = 0.05)
    {
        // Half a frame of grace for rounding errors.
        for (double passed = frame / 2; passed < seconds; passed += frame) application.Frame(frame);
    }

    /// <summary>Four corners for each quad of the last frame, in units from the middle of the screen, y up.</summary>
    public static Vertex[] DrawnCorners(this Application application)
    {
        DrawList list = application.Drawing.List;
        return [.. list.Vertices.Take(4 * list.QuadCount).Select(v => v with { Position = new(v.Position.X - 320, 512 - v.Position.Y) })];
    }
}
