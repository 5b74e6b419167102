namespace Wadi.Engine;

/// <summary>Work that nobody waits for, or that must go on with the next whatever happens.</summary>
public static class Background
{
    /// <summary>Does it. A fault is written into the log and ends nothing else.</summary>
    /// <param name="what">How the log calls it, as in "looking for opponents".</param>
    /// <returns>Whether it went well.</returns>
    public static async Task<bool> Do(string what, Func<Task> work)
    {
        try
        {
            await work();
            return true;
        }
        catch (Exception fault)
        {
            Log.Error(what, fault);
            return false;
        }
    }
}
