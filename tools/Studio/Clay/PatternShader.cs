using System.Numerics;

namespace Wadi.Studio;

/// <summary>Draws the patterns of surfaces, such as stones or planks. A pattern is aligned with the solid on which it lies.</summary>
internal static class PatternShader
{
    private const float JointLineBrightness = 0.5f;

    public static Vector3 ApplyPattern(Pattern pattern, Vector3 color, TracedSurface surface, int x, int y)
    {
        int index = y * surface.SampleColumns + x;
        ref readonly Solid solid = ref surface.Solids[surface.VisibleSolidIndices[index]];
        Vector3 normal = ToSolidSpace(solid, surface.Normals[index]);
        if (pattern == Pattern.Facets) return ShadeGemFacets(color, normal, surface, x, y);

        Vector3 at = ToSolidSpace(solid, surface.GetWorldPosition(x, y) - solid.Center);
        bool isRound = solid.Shape == SolidShape.Cone;
        float along = isRound ? MathF.Atan2(at.X, at.Z) : MathF.Abs(normal.X) > 0.7f ? at.Z : at.X;
        return color * pattern switch
        {
            Pattern.Stones => MathF.Abs(normal.Y) > 0.75f ? 1 : GetStoneBrightness(along * (isRound ? 0.62f : 1), at.Y),
            Pattern.Planks => GetPlankBrightness(at.Y, 7),
            Pattern.Boards => GetPlankBrightness(along, 3),
            Pattern.Shingles => GetShingleBrightness(MathF.Atan2(at.X, at.Z) * 0.45f, at.Y),
            _ => 1,
        };
    }

    private static Vector3 ToSolidSpace(in Solid solid, Vector3 worldVector) =>
        new(Vector3.Dot(worldVector, solid.AxisX), Vector3.Dot(worldVector, solid.AxisY), Vector3.Dot(worldVector, solid.AxisZ));

    private static float GetStoneBrightness(float horizontalPosition, float verticalPosition)
    {
        const float stoneHeight = 0.21f, stoneWidth = 0.34f;
        int row = (int)MathF.Floor(verticalPosition / stoneHeight);
        horizontalPosition += (row & 1) * stoneWidth / 2;
        int column = (int)MathF.Floor(horizontalPosition / stoneWidth);
        float toJoint = MathF.Min(GetDistanceToNearestEdge(verticalPosition / stoneHeight - row) * stoneHeight,
            GetDistanceToNearestEdge(horizontalPosition / stoneWidth - column) * stoneWidth);
        return toJoint < 0.014f ? JointLineBrightness + 0.06f : 0.86f + 0.26f * GetPseudoRandomNumber(row, column);
    }

    private static float GetPlankBrightness(float position, int seed)
    {
        const float plankWidth = 0.15f;
        int plank = (int)MathF.Floor(position / plankWidth);
        return GetDistanceToNearestEdge(position / plankWidth - plank) * plankWidth < 0.011f ? JointLineBrightness - 0.05f
            : 0.88f + 0.24f * GetPseudoRandomNumber(plank, seed);
    }

    private static float GetShingleBrightness(float horizontalPosition, float verticalPosition)
    {
        const float shingleHeight = 0.17f, shingleWidth = 0.2f;
        int row = (int)MathF.Floor(verticalPosition / shingleHeight);
        horizontalPosition += (row & 1) * shingleWidth / 2;
        int column = (int)MathF.Floor(horizontalPosition / shingleWidth);
        float middle = horizontalPosition / shingleWidth - column - 0.5f;
        return verticalPosition / shingleHeight - row < 0.16f + middle * middle * 1.3f ? 0.66f : 0.94f + 0.14f * GetPseudoRandomNumber(row, column);
    }

    /// <summary>Gives each facet of a gem its own brightness, and bright lines where two facets meet.</summary>
    private static Vector3 ShadeGemFacets(Vector3 color, Vector3 normal, TracedSurface surface, int x, int y)
    {
        int side = (int)MathF.Round(MathF.Atan2(normal.X, normal.Z) * 16 / MathF.Tau), height = (int)MathF.Round(normal.Y * 6);
        float bright = height >= 6 ? 0.62f : GetPseudoRandomNumber(side + 40, height + 9);
        color = color * (0.3f + 1.1f * bright) + new Vector3(0.9f * MathF.Max(0, bright - 0.66f));
        return IsGemFacetEdge(surface, x, y) ? color * 0.5f + new Vector3(0.55f, 0.7f, 0.75f) : color;
    }

    private static bool IsGemFacetEdge(TracedSurface surface, int x, int y)
    {
        if (x + 1 >= surface.SampleColumns || y + 1 >= surface.SampleRows) return false;
        int here = y * surface.SampleColumns + x, right = here + 1, below = here + surface.SampleColumns;
        return !surface.IsEmpty(right) && !surface.IsEmpty(below)
            && (Vector3.Dot(surface.Normals[here], surface.Normals[right]) < 0.985f
                || Vector3.Dot(surface.Normals[here], surface.Normals[below]) < 0.985f);
    }

    private static float GetDistanceToNearestEdge(float position) => MathF.Min(position, 1 - position);

    /// <summary>Returns a number from 0 to 1 that looks random but is always the same for the same two arguments.</summary>
    private static float GetPseudoRandomNumber(int a, int b)
    {
        uint mixed = (uint)(a * 374761393 + b * 668265263);
        mixed = (mixed ^ mixed >> 13) * 1274126177;
        return ((mixed ^ mixed >> 16) & 0xFFFF) / 65535f;
    }
}
