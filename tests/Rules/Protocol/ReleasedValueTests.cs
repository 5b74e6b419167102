using System.Globalization;
using System.Reflection;

namespace Wadi.Rules.Tests;

/// <summary>
/// Checks the values that games and servers send to each other or store: message keys, commands, error codes and enums. Players
/// continue to use older games with an updated server, and databases contain what older servers have written.
/// </summary>
public sealed class ReleasedValueTests
{
    private static readonly Type[] SentTypes =
    [
        typeof(ServerCommand), typeof(ServerProperty), typeof(ServerError), typeof(EventOrigin), typeof(EventMessageTypeEnum),
        typeof(GameEventTypeEnum), typeof(FutureGameEvents), typeof(SignInLinkStatus), typeof(InputAction), typeof(BattleType), typeof(ChatType),
        typeof(CardType), typeof(CardStatus), typeof(CardSort), typeof(Rarity), typeof(UnitType), typeof(Arena), typeof(NPC),
        typeof(ChestType), typeof(UserChest.Status), typeof(Achievement), typeof(UserAchievement.Status),
        typeof(QuestId), typeof(DailyQuest.QuestStatus), typeof(ShopStatus), typeof(ShopOffer.OfferType), typeof(ShopGoldItemType),
        typeof(ClanRole), typeof(ClanPolicy), typeof(ClanMessageType), typeof(TribeChestStatus), typeof(MessageStatus), typeof(Emo),
        typeof(InboxMessageTypeEnum),
    ];

    /// <summary>
    /// The file ReleasedValues.txt contains all values. A name in the code may change, as long as its value stays the same.
    /// </summary>
    [Fact]
    public void SentAndStoredValuesNeverChange()
    {
        using var file = new StreamReader(GetType().Assembly.GetManifestResourceStream("ReleasedValues.txt")!);
        SentValue[] released = [.. file.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(SentValue.Parse)];
        SentValue[] current = [.. SentTypes.SelectMany(GetValues)];

        string changed = string.Join('\n', released.Except(current).Where(old => !IsOnlyRenamed(old, current)));
        string added = string.Join('\n', current.Except(released).Where(value => !IsOnlyRenamed(value, released)));
        Assert.True(changed == "", $"Released games and stored data still use these values, so they must not change:\n{changed}");
        Assert.True(added == "", $"Add these new values to ReleasedValues.txt:\n{added}");

        static bool IsOnlyRenamed(SentValue value, SentValue[] others) =>
            !Array.Exists(others, other => (other.Type, other.Name) == (value.Type, value.Name))
            && Array.Exists(others, other => (other.Type, other.Value) == (value.Type, value.Value));
    }

    private static IEnumerable<SentValue> GetValues(Type type) =>
        type.GetFields(BindingFlags.Public | BindingFlags.Static).Where(static field => field.IsLiteral).Select(field => new SentValue(
            type.FullName!.Split('.')[^1].Replace('+', '.'), field.Name, Convert.ToString(field.GetRawConstantValue(), CultureInfo.InvariantCulture)!));

    /// <summary>Constant or enum value, which is written as "Type.Name = Value".</summary>
    private sealed record SentValue(string Type, string Name, string Value)
    {
        public static SentValue Parse(string line)
        {
            string[] parts = line.Trim().Split(" = ");
            int dot = parts[0].LastIndexOf('.');
            return new(parts[0][..dot], parts[0][(dot + 1)..], parts[1]);
        }

        public override string ToString() => $"{Type}.{Name} = {Value}";
    }
}
