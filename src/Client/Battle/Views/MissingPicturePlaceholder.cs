using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Battles;

/// <summary>Replacement for a figure without pictures: a disc in the colour of its side with the first letter of its name.</summary>
internal sealed class MissingPicturePlaceholder : Component
{
    private readonly Sprite _coloredDisc = new("KnobRed") { At = new(0, 22) };
    private readonly Label _firstLetter = new("", TextStyles.Number.WithSize(30)) { At = new(0, 3) };

    public float Size { get; init; } = 1;

    /// <summary>Shows or hides the disc.</summary>
    /// <param name="name">Name of the figure. Null if the figure has pictures, which hides the disc.</param>
    public void Show(string? name)
    {
        Object.Active = name != null;
        if (name != null) _firstLetter.Text = name[..1];
    }

    public void SetTeam(ObjectTeam team) => _coloredDisc.DisplayedSprite = team == ObjectTeam.PlayerTeam ? "KnobRed" : "KnobBlue";

    protected override void OnCreated()
    {
        Object.Scale = FightCamera.FieldUnitsPerInterfaceUnit * Size;
        _coloredDisc.Children.Add(_firstLetter);
        Children.Add(_coloredDisc);
    }
}
