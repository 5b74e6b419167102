namespace Wadi.Engine;

// Scrolling by itself.
public partial class EnhanceScrollContent
{
    private const float UsualTime = 1.5f;

    private Tween? tweener;

    /// <summary>Brings a row to the middle, or as near to it as the list's ends allow. A finger stops it.</summary>
    /// <param name="duration">In seconds; -1 for the usual time.</param>
    public void MoveScrollerTo(int index, float duration = -1)
    {
        if (Count == 0) return;
        StopScrolling();
        scrollView.Stop();
        float goal = scrollView.Nearest(new(0, listItems[index].localPos.Y - Area.Middle.Y)).Y;
        tweener = TweenTargets.Start(this, static list => new(list.scrollPanel.ClipOffset.Y), static (list, at) => list.ScrollTo(at.X), new(goal), duration < 0 ? UsualTime : duration)
            .With(Ease.OutExpo).OnDone(() => scrollView.KeepWithinBounds(atOnce: false));
    }

    public void MoveToBottom(float duration = -1) => MoveScrollerTo(Count - 1, duration);

    /// <summary>Back to the first row, at once.</summary>
    public void ResetPosition()
    {
        StopScrolling();
        scrollView.Reset();
    }

    private void ScrollTo(float offset)
    {
        // The reader has turned the wheel meanwhile.
        if (scrollView.IsMoving) StopScrolling();
        else scrollView.MoveBy(new(0, scrollPanel.ClipOffset.Y - offset));
    }

    private void StopScrolling() => tweener?.Stop();
}
