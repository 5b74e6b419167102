using System.Numerics;

namespace Wadi.Studio;

internal enum Shape : byte { Egg, Limb, Box, Cone, Ring, Leaf, Gem }

/// <summary>Adds to its lump, takes away from it, or only colours it where the two meet.</summary>
internal enum Operation : byte { Add, Cut, Paint }

/// <summary>One simple solid within a sculpture, in world measures. What the sizes mean depends on the shape.</summary>
internal struct Primitive
{
    public Shape Shape;
    public Operation Operation;
    public int Lump, Clay;

    /// <summary>How wide the joint to its lump is.</summary>
    public float Softness;

    /// <summary>Its middle and the directions of its own axes.</summary>
    public Vector3 At, AxisX, AxisY, AxisZ;

    public Vector3 Size;
    public float Round, Taper;

    /// <summary>Bent shapes promise less distance than they measure, or rays would jump through them.</summary>
    public float Caution;

    /// <summary>For limbs and leaves: the way from the first corner to the others.</summary>
    public Vector3 EdgeU, EdgeV;

    /// <summary>A ball that holds it all.</summary>
    public Vector3 Middle;
    public float Reach;
}
