using Wadi.Engine;

namespace Wadi.Game.Tests;

/// <summary>Selects the tables with which a screen is recorded.</summary>
internal static class ScreenTables
{
    /// <summary>
    /// Makes battles and the battle sandbox use fixed tables. Otherwise, a change of one card's strength would move the troops in many
    /// records. All other screens use the game's own tables, because they show prices and values to the player.
    /// </summary>
    /// <param name="screen">Name of the screen that will open, such as "battle/clash".</param>
    public static void Select(Application application, string screen)
    {
        if (screen.Split('/')[^1] == "arena" || screen.Split('/')[0] is "arena" or "battle") FixedTables.UseIn(application);
    }
}
