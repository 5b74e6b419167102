using System.Data.Common;
using Wadi.Rules;

namespace Wadi.Server;

/// <summary>A clan as it stood when it was read.</summary>
/// <param name="Trophies">Those of all members.</param>
/// <param name="Season">The one whose crowns these are.</param>
/// <param name="IsPaid">Whoever has won that season's chest has been told.</param>
internal sealed record Clan(
    long Id, string Name, string Description, int Symbol, ClanPolicy Policy, int RequiredTrophies, string Country, int Members, int Trophies,
    ClanSeason Season, int Crowns, bool IsPaid)
{
    /// <summary>Ids are written with these, so that players can tell them each other.</summary>
    private const string TagLetters = "0123456789ABCDEFGHJKMNPQRSTVWXYZ";

    private const string Columns = "id, name, description, symbol, policy, required, country, members, trophies, season, crowns, is_paid";

    /// <summary>A tag of eight letters at most.</summary>
    public const long HighestId = 1L << 40;

    public string Tag
    {
        get
        {
            string tag = "";
            for (long left = Id; left > 0; left /= TagLetters.Length) tag = TagLetters[(int)(left % TagLetters.Length)] + tag;
            return tag;
        }
    }

    public static async Task<Clan?> Find(Transaction work, long id) =>
        (await work.Rows($"SELECT {Columns} FROM clans WHERE id = @id", Read, ("id", id))).FirstOrDefault();

    /// <summary>The clan, in which nobody else changes anything until this work is done.</summary>
    public static async Task<Clan?> Lock(Transaction work, long id) =>
        (await work.Rows($"UPDATE clans SET members = members WHERE id = @id RETURNING {Columns}", Read, ("id", id))).FirstOrDefault();

    /// <summary>A mail that comes from the clan, or is about it.</summary>
    public Mail Sign(Mail mail, Account writer) => mail with
    {
        SenderId = writer.Id,
        SenderName = writer.ShownName,
        ClanId = Id,
        ClanName = Name,
        ClanSymbol = Symbol,
    };

    private static Clan Read(DbDataReader row) => new(
        row.GetInt64(0), row.GetString(1), row.GetString(2), row.GetInt32(3), (ClanPolicy)row.GetInt32(4), row.GetInt32(5), row.GetString(6),
        row.GetInt32(7), row.GetInt32(8), new(row.GetInt32(9)), row.GetInt32(10), row.GetInt32(11) != 0);
}
