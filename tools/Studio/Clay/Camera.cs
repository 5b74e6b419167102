using System.Numerics;

namespace Wadi.Studio;

/// <summary>
/// Looks at a point from the front and from above, without perspective. The tilt is in degrees: 0 looks level, 90 straight
/// down. The picture is so many world units wide.
/// </summary>
public readonly record struct Camera(float Tilt, Vector3 Target, float Width)
{
    /// <summary>From where battles are seen.</summary>
    public const float BattleTilt = 44;

    private float Angle => float.DegreesToRadians(Tilt);

    public Vector3 Right => Vector3.UnitX;
    public Vector3 Up => new(0, MathF.Cos(Angle), -MathF.Sin(Angle));

    /// <summary>Towards the viewer.</summary>
    public Vector3 Back => new(0, MathF.Sin(Angle), MathF.Cos(Angle));

    /// <summary>Towards the main light: high on the left. For level pictures it comes forward, so that faces stay bright.</summary>
    public Vector3 Light
    {
        get
        {
            float forward = Math.Clamp((BattleTilt - 4 - Tilt) / 25, 0, 1);
            return Vector3.Normalize(new(-0.55f, 1 - 0.35f * forward, 0.62f + 0.45f * forward));
        }
    }
}
