using System.Numerics;
using static System.Runtime.Intrinsics.Vector256;
using EightFloats = System.Runtime.Intrinsics.Vector256<float>;

namespace Wadi.Studio;

/// <summary>Calculates how much of the light reaches a point and how much of it a sculpture blocks.</summary>
internal static class ShadowCalculator
{
    /// <summary>Returns the indices of the solids that can cast shadows. Solids that only paint cannot.</summary>
    public static int[] FindShadowCasters(Solid[] solids) =>
        [.. Enumerable.Range(0, solids.Length).Where(i => solids[i].Operation != SolidOperation.Paint)];

    /// <summary>
    /// Selects the solids that can cast a shadow on a small sphere, and writes their indices into the buffer. For soft shadows, the beam
    /// from the sphere to the light becomes wider by "spread" for each unit of its length.
    /// </summary>
    public static ReadOnlySpan<int> SelectShadowCasters(
        Solid[] solids, int[] casters, int[] buffer, Vector3 from, float radius, Vector3 directionToLight, float spread)
    {
        int count = 0;
        foreach (int i in casters)
        {
            ref readonly Solid solid = ref solids[i];
            Vector3 away = solid.BoundingSphereCenter - from;
            float along = MathF.Max(0, Vector3.Dot(away, directionToLight)),
                reach = solid.BoundingSphereRadius + radius + solid.BlendWidth * 0.5f + along * spread + 0.02f;
            if ((away - directionToLight * along).LengthSquared() < reach * reach) buffer[count++] = i;
        }
        return buffer.AsSpan(0, count);
    }

    /// <summary>
    /// Returns the light at several points, from 0 in full shadow to 1. The closer a ray passes a solid, the darker is the point. A higher
    /// hardness makes the shadow's soft edge narrower.
    /// </summary>
    public static EightFloats GetLightAmounts(Solid[] solids, ReadOnlySpan<int> casters, EightPoints points, Vector3 directionToLight,
        float hardness, int steps = 14)
    {
        EightFloats light = EightFloats.One, rayLength = Create(0.05f);
        for (int step = 0; step < steps && casters.Length > 0; step++)
        {
            EightFloats distance = SculptureDistance.GetDistances(solids, casters, points + EightPoints.AtDistances(directionToLight, rayLength));
            light = Min(light, Create(hardness) * distance / rayLength);
            rayLength += Min(Max(distance, Create(0.045f)), Create(0.35f));
            if (LessThanAll(light, Create(0.002f))) break;
        }
        light = Min(Max(light, EightFloats.Zero), EightFloats.One);
        return light * light * (Create(3f) - Create(2f) * light);
    }
}
