namespace Wadi.Rules;

public enum Rarity { Common, Rare, Epic, Legend }
