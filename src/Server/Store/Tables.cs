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
        CREATE TABLE IF NOT EXISTS searches (
            player BIGINT PRIMARY KEY, trophies INT NOT NULL, since BIGINT NOT NULL, seen BIGINT NOT NULL, server TEXT NOT NULL, site TEXT NOT NULL,
            alone INT NOT NULL);
        CREATE TABLE IF NOT EXISTS bookings (
            player BIGINT PRIMARY KEY, battle BIGINT NOT NULL, seen BIGINT NOT NULL, server TEXT NOT NULL, site TEXT NOT NULL, password TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS replays (
            id BIGINT PRIMARY KEY, arena INT NOT NULL, grade INT NOT NULL, score INT NOT NULL, views INT NOT NULL, record TEXT NOT NULL, inputs TEXT NOT NULL,
            hash BIGINT NOT NULL, edition TEXT NOT NULL, is_alike INT NOT NULL);
        CREATE INDEX IF NOT EXISTS replays_channel ON replays (arena, grade, score DESC, id DESC);
        CREATE TABLE IF NOT EXISTS viewers (battle BIGINT NOT NULL, player BIGINT NOT NULL, PRIMARY KEY (battle, player));
        CREATE TABLE IF NOT EXISTS channel (arena INT NOT NULL, place INT NOT NULL, battle BIGINT NOT NULL, PRIMARY KEY (arena, place));
        CREATE TABLE IF NOT EXISTS standings (player BIGINT PRIMARY KEY, place INT NOT NULL, local INT NOT NULL);
        CREATE TABLE IF NOT EXISTS season (player BIGINT PRIMARY KEY, place INT NOT NULL, trophies INT NOT NULL, owes INT NOT NULL);
        CREATE INDEX IF NOT EXISTS season_places ON season (place);
        CREATE INDEX IF NOT EXISTS season_owes ON season (owes, player);
        CREATE TABLE IF NOT EXISTS calendar (what TEXT PRIMARY KEY, time BIGINT NOT NULL);
        INSERT INTO calendar (what, time) VALUES ('channel', 0), ('standings', 0), ('season', 0) ON CONFLICT DO NOTHING;
        CREATE TABLE IF NOT EXISTS played (battle BIGINT NOT NULL, player BIGINT NOT NULL, PRIMARY KEY (battle, player));
        CREATE INDEX IF NOT EXISTS played_by ON played (player, battle);
        """;
}
