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
        typeof(GameEventTypeEnum), typeof(FutureGameEvents), typeof(LinkStatus), typeof(InputAction), typeof(BattleType), typeof(ChatType),
        typeof(CardType), typeof(CardStatus), typeof(CardSort), typeof(Rarity), typeof(UnitType), typeof(Arena), typeof(NPC),
        typeof(ChestType), typeof(UserChest.Status), typeof(Achievement), typeof(UserAchievement.Status),
        typeof(QuestId), typeof(DailyQuest.QuestStatus), typeof(ShopStatus), typeof(ShopOffer.OfferType), typeof(ShopGoldItemType),
        typeof(ClanRole), typeof(ClanPolicy), typeof(ClanMessageType), typeof(TribeChestStatus), typeof(MessageStatus), typeof(Emo),
        typeof(InboxMessageTypeEnum),
    ];

    [Fact]
    public void SentAndStoredValuesNeverChange()
    {
        using var file = new StreamReader(GetType().Assembly.GetManifestResourceStream("ReleasedValues.txt")!);
        string[] released = file.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        string[] current = [.. SentTypes.SelectMany(WriteValues)];

        string changed = string.Join('\n', released.Except(current)), added = string.Join('\n', current.Except(released));
        Assert.True(changed == "", $"Released games and stored data still use these values, so they must not change:\n{changed}\nThe code now has:\n{added}");
        Assert.True(added == "", $"If these values are new, add them to ReleasedValues.txt:\n{added}");
    }

    private static IEnumerable<string> WriteValues(Type type) =>
        type.GetFields(BindingFlags.Public | BindingFlags.Static).Where(static field => field.IsLiteral).Select(field =>
            string.Create(CultureInfo.InvariantCulture, $"{type.FullName!.Split('.')[^1].Replace('+', '.')}.{field.Name} = {field.GetRawConstantValue()}"));
}
