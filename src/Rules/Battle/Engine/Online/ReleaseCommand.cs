using System.Globalization;
using System.Numerics;

namespace Wadi.Rules;

/// <summary>
/// A card that the battle server has let somebody play, as it tells devices that have missed something: whole numbers
/// between commas.
/// </summary>
/// <param name="X">In hundredths, as its player sees the field.</param>
/// <param name="Y">In hundredths, as its player sees the field.</param>
/// <param name="Frame">The step after which it was played.</param>
/// <param name="Number">How many cards its player has played, this one included.</param>
public readonly record struct ReleaseCommand(
    CardType Card, int FirstObject, int Level, short X, short Y, int Frame, long Player, bool IsMirror, int Number)
{
    private const int Fields = 9;

    /// <summary>Whole numbers travel, so that all devices reckon the same place from them.</summary>
    public const float PlaceScale = 100;

    /// <summary>Where it was played, as its player sees the field.</summary>
    public Vector2 Place => new(X / PlaceScale, Y / PlaceScale);

    /// <summary>Reads a record; false for one that no server can have written.</summary>
    public static bool TryParse(string record, out ReleaseCommand command)
    {
        command = default;
        string[] fields = record.Split(',');
        if (fields.Length != Fields) return false;
        Span<long> numbers = stackalloc long[Fields];
        for (int i = 0; i < Fields; i++)
            if (!long.TryParse(fields[i], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out numbers[i])) return false;
        for (int i = 0; i < Fields; i++)
            if (i != 6 && numbers[i] != (i is 3 or 4 ? (short)numbers[i] : (int)numbers[i])) return false;
        command = new(
            (CardType)numbers[0], (int)numbers[1], (int)numbers[2], (short)numbers[3], (short)numbers[4], (int)numbers[5], numbers[6], numbers[7] == 1, (int)numbers[8]);
        return command.IsPossible;
    }

    public override string ToString() =>
        FormattableString.Invariant($"{(int)Card},{FirstObject},{Level},{X},{Y},{Frame},{Player},{(IsMirror ? 1 : 0)},{Number}");

    private bool IsPossible => Frame >= 0 && FirstObject > 0 && Number > 0 && BaseCardLevelReference.Get(Card, Level) != null;
}
