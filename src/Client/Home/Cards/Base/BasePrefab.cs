using Wadi.Engine;

namespace Wadi.Client.Home;

/// <summary>Something that stands beside others of its kind on a page: a card, a chest, an offer. It can come forward, and hold still.</summary>
public abstract class BasePrefab : Widget
{
    /// <summary>As many steps nearer to the eye.</summary>
    private const int additionDepth = 20;

    /// <summary>Lies over its neighbours from now on, with all that hangs below it.</summary>
    public virtual void BringForward() => Raise(additionDepth);
    public virtual void PushBack() => Raise(-additionDepth);

    /// <summary>Nobody sees it: its animations need not go on.</summary>
    public void PauseAnimators() => SetSpeed(0);
    public void ResumeAnimators() => SetSpeed(1);

    private void Raise(int by)
    {
        foreach (Drawable part in Object.GetAllBelow<Drawable>(evenInactive: true)) part.Depth += by;
    }

    private void SetSpeed(float speed)
    {
        foreach (StatePlayer player in Object.GetAllBelow<StatePlayer>(evenInactive: true)) player.Speed = speed;
    }
}
