namespace Wadi.Studio;

/// <summary>Pictures that stand for things and actions.</summary>
internal static class Icons
{
    public static IEnumerable<Sketch> All =>
    [
        Toy.Icon("Coin", 48, 30, Treasures.Coin, 24),
        Toy.Icon("Pearl", 56, 34, Treasures.Pearl),
        Toy.Icon("Crown", 96, 26, Treasures.Crown),
        Toy.Icon("Pot", 64, 14, Treasures.Pot),
        Toy.Icon("Coins", 96, 34, Treasures.Coins),
    ];
}
