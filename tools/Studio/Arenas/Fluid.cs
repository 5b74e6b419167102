using System.Numerics;

namespace Wadi.Studio;

/// <summary>
/// What stands or flows where the ground lies below the level: its colour at a depth, over a bed of some colour, at a place in
/// interface units. Colours are linear.
/// </summary>
internal abstract record Fluid(float Level)
{
    public abstract Vector3 Color(float depth, Vector3 bed, float x, float y);

    protected static Vector3 Linear(int color) => Lighting.ToLinear(color);

    protected static float Share(float value, float from, float to) => Motion.Smooth(Math.Clamp((value - from) / (to - from), 0, 1));
}

/// <summary>Clear at its edges, coloured where it is deep, with foam along the banks and short glints that follow the stream.</summary>
internal sealed record Water(int Shallow, int Deep) : Fluid(Terrain.Lowland - 3)
{
    public int Foam { get; init; } = 0xF4FFF8;

    public override Vector3 Color(float depth, Vector3 bed, float x, float y)
    {
        depth += 1.1f * (Grain.Soft(x / 17, y / 8) - 0.5f);
        Vector3 color = Vector3.Lerp(Linear(Shallow), Linear(Deep), Share(depth, 1.5f, 7.5f));
        color = Vector3.Lerp(bed, color, 0.55f + 0.45f * Share(depth, 0, 3));
        // Light that the waves gather on the ground.
        float net = MathF.Abs(Grain.Soft(x / 13, y / 6) - 0.5f) + MathF.Abs(Grain.Soft(x / 8 + 30, y / 4.5f) - 0.5f);
        color *= 1 + 0.3f * Share(net, 0.16f, 0.03f);
        float line = Share(MathF.Abs(depth - 0.7f), 0.55f, 0.15f) + 0.55f * Share(MathF.Abs(depth - 2.2f - 0.6f * Grain.Soft(x / 9, 4)), 0.3f, 0.08f);
        // Short dashes that drift with the stream.
        float dash = Share(Grain.Soft(x / 22, MathF.Floor(y / 5.3f) * 7.7f), 0.8f, 0.86f) * Share(MathF.Abs(y / 5.3f - MathF.Floor(y / 5.3f) - 0.5f), 0.24f, 0.14f) * Share(depth, 3, 5);
        return Vector3.Lerp(color, Linear(Foam), MathF.Min(1, line + 0.7f * dash) * 0.8f);
    }
}
