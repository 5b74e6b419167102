namespace Wadi.Rules;

/// <summary>A place that a clan can name as its home. The first stands for the whole world.</summary>
public sealed class CountryCodeReference
{
    /// <summary>The code that stands for no country in particular.</summary>
    public const string World = "XW";

    public string countryName { get; init; } = "";
    public string countryCode2 { get; init; } = "";
    public string countryCode3 { get; init; } = "";

    public static IReadOnlyList<CountryCodeReference> GetList() => GameData.Current.Countries;

    internal static CountryCodeReference Read(DataRow row) => new()
    {
        countryName = row.Text(0),
        countryCode2 = row.Text(1),
        countryCode3 = row.Text(2),
    };
}
