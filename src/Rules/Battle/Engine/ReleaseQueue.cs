namespace Wadi.Rules;

/// <summary>
/// The cards of a whole battle in the order in which they come, alike on all devices. Those that have come stay, for a
/// battle that goes back brings them again.
/// </summary>
internal sealed class ReleaseQueue(Battle battle)
{
    private readonly List<CardReleaseData> _cards = [];

    /// <summary>The first that has not come.</summary>
    private int _next;

    public IReadOnlyList<CardReleaseData> Cards => _cards;

    public void Clear()
    {
        _cards.Clear();
        _next = 0;
    }

    /// <summary>Finds the card's place; false when it is there already.</summary>
    public bool Add(CardReleaseData release)
    {
        int at = _cards.Count;
        for (; at > 0; at--)
        {
            int order = _cards[at - 1].CompareTo(release, battle.IsFlipped);
            if (order == 0) return false;
            if (order < 0) break;
        }
        _cards.Insert(at, release);
        _next = Math.Min(_next, at);
        return true;
    }

    /// <summary>The next card of this step; null when all have come.</summary>
    public CardReleaseData? TakeDue()
    {
        while (_next < _cards.Count && _cards[_next].releaseFrame <= battle.frameNumber)
        {
            CardReleaseData release = _cards[_next++];
            if (release.releaseFrame == battle.frameNumber) return release;
            if (!release.isReleased) Log.Error($"Card not released!!! {release} gf {battle.frameNumber} battleId {battle.Link?.GetBattleId()}");
        }
        return null;
    }

    /// <summary>The first card that should have come by a step, and has not.</summary>
    public CardReleaseData? FindMissed(int frame) => _cards.Find(card => card.releaseFrame <= frame && !card.isReleased);

    /// <summary>The battle has gone back to just after a step.</summary>
    public void GoBackTo(int frame)
    {
        _next = 0;
        while (_next < _cards.Count && _cards[_next].releaseFrame <= frame) _next++;
    }

    /// <summary>Forgets the cards that were played after a step.</summary>
    public void Forget(int frame) => _cards.RemoveAll(release => release.releaseFrame - ObjectManager.ReleaseDelay >= frame);

    /// <summary>What has not come to pass after all is news when it does.</summary>
    public void ForgetNotices()
    {
        for (int i = _next; i < _cards.Count; i++) _cards[i].isReleased = false;
    }
}
