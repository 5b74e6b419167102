using System.Numerics;

namespace Wadi.Engine;

/// <summary>Makes its widget just large enough to enclose some content, which stays where it is.</summary>
public sealed class Envelope : Layout, IMirrored
{
    /// <summary>What is enclosed with everything below it; all that lies below the widget itself unless given.</summary>
    public Component? Content { get; set; }

    /// <summary>Room left at each side.</summary>
    public Margins Padding { get; set; }

    public void Mirror() => Padding = Padding with { Left = Padding.Right, Right = Padding.Left };

    protected override void Arrange()
    {
        if (Get<Widget>() is not { } widget || FindContent() is not { } content) return;
        Vector2 scale = new(Object.LocalScale.X, Object.LocalScale.Y);
        Rect area = Rect.Between(content.X - Padding.Left, content.Y - Padding.Bottom, content.EndX + Padding.Right, content.EndY + Padding.Top);
        widget.Size = area.Size;
        Vector2 way = new(area.X - widget.Area.X, area.Y - widget.Area.Y);
        if (way == Vector2.Zero) return;
        Object.At += Vector2.Transform(way * scale, Object.LocalRotation);
        if (Content != null && !Content.Object.IsBelow(Object)) return;
        for (int i = 0; i < Object.ChildObjects.Count; i++) Object.ChildObjects[i].At -= way;
    }

    /// <summary>The content's rectangle in the widget's own space.</summary>
    private Rect? FindContent() => Content == null ? Object.BoundsOfChildren() : Content.Object.BoundsOfWidgets(Object, except: Object);
}
