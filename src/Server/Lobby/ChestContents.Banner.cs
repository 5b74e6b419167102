using Wadi.Rules;

namespace Wadi.Server;

// The chest of a banner, which likes one card more than all others.
internal sealed partial class ChestContents
{
    /// <summary>Makes so many in a hundred cards of its rarity the featured one, and adds copies of it.</summary>
    public ChestContents Favour(CardType featured, int percent, int bonus, Arena arena, Random dice)
    {
        // The tables may have lost it since the banner was hung out.
        if (BaseCardReference.Get(featured)?.rarity is not { } rarity) return this;
        CardType[] others = [.. CardPool.Of(rarity, arena).Where(card => card != featured)];
        int copies = bonus;
        for (int i = _cards.Count - 1; i >= 0; i--)
        {
            (CardType card, int count) = _cards[i];
            if (BaseCardReference.Get(card)?.rarity != rarity) continue;
            int turned = others.Length == 0 ? count : Enumerable.Range(0, count).Count(_ => dice.Next(100) < percent);
            copies += turned;
            _cards.RemoveAt(i);
            if (turned == count) continue;
            // It has had its chance already.
            if (card == featured) card = dice.GetItems([.. others.Where(other => !_cards.Exists(one => one.Card == other)).DefaultIfEmpty(others[0])], 1)[0];
            count -= turned;
            // Where there are only two, it may be the one that lies there already.
            int same = _cards.FindIndex(i, one => one.Card == card);
            if (same < 0) _cards.Insert(i, (card, count));
            else _cards[same] = (card, _cards[same].Copies + count);
        }
        if (copies > 0) _cards.Add((featured, copies));
        return this;
    }
}
