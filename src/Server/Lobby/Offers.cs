using Wadi.Rules;
using static Wadi.Rules.ShopOffer;

namespace Wadi.Server;

/// <summary>What the shop offers a player for a while. There is one of a kind at a time: that is how players' devices find it.</summary>
internal static class Offers
{
    /// <summary>Battles for trophies won or lost in a row that the merchants notice.</summary>
    private const int Streak = 3;

    /// <summary>So many in a hundred legendary or epic cards of a banner's chest are the one on the banner.</summary>
    private const int FeaturedPercent = 50;

    /// <summary>Drops what is over, and chests of which all cards have been taken out of the game, and brings what belongs to the day.</summary>
    public static void Refresh(Account me, long now)
    {
        me.Offers.RemoveAll(offer => Days.HasCome(offer.endTimeLong, now) || (ChestType)offer.itemType switch
        {
            ChestType.Epic => CardPool.Of(Rarity.Epic, Arena.Total).Length == 0,
            ChestType.Legend => CardPool.Of(Rarity.Legend, Arena.Total).Length == 0,
            _ => false,
        });
        long midnight = Days.Next(now);
        bool isLegendThere = IsThere(Rarity.Legend);
        switch (Days.WeekdayOf(now))
        {
            case DayOfWeek.Tuesday when IsThere(Rarity.Epic): AddOnce(me, OfferType.CHEST_OFFER, ChestType.Epic, midnight, now); break;
            case DayOfWeek.Thursday when isLegendThere: AddOnce(me, OfferType.CHEST_OFFER, ChestType.Legend, midnight, now); break;
            case DayOfWeek.Saturday: AddBanner(me, Days.Next(midnight), now, isLegendThere); break;
            case DayOfWeek.Sunday: AddBanner(me, midnight, now, isLegendThere); break;
        }

        bool IsThere(Rarity rarity) => CardPool.Of(rarity, me.Arena).Length > 0;
    }

    /// <summary>Counts a battle for trophies.</summary>
    /// <param name="outcome">1 when it was won, -1 when it was lost, 0 when nobody has won.</param>
    public static void CountBattle(Account me, int outcome, long now)
    {
        me.Streak = Math.Sign(me.Streak) == outcome ? me.Streak + outcome : outcome;
        if (Math.Abs(me.Streak) < Streak) return;
        me.Streak = 0;
        OfferType type = outcome > 0 ? OfferType.WIN_STREAK : OfferType.LOSE_STREAK;
        me.Offers.RemoveAll(offer => offer.offerType == type);
        AddOnce(me, type, ChestType.Super, now + Days.Length, now);
    }

    /// <summary>The banner's card is the same for all players of an arena.</summary>
    private static void AddBanner(Account me, long end, long now, bool isLegendThere)
    {
        int weekend = (int)(end / Days.Length / 7);
        bool isLegendary = isLegendThere && weekend % 2 == 0;
        CardType[] cards = CardPool.Of(isLegendary ? Rarity.Legend : Rarity.Epic, me.Arena);
        if (cards.Length == 0) return;
        ShopOffer? banner = isLegendary
            ? AddOnce(me, OfferType.LEGENDARY_BANNER_OFFER, ChestType.LegendBanner, end, now)
            : AddOnce(me, OfferType.EPIC_BANNER_OFFER, ChestType.EpicBanner, end, now);
        if (banner == null) return;
        banner.featuredCard = cards[weekend / 2 % cards.Length];
        // Where no other can be found, all of them are.
        int percent = cards.Length == 1 ? 100 : FeaturedPercent;
        (banner.legendaryFactor, banner.epicFactor) = isLegendary ? (percent, 0) : (0, percent);
    }

    /// <returns>Null where the shop is still shut, or has such an offer already.</returns>
    private static ShopOffer? AddOnce(Account me, OfferType type, ChestType chest, long end, long now)
    {
        if (!Economy.IsShopOpen(me.Arena) || me.Offers.Exists(offer => offer.offerType == type)) return null;
        var offer = new ShopOffer(type, (int)chest, me.Arena, end, ShopStatus.AVAILABLE, false, now);
        me.Offers.Add(offer);
        return offer;
    }
}
