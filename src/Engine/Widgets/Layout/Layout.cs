namespace Wadi.Engine;

/// <summary>
/// Places or sizes widgets. It does so when it is first switched on and whenever it is told to, never by itself each
/// frame: at once with <see cref="Reposition"/>, or once before the frame is drawn with <see cref="RepositionSoon"/>.
/// </summary>
public abstract class Layout : Component, ILaidOut
{
    private bool _isDue = true;

    public void Reposition()
    {
        _isDue = false;
        Arrange();
    }

    /// <summary>One that is switched off waits until it is switched on.</summary>
    public void RepositionSoon()
    {
        _isDue = true;
        if (IsActive) Application.Layouts.Add(this);
    }

    protected abstract void Arrange();

    protected override void OnEnabled()
    {
        if (_isDue) Application.Layouts.Add(this);
    }

    /// <summary>What encloses others has to wait for them.</summary>
    private protected virtual int Turn => 1000 - Level;

    private protected int Level
    {
        get
        {
            int level = 0;
            for (SceneObject? up = Object.Parent; up != null; up = up.Parent) level++;
            return level;
        }
    }

    int ILaidOut.Turn => Turn;

    void ILaidOut.LayOut()
    {
        if (_isDue && IsActive) Reposition();
    }
}
