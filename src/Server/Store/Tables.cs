namespace Wadi.Server;

/// <summary>What the database holds, in words that SQLite and PostgreSQL understand alike.</summary>
internal static class Tables
{
    public const string All = """
        CREATE TABLE IF NOT EXISTS accounts (
            id BIGINT PRIMARY KEY, version BIGINT NOT NULL, name TEXT NOT NULL, country TEXT NOT NULL, trophies INT NOT NULL, level INT NOT NULL,
            data TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS accounts_ranking ON accounts (trophies DESC, id);
        CREATE INDEX IF NOT EXISTS accounts_country ON accounts (country, trophies DESC, id);
        CREATE TABLE IF NOT EXISTS devices (account BIGINT NOT NULL, device TEXT NOT NULL, pin TEXT NOT NULL, PRIMARY KEY (account, device));
        """;
}
