using Wadi.Rules;

namespace Wadi.Client.Home;

/// <summary>One thing that comes out of a chest, or at last all of it together.</summary>
/// <param name="quantity">Gold, pearls, or copies of the card.</param>
/// <param name="goldConverted">What the copies that found no room have brought.</param>
/// <param name="oldQuantity">Copies held before.</param>
public sealed record OpenChestQueue(OpenChestQueue.QueueType queueType, int quantity = 0, CardType cardType = default, int goldConverted = 0, int oldQuantity = 0)
{
    public enum QueueType { GOLD, GEM, CARD, SUMMARY }
}
