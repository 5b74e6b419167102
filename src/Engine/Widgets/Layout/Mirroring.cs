using System.Numerics;

namespace Wadi.Engine;

/// <summary>A component that has a left and a right, which change over in a mirrored layout.</summary>
public interface IMirrored
{
    void Mirror();
}

/// <summary>
/// Keeps everything below its object mirrored while the language is Arabic: places, pivots, alignments and directions
/// change sides; texts, numbers and pictures stay readable. What is added below it later must bring one of its own.
/// </summary>
public sealed class MirrorsInArabic : Component
{
    private bool _isMirrored;

    protected override void OnCreated()
    {
        Application.Texts.Changed += Refresh;
        Refresh();
    }

    protected override void OnDestroyed() => Application.Texts.Changed -= Refresh;

    private void Refresh()
    {
        // Another listener may have destroyed it just now, while the news was still on its way.
        if (IsDestroyed || _isMirrored == Application.Texts.IsArabic) return;
        _isMirrored = !_isMirrored;
        Object.Mirror();
    }
}

public static class Mirroring
{
    /// <summary>Mirrors an object's layout within the place that it takes now. Doing so twice changes nothing.</summary>
    public static void Mirror(this SceneObject root)
    {
        float before = root.Get<Widget>()?.Area.X ?? 0;
        MirrorParts(root);
        float after = root.Get<Widget>()?.Area.X ?? 0;
        if (before != after) root.At += Vector2.Transform(new((before - after) * root.LocalScale.X, 0), root.LocalRotation);
    }

    private static void MirrorParts(SceneObject at)
    {
        for (int i = 0; i < at.Components.Count; i++)
        {
            (at.Components[i] as IMirrored)?.Mirror();
            (at.Components[i] as Layout)?.RepositionSoon();
        }
        for (int i = 0; i < at.ChildObjects.Count; i++)
        {
            SceneObject child = at.ChildObjects[i];
            // One that sees to itself only changes sides as a whole.
            if (child.Get<MirrorsInArabic>() != null)
            {
                float middle = (child.Get<Widget>()?.Area.Middle.X ?? 0) * child.LocalScale.X;
                child.At = child.At with { X = -child.At.X - 2 * middle };
                continue;
            }
            child.At = child.At with { X = -child.At.X };
            if (!child.LocalRotation.IsIdentity) child.LocalRotation = child.LocalRotation with { Y = -child.LocalRotation.Y, Z = -child.LocalRotation.Z };
            MirrorParts(child);
        }
    }
}
