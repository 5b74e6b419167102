using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client.Home;

// The pages' own scrolling, up and down.
public sealed partial class ScrollerManager
{
    /// <summary>What lies between them, counted from the middle of the screen, is in good view.</summary>
    private const float BandTop = 320, BandBottom = -200;

    private Tween? tweener;
    private bool lockScrollView;

    /// <summary>No finger scrolls the pages until they are unlocked, whatever windows come and go.</summary>
    public void LockScrollView() => lockScrollView = true;
    public void UnlockScrollView() => lockScrollView = false;

    /// <summary>A view within a page is locked whenever the pages are.</summary>
    public void AddToSubScrollViews(ScrollView view) => view.IsLocked = IsScrollingLocked;
    public void RemoveFromSubScrollViews(ScrollView view) => view.IsLocked = static () => false;

    /// <summary>Scrolls the current page until a point of it is in good view. Nobody is called back when it is already.</summary>
    public void MoveTo(float duration, Vector3 pos, Action? callback = null)
    {
        ForceStopTweening();
        float height = pos.Y - camera.Object.Position.Y;
        float excess = height > BandTop ? height - BandTop : height < BandBottom ? height - BandBottom : 0;
        if (excess != 0) ScrollBy(duration, excess, callback);
    }

    /// <summary>Never beyond the page's ends.</summary>
    /// <param name="way">Upwards; the page goes the other way.</param>
    public void ScrollBy(float duration, float way, Action? callback = null)
    {
        ForceStopTweening();
        ScrollView view = scrollViews[currentPageIndex];
        Vector2 place = view.Panel.ClipOffset;
        way = view.Nearest(place + new Vector2(0, way)).Y - place.Y;
        float moved = 0;
        tweener = Application.Tweens.Number(Object, 0, way, duration, value =>
        {
            view.MoveBy(new(0, moved - value));
            moved = value;
        }).With(Ease.OutExpo).OnDone(callback);
    }

    public void MoveToTop(Action? callback = null)
    {
        ForceStopTweening();
        scrollViews[currentPageIndex].Reset();
        callback?.Invoke();
    }

    public void ForceStopTweening()
    {
        tweener?.Stop();
        tweener = null;
    }

    /// <summary>Nothing scrolls before a finger's first way is known, nor while it turns pages. Whoever waits for an opponent can still read the chat.</summary>
    private bool IsScrollingLocked() => lockScrollView || IsLocked(PageLock.Window) || currentNumTouches > 0 && (!isDragging || isMovePage);
}
