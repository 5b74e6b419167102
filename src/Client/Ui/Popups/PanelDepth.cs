using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>The depth of a window made of several panels.</summary>
internal static class PanelDepth
{
    /// <summary>That of the uppermost panel.</summary>
    public static int Highest(Panel root)
    {
        int highest = root.Depth;
        foreach (Panel panel in root.Object.GetAllBelow<Panel>(evenInactive: true)) highest = Math.Max(highest, panel.Depth);
        return highest;
    }

    /// <summary>Moves the root there, and all panels below it with it.</summary>
    public static void Move(Panel root, int depth)
    {
        int way = depth - root.Depth;
        foreach (Panel panel in root.Object.GetAllBelow<Panel>(evenInactive: true)) panel.Depth += way;
    }
}
