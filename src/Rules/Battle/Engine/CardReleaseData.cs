using System.Numerics;

namespace Wadi.Rules;

/// <summary>
/// Something on its way to the field: a card, or an object that another one spawns. The two have numberings of their own
/// that overlap, so each release holds either.
/// </summary>
public sealed class CardReleaseData
{
    public readonly CardType card;
    public readonly UnitType unit = UnitType.None;

    /// <summary>The index of the first object that comes.</summary>
    public readonly int objectIndex;
    public readonly int objectLevel;
    public readonly Vector2 position;
    public readonly ObjectTeam team;

    /// <summary>The step in which it comes.</summary>
    public readonly int releaseFrame;
    public bool ignoreDeployTime { get; init; }

    /// <summary>Played with the mirror card.</summary>
    public bool isMirror { get; init; }
    public bool isSpawnUnit => unit != UnitType.None;

    /// <summary>The hand has been dealt without it, so the screen never hears of it.</summary>
    public bool isKnown { get; init; }

    /// <summary>It has come. It stays so while a battle that goes back in time brings it again, and the screen hears of it once.</summary>
    public bool isReleased;

    public CardReleaseData(CardType card, int objectIndex, int objectLevel, Vector2 position, ObjectTeam team, int releaseFrame)
        : this(objectIndex, objectLevel, ToHundredths(position), team, releaseFrame) => this.card = card;

    public CardReleaseData(UnitType unit, int objectIndex, int objectLevel, Vector2 position, ObjectTeam team, int releaseFrame)
        : this(objectIndex, objectLevel, position, team, releaseFrame) => this.unit = unit;

    private CardReleaseData(int objectIndex, int objectLevel, Vector2 position, ObjectTeam team, int releaseFrame)
    {
        this.objectIndex = objectIndex;
        this.objectLevel = objectLevel;
        this.position = position;
        this.team = team;
        this.releaseFrame = releaseFrame;
    }

    /// <summary>The order in which cards come: by step, then the server's first side, then by index. 0 for the same release.</summary>
    public int CompareTo(CardReleaseData other, bool isFlipped)
    {
        int order = releaseFrame.CompareTo(other.releaseFrame);
        if (order == 0) order = isFlipped ? other.team.CompareTo(team) : team.CompareTo(other.team);
        return order != 0 ? order : objectIndex.CompareTo(other.objectIndex);
    }

    /// <summary>Servers and replays hand places on in hundredths, so nobody plays cards more exactly.</summary>
    internal static Vector2 ToHundredths(Vector2 at) => new(MathF.Round(at.X * 100) / 100, MathF.Round(at.Y * 100) / 100);

    public override string ToString() =>
        $"objectType {(isSpawnUnit ? unit.ToString() : card.ToString())} objectLevel {objectLevel} releaseFrame {releaseFrame}";
}

/// <summary>An object that has come to the field, so that a release which arrives twice brings it once.</summary>
public readonly record struct AddedObject(UnitType objectType, int objectIndex, ObjectTeam team);
