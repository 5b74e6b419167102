using System.Numerics;

namespace Wadi.Engine;

/// <summary>How a row appears, or leaves.</summary>
public enum AnimateType { None, ScaleUpAndDropDown, ScaleUp, ScaleDown }

/// <summary>
/// The widget of a row. It shows one record after the other while the list scrolls, so filling it sets all that an
/// earlier record has left, and its buttons ask for the record when they are tapped. Most rows derive from
/// <see cref="EnhanceScrollPrefab{TData}"/>.
/// </summary>
public abstract class EnhanceScrollPrefab : Widget
{
    private const float animateDuration = 1.5f, minScale = 0.25f, maxScale = 1;

    private Tween? tweener, _drop;

    /// <summary>All rows of its kind are as high as its template. Otherwise each is measured when it has been filled.</summary>
    public bool fixedHeight { get; init; } = true;

    public EnhanceScrollContent scrollContent { get; private set; } = null!;
    public EnhanceRow enhanceRow { get; private set; } = null!;

    /// <summary>Fills it with a record. Called whenever the row comes into sight or has changed, and to measure it.</summary>
    public virtual void OnVisibleEvent(EnhanceRow enhanceRow, EnhanceScrollData data) { }

    /// <summary>The row it shows has another record now. One that can change more gently than by being filled anew does so here.</summary>
    public virtual void UpdateContent(EnhanceScrollData data) => OnVisibleEvent(enhanceRow, data);

    public virtual void Animate(AnimateType animateType, Action? callback = null)
    {
        ResetAnimation();
        if (animateType == AnimateType.None) return;
        bool grows = animateType != AnimateType.ScaleDown;
        Object.Scale = grows ? minScale : maxScale;
        if (animateType == AnimateType.ScaleUpAndDropDown)
        {
            // Its upper edge stays where it will be.
            Vector2 place = At;
            At += new Vector2(0, Height / 2 * (maxScale - minScale));
            _drop = Object.MoveTo(place, animateDuration).With(Ease.OutExpo);
        }
        tweener = Object.ScaleTo(grows ? maxScale : minScale, animateDuration).With(Ease.OutExpo).OnDone(callback);
    }

    /// <summary>To be called when what stands in it has grown or shrunk while it shows: the other rows make room.</summary>
    public void UpdateWidgetSize() => scrollContent.Resize(enhanceRow, FindHeight());

    internal void Join(EnhanceScrollContent list)
    {
        scrollContent = list;
        Object.Active = false;
        Object.Parent = list.Rows;
    }

    internal void Fill(EnhanceRow row)
    {
        enhanceRow = row;
        Guard.Run(this, static view => view.OnVisibleEvent(view.enhanceRow, view.enhanceRow.data), static view => $"filling a {view.GetType().Name}");
    }

    internal float FindHeight()
    {
        if (!fixedHeight) Get<Envelope>()?.Reposition();
        return Height;
    }

    /// <summary>Stands on its row.</summary>
    internal void Place()
    {
        _drop?.Stop();
        At = enhanceRow.localPos - Area.Middle;
    }

    internal void ResetAnimation()
    {
        tweener?.Stop();
        _drop?.Stop();
        Object.Scale = maxScale;
    }
}

/// <summary>The widget of rows whose records are of one class.</summary>
public abstract class EnhanceScrollPrefab<TData> : EnhanceScrollPrefab where TData : EnhanceScrollData
{
    /// <summary>What it shows now.</summary>
    protected TData data { get; private set; } = null!;

    protected abstract void SetContent(TData data);

    public override void OnVisibleEvent(EnhanceRow enhanceRow, EnhanceScrollData data)
    {
        this.data = (TData)data;
        SetContent(this.data);
    }
}
