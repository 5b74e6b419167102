using Wadi.Client.Ui;

namespace Wadi.Client.Home;

/// <summary>Chests: their places, what they hold, and the moment in which they open.</summary>
public sealed class ChestFeature : Feature
{
    public override IEnumerable<BasePopup> Popups() => [new BattleChestPopup()];
    public override IEnumerable<BaseAnimatePopup> LargePopups() => [new OpenChestPopup()];

    public override IEnumerable<(string Name, Action Open)> Shots() =>
    [
        ("home/slot", static () => GameUIManager.Instance!.contentGameUI.battlePage!.GetChestSlot(1).OnClickChest()),
        ("home/chest", static () => Lobby.LobbyConnection.Instance.OpenChest(Rules.ChestType.Free, -1, -1)),
    ];
}
