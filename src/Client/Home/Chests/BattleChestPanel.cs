using Wadi.Client.Account;
using Wadi.Client.Base;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Home;

/// <summary>The player's places for chests, in a row.</summary>
public sealed class BattleChestPanel : Widget
{
    private const float Distance = 141.3f;

    private readonly BattleChestPrefab[] chestPrefabs =
    [
        .. Enumerable.Range(0, GameConstants.MAX_PLAYER_CHEST)
            .Select(static place => new BattleChestPrefab { At = new((place - (GameConstants.MAX_PLAYER_CHEST - 1) / 2f) * Distance, 0) }),
    ];

    public BattleChestPanel() => Children.Add(chestPrefabs);

    public void UpdateChestUI()
    {
        for (int place = 0; place < chestPrefabs.Length; place++) chestPrefabs[place].Init(AccountManager.Instance.GetChest(place));
    }

    /// <summary>A new chest falls into its place.</summary>
    public void ShowChestDropInAnimation(int index)
    {
        SceneObject chest = chestPrefabs[index].Object;
        chest.At = new(chest.At.X, 130);
        chest.MoveYTo(0, 0.6f).With(Ease.OutBounce);
        SfxManager.Instance.PlayUISound(UISoundType.WOODEN_CHEST_GET);
    }

    public BattleChestPrefab GetChestSlot(int index) => chestPrefabs[index];
}
