using Wadi.Client.Base;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Home;

/// <summary>One thing about a card: what it is called, how much it is, and what the next level adds.</summary>
public sealed class CardInfoRow : Widget
{
    private const string Growth = "3F8F1E";

    private static readonly Rgba Highlight = Rgba.Hex(0xC8F0A0);

    private readonly FactTile _tile;
    private readonly bool _isDark;
    private readonly Knob infoBtn = new("Info") { Size = new(38) };

    /// <param name="isDark">Rows beside each other alternate.</param>
    public CardInfoRow(float width, bool isDark)
    {
        _isDark = isDark;
        Size = new(width, 55);
        _tile = new("", "", "", isDark) { Width = width };
        infoBtn.At = new(width / 2 - 21, 0);
        Children.Add([_tile, infoBtn]);
    }

    /// <summary>What the next level adds to it; null when it does not grow, or not yet.</summary>
    public CardStatistic? CardLevelUpStatistic { get; private set; }

    /// <summary>Asks about whoever the card brings onto the field.</summary>
    public Handlers InfoClicked => infoBtn.Clicked;

    public bool HasInfo => infoBtn.Object.Active;

    /// <summary>Where in the world that button is.</summary>
    public System.Numerics.Vector3 InfoPlace => infoBtn.Object.Position;

    /// <param name="card">None for whoever a card brings onto the field.</param>
    /// <param name="next">One level higher.</param>
    /// <param name="ableToUpgrade">What it adds is within reach.</param>
    public void SetProperties(Statistic property, BaseCardLevelReference? card, BaseUnitLevelReference level, BaseUnitLevelReference? next, bool ableToUpgrade)
    {
        CardStatistic statistic = CardStatistic.Describe(property, card, level, next);
        bool grows = ableToUpgrade && statistic.Increase != "";
        CardLevelUpStatistic = grows ? statistic : null;
        _tile.Source = _isDark && !grows ? "SlipSand" : "Slip";
        _tile.Color = grows ? Highlight : Rgba.White;
        (_tile.Icon.Source, _tile.Caption.Text, _tile.Value.Text) = (statistic.Icon, statistic.Title, grows ? statistic.Tell(Growth) : statistic.Value);
        infoBtn.Object.Active = card != null && (property == Statistic.SummonUnitLevel || property == Statistic.SpeedBuff && card.type != CardType.Rage);
        float room = Width - 72 - (infoBtn.Object.Active ? 34 : 0);
        _tile.Caption.Width = _tile.Value.Width = room;
        _tile.Icon.FitInto(new(41));
    }
}
