using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Lobby;

/// <summary>The window that shows what was in a chest. It opens when the chest does, and is filled once the lobby has answered.</summary>
public interface IChestReveal
{
    /// <param name="objData">The lobby's answer. Its cards also tell what turned into gold, and how many there were before.</param>
    /// <param name="oldGold">What the player had before, to count on from.</param>
    void SetContent(NetObject objData, int oldGold, int oldGem, ChestType type);
}
