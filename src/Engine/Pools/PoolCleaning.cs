namespace Wadi.Engine;

/// <summary>For components that keep something which the next life must not see: tints, directions, lists.</summary>
public interface ICleanedByPool
{
    void CleanForPool();
}

internal static class PoolCleaning
{
    /// <summary>Ends the tweens, routines and delayed calls of an object that will be used again, on every level.</summary>
    public static void EndAllThatRuns(this SceneObject at)
    {
        at.Scene?.Application.Tweens.Stop(at);
        for (int i = 0; i < at.Components.Count; i++)
        {
            Component component = at.Components[i];
            component.StopRoutines();
            component.CancelCalls();
            if (component is ICleanedByPool kept) kept.CleanForPool();
        }
        for (int i = 0; i < at.Children.Count; i++) at.Children[i].EndAllThatRuns();
    }
}
