using System.Numerics;
using Wadi.Client.Base;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Ui;

/// <summary>
/// Hands the drags that land on a row, or on anything in it, to a scroll view of its choice: one that is not above it in
/// the tree, or one that it holds on to while a recycling list switches the row off and on again.
/// </summary>
public sealed class UIDragScrollViewExtension : Component, ITouched, IDraggable, IWheeled
{
    /// <summary>The scroll view to drive; the nearest one above unless given.</summary>
    public ScrollView? scrollView;

    /// <summary>An older name of the same, taken over when the row is switched on.</summary>
    public ScrollView? draggablePanel;

    /// <summary>The row belongs to a recycling list: it keeps its scroll view while it is switched off.</summary>
    public bool isEnhanceScrollView = true;

    /// <summary>A finger that lifts from the row makes the sound of a swipe.</summary>
    public bool playDragSound;

    private ScrollView? mScroll;
    private bool mAutoFind, mStarted;

    public void FindScrollView()
    {
        ScrollView? above = Object.Parent?.GetAbove<ScrollView>();
        if (scrollView == null || mAutoFind && scrollView != above) (scrollView, mAutoFind) = (above, true);
        else if (scrollView == above) mAutoFind = true;
        mScroll = scrollView;
    }

    public void OnPress(bool isPressed)
    {
        if (isPressed || !IsActive) return;
        if (playDragSound && scrollView != null) SfxManager.Instance.PlayUISound(UISoundType.UP_DOWN_SWIPE);
        if (mAutoFind) FindScrollView();
    }

    public void OnHold(Touch touch)
    {
        if (mAutoFind && mScroll != scrollView) (mScroll, mAutoFind) = (scrollView, false);
        scrollView.Alive()?.OnHold(touch);
    }

    public bool OnDragStart(Touch touch) => scrollView is { IsActive: true } view && view.OnDragStart(touch);
    public void OnDrag(Touch touch, Vector2 delta) => scrollView.Alive()?.OnDrag(touch, delta);
    public void OnDragEnd(Touch touch) => scrollView.Alive()?.OnDragEnd(touch);
    public void OnWheel(Vector2 steps) => scrollView.Alive()?.OnWheel(steps);

    protected override void OnCreated() => Object.GetOrAdd<TouchBox>();

    protected override void OnEnabled()
    {
        if (draggablePanel != null) (scrollView, draggablePanel) = (scrollView ?? draggablePanel, null);
        if (mStarted && (mAutoFind || mScroll == null)) FindScrollView();
    }

    protected override void OnStarted()
    {
        mStarted = true;
        FindScrollView();
    }

    protected override void OnDisabled()
    {
        if (!isEnhanceScrollView) mScroll = null;
    }
}
