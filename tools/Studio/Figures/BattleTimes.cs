using System.Globalization;

namespace Wadi.Studio;

/// <summary>What the game's tables say about time, so that blows are seen to land when they count.</summary>
internal static class BattleTimes
{
    private const float Usual = 0.45f;

    private static readonly Lazy<Dictionary<string, float>> Hits = new(Read);

    /// <summary>Seconds from the beginning of an attack until it hits.</summary>
    public static float UntilHit(string figure) => Hits.Value.GetValueOrDefault(figure, Usual);

    private static Dictionary<string, float> Read()
    {
        string[][] rows = [.. File.ReadLines(Path.Combine(Project.Root, "content", "tables", "Characters.csv")).Select(line => line.Split('\t'))];
        int name = Array.IndexOf(rows[0], "prefabName"), time = Array.IndexOf(rows[0], "dealDamageTime");
        return rows.Skip(1).Where(row => row.Length > time).ToDictionary(row => row[name],
            row => int.Parse(row[time], CultureInfo.InvariantCulture) / 1000f);
    }
}
