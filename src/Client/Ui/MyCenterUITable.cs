using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>A table whose last row stands in the middle when it is not full.</summary>
public sealed class MyCenterUITable : Table
{
    public MyCenterUITable() => CenterLastRow = true;
}
