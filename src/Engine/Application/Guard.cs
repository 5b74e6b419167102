namespace Wadi.Engine;

/// <summary>Calls what others have written: a fault in it is logged with its context and stops nothing else.</summary>
public static class Guard
{
    /// <param name="about">Handed on, so that the call can be a static one and leaves no garbage.</param>
    /// <param name="name">Says who was called, for the log.</param>
    /// <returns>Whether it went well.</returns>
    public static bool Run<T>(T about, Action<T> call, Func<T, string> name)
    {
        try
        {
            call(about);
            return true;
        }
        catch (Exception fault)
        {
            Log.Error(name(about), fault);
            return false;
        }
    }
}
