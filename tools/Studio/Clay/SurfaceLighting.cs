using System.Numerics;

namespace Wadi.Studio;

/// <summary>
/// Calculates the colours of a traced surface: warm light from the upper left, blue light from the sky and wine-red light from below, so
/// that shaded parts do not look grey. All colours are linear until the final picture is created.
/// </summary>
internal sealed class SurfaceLighting
{
    private static readonly Vector3 SunColor = new(1.19f, 1.10f, 0.97f), SkyColor = new(0.50f, 0.60f, 0.86f), GroundColor = new(0.40f, 0.30f, 0.36f),
        HighlightColor = new(1, 0.97f, 0.9f), RimLightColor = new(0.10f, 0.13f, 0.2f), RimLightDirection = Vector3.Normalize(new(0.8f, 0.55f, -0.5f));

    private readonly TracedSurface _surface;

    /// <summary>Directions from the surface to the light and to the viewer, and the half vector between them for highlights.</summary>
    private readonly Vector3 _directionToLight, _directionToViewer, _halfVector;

    public SurfaceLighting(TracedSurface surface, TeamColors team)
    {
        (_surface, _directionToLight, _directionToViewer) = (surface, surface.Camera.DirectionToLight, surface.Camera.DirectionToViewer);
        _halfVector = Vector3.Normalize(_directionToLight + _directionToViewer);
        MaterialColors = [.. surface.Materials.Select(material => ToLinearColor(team.GetActualColor(material.Color)))];
    }

    /// <summary>Linear colours of the materials, without light.</summary>
    public Vector3[] MaterialColors { get; }

    public Vector3 GetMaterialColor(int sampleIndex) => MaterialColors[_surface.Solids[_surface.VisibleSolidIndices[sampleIndex]].MaterialIndex];

    public Vector3 GetLitColor(int x, int y)
    {
        int index = y * _surface.SampleColumns + x;
        ref readonly Solid solid = ref _surface.Solids[_surface.VisibleSolidIndices[index]];
        Material material = _surface.Materials[solid.MaterialIndex];
        Vector3 normal = _surface.Normals[index], color = MaterialColors[solid.MaterialIndex];
        if (material.Pattern != Pattern.None) color = PatternShader.ApplyPattern(material.Pattern, color, _surface, x, y);

        float sunlight = _surface.Sunlight[index], openness = _surface.AmbientLight[index];
        float facing = MathF.Max(0, Vector3.Dot(normal, _directionToViewer)), shine = MathF.Max(0, Vector3.Dot(normal, _halfVector));
        float lit = GetDiffuseBrightness(Vector3.Dot(normal, _directionToLight)) * (0.22f + 0.78f * sunlight);

        Vector3 result = color * SunColor * lit + GetAmbientLight(color, normal, openness);
        if (material.Metal > 0) result = AddMetalReflection(result, color, material.Metal, normal, openness, sunlight, lit, shine);
        result += HighlightColor * ((MathF.Pow(shine, 26) * 0.45f + MathF.Pow(shine, 7) * 0.1f) * material.Gloss * (0.3f + 0.7f * sunlight));
        // Edges that face away from the light get a cool rim light, which separates the figure from the background.
        float edge = (1 - facing) * (1 - facing) * (1 - facing) * MathF.Max(0, Vector3.Dot(normal, RimLightDirection) + 0.25f);
        result += (color * 0.7f + RimLightColor) * (edge * 0.75f * openness);
        return material.Glow > 0 ? Vector3.Lerp(result, color * (1.05f + 0.35f * facing), material.Glow) : result;
    }

    /// <summary>
    /// Returns the brightness for the cosine of the angle between the surface's normal and the light. Surfaces that face slightly away from
    /// the light also get some of it, so that the change to shade is soft.
    /// </summary>
    private static float GetDiffuseBrightness(float cosineToLight)
    {
        float lit = Math.Clamp((cosineToLight + 0.28f) / 1.28f, 0, 1);
        return lit * lit * (3 - 2 * lit) * 0.55f + lit * 0.45f;
    }

    /// <summary>
    /// Returns the indirect light. It is tinted with the material's own colour, like light that is reflected between nearby surfaces.
    /// </summary>
    private static Vector3 GetAmbientLight(Vector3 color, Vector3 normal, float ambientLight)
    {
        Vector3 ambient = Vector3.Lerp(GroundColor, SkyColor, normal.Y * 0.5f + 0.5f) * (0.25f + 0.75f * ambientLight);
        Vector3 saturated = color / MathF.Max(0.05f, MathF.Max(color.X, MathF.Max(color.Y, color.Z)));
        return color * Vector3.Lerp(Vector3.One, saturated, 0.38f) * ambient * 0.8f;
    }

    /// <summary>Adds a simplified metal reflection: a bright sky, a dark horizon and a warm ground.</summary>
    private Vector3 AddMetalReflection(
        Vector3 diffuse, Vector3 color, float metal, Vector3 normal, float ambientLight, float sunlight, float lit, float shine)
    {
        float reflectedY = (2 * Vector3.Dot(normal, _directionToViewer) * normal - _directionToViewer).Y;
        float environment = (reflectedY > 0 ? 0.52f + 0.9f * MathF.Pow(reflectedY, 0.7f) : 0.42f - 0.35f * reflectedY) * (0.45f + 0.55f * ambientLight);
        Vector3 reflection = color * new Vector3(1.05f, 1, 0.95f) * (environment * (0.62f + 0.5f * lit));
        return Vector3.Lerp(diffuse, reflection, metal * 0.7f) + color * new Vector3(0.10f, 0.07f, 0.05f)
            + (color * 0.5f + new Vector3(0.5f)) * (MathF.Pow(shine, 40) * sunlight * metal * 0.8f);
    }

    internal static Vector3 ToLinearColor(int color)
    {
        float Channel(int shift) => MathF.Pow((color >> shift & 255) / 255f, 2.2f);
        return new(Channel(16), Channel(8), Channel(0));
    }
}
