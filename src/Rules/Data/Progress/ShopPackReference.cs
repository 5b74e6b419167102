using static Wadi.Rules.ShopOffer;

namespace Wadi.Rules;

/// <summary>Gems, gold and a chest that the shop offers together. An amount of 0 or no chest is left out of it.</summary>
public sealed class ShopPackReference
{
    public OfferType offerType { get; init; }
    public int itemType { get; init; }

    /// <summary>The text that names it.</summary>
    public string name { get; init; } = "";

    /// <summary>Where its chest comes from; null for the arena of the offer.</summary>
    public Arena? arena { get; init; }

    /// <summary>How many times its price it is worth; 0 when nothing is said of that.</summary>
    public int xValue { get; init; }
    public int gemAmount { get; init; }

    /// <summary>The picture of the gems, and the text that names them.</summary>
    public string gemPack { get; init; } = "";
    public int goldAmount { get; init; }

    /// <summary>As what its gold is shown.</summary>
    public ShopGoldItemType? goldPack { get; init; }
    public ChestType? chestType { get; init; }

    /// <summary>What an offer holds; null when it is no pack. There is only one for the first purchase.</summary>
    public static ShopPackReference? Get(ShopOffer offer) =>
        GameData.Current.ShopPacks.Find((int)offer.offerType, offer.offerType == OfferType.FIRST_PURCHASE ? 0 : offer.itemType);

    internal static ShopPackReference Read(DataRow row) => new()
    {
        offerType = row.Name<OfferType>(0),
        itemType = row.Int(1),
        name = row.Text(2),
        arena = row.NameOrEmpty<Arena>(3),
        xValue = row.Int(4),
        gemAmount = row.Int(5),
        gemPack = row.Text(6),
        goldAmount = row.Int(7),
        goldPack = row.NameOrEmpty<ShopGoldItemType>(8),
        chestType = row.NameOrEmpty<ChestType>(9),
    };
}
