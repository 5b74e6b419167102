using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client.Home;

/// <summary>What has a counter at the top of the home screen.</summary>
public enum Reward { Gold, Pearls, Experience }

/// <summary>
/// Something that the player has been given but has not seen arrive yet. Its counter shows the account's number without it.
/// </summary>
public sealed class Airborne
{
    private readonly TopGameUI _bars;

    internal Airborne(TopGameUI bars, Reward reward, int amount) => (_bars, Reward, Amount) = (bars, reward, amount);

    public Reward Reward { get; }
    public int Amount { get; }

    /// <summary>The counter has it, or the player has left home and none of this matters any more.</summary>
    internal bool HasLanded { get; set; }

    /// <summary>Lets it fly to its counter, which counts up when the first piece arrives.</summary>
    /// <param name="place">In the world.</param>
    /// <param name="showsAmount">Writes the number where it comes from.</param>
    /// <param name="seenBy">The camera that shows the place; that of the pages unless given.</param>
    public void FlyFrom(Vector3 place, bool showsAmount = false, Camera? seenBy = null) => _bars.Fly(this, place, showsAmount, seenBy);

    /// <summary>Counts it without a flight.</summary>
    public void Land() => _bars.Land(this);
}
