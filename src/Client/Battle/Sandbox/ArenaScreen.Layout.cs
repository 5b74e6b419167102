using System.Globalization;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client;

public sealed partial class ArenaScreen
{
    private const float Foot = -512, BoardHeight = 204, CardScale = 0.66f, CardWidth = 84;

    private readonly Camera _interface = new() { Name = "Interface camera", Layers = Layers.FightUI, HalfHeight = 512 };
    private readonly Sprite _chosen = new("CardSelected") { Depth = 3 };
    private readonly Knob _side = new("KnobRed"), _hold = new("KnobBlue");
    private readonly Sprite _holdSign = new("SignPause") { At = new(0, 2.5f) };
    private readonly TextButton _hurry = new("", ButtonLook.Blue) { Size = new(84, 48) };
    private readonly Label _time = new("", TextStyles.Number);
    private int _shownSecond = -1;

    private void Build()
    {
        Children.Add(_interface);
        var foot = new Widget
        {
            At = new(0, Foot), Pivot = Pivot.Bottom, Size = new(1024, BoardHeight), Parts = { new TouchBox() },
            Children =
            {
                new Sprite("HandBoard") { Size = new(1024, 240), Style = SpriteStyle.Tiled, Pivot = Pivot.Top, At = new(0, BoardHeight) },
                MakeControls(),
                MakeCards(),
            },
        };
        Children.Add(new SceneObject("Interface") { Layer = Layer.FightUI, Children = { foot } });
        ShowTime();
    }

    private Widget MakeControls()
    {
        _side.Clicked.Add(ChangeSide);
        _hold.Children.Add(_holdSign);
        _hold.Clicked.Add(Hold);
        _hurry.Clicked.Add(Hurry);
        Knob back = new("KnobBlue", "SignAgain"), step = new("KnobBlue", "SignRight");
        back.Clicked.Add(GoBack);
        step.Clicked.Add(StepOnce);
        Component[] row = [_side, back, _hold, step, _hurry];
        for (int i = 0; i < row.Length; i++) row[i].At = new(-270 + i * 62 + (i == 4 ? 16 : 0), 0);
        var controls = new Widget { At = new(0, BoardHeight - 46) };
        foreach (Component part in row) controls.Children.Add(part);
        _time.At = new(250, 0);
        controls.Children.Add(_time);
        return controls;
    }

    /// <summary>All troops and buildings, in a row that can be scrolled.</summary>
    private ScrollView MakeCards()
    {
        var row = new Widget { Size = default };
        int count = 0;
        foreach (BaseCardReference card in BaseCardReference.GetAllCards())
        {
            if (card.unitReference is not { } unit || ObjectKinds.IsSpell(unit.type)) continue;
            Widget picture = MakeCard(card);
            picture.At = new(-260 + CardWidth * count++, 0);
            row.Children.Add(picture);
        }
        _chosen.Object.Scale = CardScale;
        row.Children.Add(_chosen);
        return new()
        {
            At = new(0, 60), Movement = new(1, 0),
            Parts = { new Panel { Depth = 1, ClipArea = Rect.Around(default, new(640, 116)), ClipSoftness = new(10, 0) } },
            Children = { row },
        };
    }

    private Widget MakeCard(BaseCardReference card)
    {
        var frame = new Sprite($"CardFrame{card.rarity}");
        var picture = new Widget { Size = frame.Size, Parts = { new Button() } };
        picture.Object.Scale = CardScale;
        picture.Get<Button>()!.Clicked.Add(() => Choose(card.type, picture));
        if (Application.Atlases.Find(card.spriteName) != null) picture.Children.Add(new Sprite(card.spriteName));
        else
        {
            picture.Children.Add(new Sprite("White") { Size = new(104, 136), Color = Rgba.Lerp(Utils.GetCardRarityColor(card.rarity), Palette.Night, 0.45f) });
            picture.Children.Add(new Label(Application.Texts.Get($"Card_{card.cardName}_Name"), TextStyles.Caption) { Size = new(96, 100), Fit = LabelFit.Shrink });
        }
        picture.Children.Add(frame);
        if (card.type == _card) _chosen.At = picture.At;
        return picture;
    }

    private void Choose(CardType card, Widget picture)
    {
        _card = card;
        _chosen.At = picture.At;
    }

    private void ChangeSide()
    {
        bool isPlayer = _team != ObjectTeam.PlayerTeam;
        _team = isPlayer ? ObjectTeam.PlayerTeam : ObjectTeam.OpponentTeam;
        _side.Source = isPlayer ? "KnobRed" : "KnobBlue";
    }

    private void ShowTime()
    {
        _holdSign.Source = _isHeld ? "SignPlay" : "SignPause";
        _hurry.Text = "×" + Speeds[_speed].ToString(CultureInfo.InvariantCulture);
    }

    protected override void OnUpdated()
    {
        int second = (int)_battle.State.battleTime;
        if (second == _shownSecond) return;
        _shownSecond = second;
        _time.Text = string.Create(CultureInfo.InvariantCulture, $"{second / 60}:{second % 60:00}");
    }
}
