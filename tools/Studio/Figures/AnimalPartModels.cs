using System.Numerics;

namespace Wadi.Studio;

/// <summary>Builds body parts that several animals share.</summary>
internal static class AnimalPartModels
{
    /// <summary>
    /// Builds four legs. The body's centre must be above the origin. With a stride of 2 the animal gallops. If the body rears or jumps, the
    /// legs that it lifts leave the ground.
    /// </summary>
    public static void BuildLegs(Sculpture clay, Material fur, Material hoof, Pose pose, float hipHeight, float distanceFromMiddle, float frontLegZ,
        float hindLegZ,
        float legThickness, float bodyTipDegrees)
    {
        float slope = MathF.Sin(float.DegreesToRadians(bodyTipDegrees));
        foreach (int side in new[] { -1, 1 })
            foreach (bool isFront in new[] { true, false })
            {
                bool gallops = pose.StrideFactor > 1.5f;
                float phase = gallops ? (isFront ? 0 : 0.55f) + side * 0.05f : isFront == side > 0 ? 0 : 0.5f;
                float swing = PoseCalculator.GetSine(pose.StepProgress + phase) * 0.16f * pose.StrideFactor,
                    lift = MathF.Max(0, MathF.Cos((pose.StepProgress + phase) * MathF.Tau)) * 0.13f * pose.StrideFactor;
                float z = isFront ? frontLegZ : hindLegZ, up = hipHeight + pose.HipOffset.Y - z * slope, hang = MathF.Max(0, up - hipHeight * 1.06f);
                Vector3 hip = new(side * distanceFromMiddle, up, z + pose.HipOffset.Z), hoofAt = new(side * distanceFromMiddle * 1.05f, 0.09f
                    + MathF.Max(lift, hang), z + swing * 1.4f
                    + 0.5f * hang);
                Vector3 knee = (hip + hoofAt) / 2 + new Vector3(0, 0, (isFront ? 0.6f : -0.6f) * lift + (isFront ? 0.02f : -0.03f));
                clay.Lump(0.05f, fur).Limb(hip, knee, legThickness * 1.25f, legThickness).Limb(knee, hoofAt, legThickness, legThickness * 0.86f);
                clay.Lump(0.02f, hoof).Cone(hoofAt.X, hoofAt.Y - 0.01f, hoofAt.Z + 0.02f, 0.08f, legThickness * 1.25f, legThickness * 0.95f, 0.03f);
            }
    }

    /// <summary>Builds a bat's wing: skin between three fingers. The origin is its joint.</summary>
    public static void BuildBatWing(Sculpture clay, int side, Material skin, Material bone, float wingPosition)
    {
        using var _ = clay.At(0, 0, 0, turn: side * 8, roll: side * (10 + 42 * wingPosition));
        Vector3 At(float x, float y, float z) => new(side * x, y, z);
        // The outer half of the wing follows the movement with a delay.
        float tip = 0.22f * wingPosition;
        Vector3 root = At(0, 0, 0), wrist = At(0.52f, 0.1f, 0.2f), end = At(1.16f, 0.06f - tip, 0.02f), middle = At(0.94f, -0.02f - tip, -0.38f),
            inner = At(0.5f, -0.02f, -0.46f),
            foot = At(0.06f, 0, -0.3f);
        clay.Lump(0.02f, skin).Triangle(wrist, end, middle, 0.028f).Triangle(wrist, middle, inner, 0.028f).Triangle(wrist, inner, root, 0.028f)
            .Triangle(root, inner, foot, 0.028f);
        clay.Lump(0.02f, bone).Limb(root, wrist, 0.07f, 0.05f).Limb(wrist, end, 0.05f, 0.025f).Limb(wrist, middle, 0.035f, 0.02f)
            .Limb(wrist, inner, 0.035f, 0.02f)
            .Limb(wrist, wrist + At(0.04f, 0.13f, 0.06f), 0.035f, 0.01f);
    }

    /// <summary>Builds a feathered wing. The origin is its joint.</summary>
    public static void BuildFeatherWing(Sculpture clay, int side, Material arm, Material feather, Material tip, float wingPosition, float size = 1,
        int featherCount = 6)
    {
        using var _ = clay.At(0, 0, 0, tip: -20, turn: side * 10, roll: side * (8 + 40 * wingPosition), scale: size);
        clay.Lump(0.04f, arm).Limb(0, 0, 0, side * 0.52f, 0.04f, 0.08f, 0.12f, 0.09f)
            .Limb(side * 0.52f, 0.04f, 0.08f, side * 0.96f, -0.14f * wingPosition, -0.04f, 0.09f, 0.05f);
        for (int i = 0; i < featherCount; i++)
        {
            float along = i / (featherCount - 1f), x = 0.14f + 0.78f * along;
            using (clay.At(side * x, -0.01f - 0.16f * wingPosition * MathF.Max(0, along - 0.5f), 0.02f, turn: -side * (6 + 44 * along)))
                clay.Lump(0.015f, i % 2 == 0 ? feather : tip).Egg(0, 0, -0.25f, 0.115f, 0.035f, 0.34f - 0.05f * along);
        }
    }
}
