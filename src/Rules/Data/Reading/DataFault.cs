namespace Wadi.Rules;

/// <summary>Something wrong in a table: where it stands, and what is wrong there.</summary>
public sealed record DataFault(string File, int Line, string Text)
{
    public override string ToString() => Line > 0 ? $"{File}, line {Line}: {Text}" : $"{File}: {Text}";
}
