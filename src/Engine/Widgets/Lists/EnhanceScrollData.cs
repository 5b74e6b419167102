namespace Wadi.Engine;

/// <summary>What one row of a list shows. The list keeps such a record for every row, and widgets only for those in sight.</summary>
public abstract class EnhanceScrollData
{
    /// <summary>Which of the list's templates shows it: a value of the game's own enumeration. Another record may bring another.</summary>
    public abstract Enum type { get; }
}
