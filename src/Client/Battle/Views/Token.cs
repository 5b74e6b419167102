using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Battles;

/// <summary>Stands in for a figure that nobody has drawn yet: a clay disc in its side's colour with its first letter.</summary>
internal sealed class Token : Component
{
    private readonly Sprite _disc = new("KnobRed") { At = new(0, 22) };
    private readonly Label _letter = new("", TextStyles.Number.At(30)) { At = new(0, 3) };

    public float Size { get; init; } = 1;

    /// <param name="name">Null when there is a figure.</param>
    public void Show(string? name)
    {
        Object.Active = name != null;
        if (name != null) _letter.Text = name[..1];
    }

    public void Wear(ObjectTeam team) => _disc.Source = team == ObjectTeam.PlayerTeam ? "KnobRed" : "KnobBlue";

    protected override void OnCreated()
    {
        Object.Scale = FightCamera.InterfaceUnit * Size;
        _disc.Children.Add(_letter);
        Children.Add(_disc);
    }
}
