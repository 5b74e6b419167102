using System.Numerics;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Base;

// What card screens say about cards, and where cards stand in a grid.
public static partial class Utils
{
    /// <summary>The size of a card in the grid.</summary>
    public static readonly Vector2 cardPrefabSize = new(138, 198);

    public static Rgba GetCardRarityColor(Rarity rarity) => rarity switch
    {
        Rarity.Common => Rgba.From(0.698f, 0.537f, 1),
        Rarity.Rare => Rgba.From(1, 0.776f, 0.09f),
        Rarity.Epic => Rgba.From(0.474f, 0.992f, 0.016f),
        Rarity.Legend => Rgba.From(0.004f, 0.976f, 0.98f),
        _ => Rgba.White,
    };

    public static string GetCardName(BaseCardReference card) => Say($"Card_{card.cardName}_Name");

    /// <summary>Whether it is a building, a troop or a spell.</summary>
    public static string GetCardKindText(CardType type) =>
        Say(type < CardType.Knight ? "Text_Building" : type < CardType.Fireball ? "Text_Troop" : "Text_Spell");

    /// <summary>A reach in big tiles, with a decimal where it has one.</summary>
    public static string GetRangeStr(float microRange) =>
        microRange < 2 ? Say("Text_Melee") : microRange.ToString("#.#");

    public static string GetSpeedText(float speed) => Say(speed switch
    {
        < 10 => "Text_Slow",
        < 15 => "Text_Medium",
        < 20 => "Text_Fast",
        _ => "Text_Very_Fast",
    });

    public static string? GetTargetText(BaseUnitReference unitRef) => unitRef switch
    {
        { targetOnlyBuilding: true } => Say("Text_Buildings"),
        { attackAir: true, attackGround: true } => Say("Text_Air_And_Ground"),
        { attackGround: true } => Say("Text_Ground"),
        { attackAir: true } => Say("Text_Air"),
        _ => null,
    };

    /// <summary>Seconds from one wave of spawned troops to the next.</summary>
    public static float GetSpawnSpeed(BaseUnitReference unitRef) =>
        unitRef.spawnNumber < 1 ? 0 : (unitRef.spawnPauseTime + unitRef.spawnInterval * (unitRef.spawnNumber - 1)) / 1000f;

    /// <summary>The name of what a kind brings onto the field, if it brings anything.</summary>
    public static string? GetSummonTroopText(UnitType type) => type switch
    {
        UnitType.GoblinHut => Say("Card_SpearGoblin_Name"),
        UnitType.BarbarianHut => Say("Card_Barbarian_Name"),
        UnitType.Tombstone or UnitType.Witch => Say("Card_Skeleton_Name"),
        UnitType.FirespiritHut => Say("Card_FireSpirits_Name"),
        UnitType.Golem => Say("Card_Golemite_Name"),
        UnitType.LavaHound => Say("Card_LavaPups_Name"),
        UnitType.GoblinBarrel => Say("Card_Goblin_Name"),
        UnitType.RageBarbarianBottle => Say("Card_Rage_Name"),
        UnitType.Graveyard => Say("Text_Skeleton"),
        _ => null,
    };

    /// <summary>The rarer the card that was bought, the finer the sound.</summary>
    public static void PlayPurchaseSuccessSound(Rarity rarity)
    {
        UISoundType? sound = rarity switch
        {
            Rarity.Common => UISoundType.BUYING_COMMON_CARD,
            Rarity.Rare => UISoundType.BUYING_RARE_CARD,
            Rarity.Epic => UISoundType.BUYING_EPIC_CARD,
            Rarity.Legend => UISoundType.BUYING_LEGENDARY_CARD,
            _ => null,
        };
        if (sound != null) SfxManager.Instance.PlayUISound(sound.Value);
    }

    private static string Say(string key) => Application.Current.Texts.Get(key);
}
