using Wadi.Client.Base;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Home;

public sealed partial class BattlePage
{
    private static readonly Rgba Ready = Rgba.Hex(0xFFC848), Resting = Rgba.Hex(0xEDB985), Faded = Rgba.Hex(0xD9A8C8);

    private readonly Label _name = new("", TextStyles.Heading) { At = new(-198, 11), Pivot = Pivot.Left, Markup = false };
    private readonly Label _trophies = new("", TextStyles.Number.At(26)) { At = new(154, 0) };
    private readonly Sprite _arena = new() { At = new(0, 176) };
    private readonly Ribbon _arenaRibbon = new("", RibbonLook.Teal) { At = new(0, 502), Size = new(220, 42) };
    private readonly Label _crowns = new("", TextStyles.Number.At(25));
    private readonly Label _unlocking = new("", TextStyles.Number.At(22)) { At = new(0, 45) };
    private readonly Label _locked = new("", TextStyles.Number.At(25)) { At = new(0, -52) };
    private readonly Label _chestArena = new("", TextStyles.Small.At(18).In(Palette.Quiet)) { At = new(0, 49) };

    private void Build() => Room.Children.Add([
        new Sprite("Glow") { At = new(0, 32), Size = new(500, 500), Color = Rgba.Hex(0x7A2F40, 0.5f) },
        _arena,
        MakeHeader(),
        MakeShortcuts(new() { To = Room, Left = (0, 16) }, [("Ranking", 0), ("Mail", 2), ("Chat", 0)]),
        MakeShortcuts(new() { To = Room, Right = (1, -16) }, [("Training", 0), ("Achievements", 1), ("Quests", 3)]),
        MakeFoot(),
    ]);

    /// <summary>Who the player is, and the way to the settings.</summary>
    private Widget MakeHeader() => new Sprite("Plate")
    {
        Size = new(512, 62), Parts = { new Anchor { To = Room, Top = (1, -78) } },
        Children =
        {
            MakeKnob("Avatar", -244, 70, 50),
            _name,
            new Sprite("Flag_01") { At = new(-188, -14) }.FitInto(new(24)),
            new Label { At = new(-172, -14), Pivot = Pivot.Left, Style = TextStyles.Small.At(18).In(Palette.Quiet) }.Says("Clan_Example"),
            new Sprite("Well") { At = new(138, 0), Size = new(132, 38) },
            new Sprite("Pot") { At = new(80, 2) }.FitInto(new(50)),
            _trophies,
            MakeKnob("Settings", 243, 62, 42),
        },
    };

    private Knob MakeKnob(string icon, float x, float size, float iconSize) => new("KnobBlue")
    {
        At = new(x, 0), Size = new(size, size), Children = { new Sprite(icon) { At = new(0, 3) }.FitInto(new(iconSize)) }, Clicked = { SayLater },
    };

    /// <summary>Ways to other windows along an edge, each with its number of news.</summary>
    private Widget MakeShortcuts(Anchor edge, (string Icon, int News)[] shortcuts)
    {
        var column = new Widget { Size = new(66, 300), At = new(0, 71), Parts = { edge } };
        for (int i = 0; i < shortcuts.Length; i++)
        {
            (string icon, int news) = shortcuts[i];
            var button = new IconButton(icon) { At = new(0, 113 - i * 113), Size = new(66, 66), Clicked = { SayLater } };
            Mark badge = Mark.Badge($"{news}");
            (badge.At, badge.Object.Active) = (new(27, 27), news > 0);
            button.Children.Add(badge);
            column.Children.Add(button);
        }
        return column;
    }

    private Widget MakeFoot() => new()
    {
        Size = new(560, 512), Pivot = Pivot.Bottom, Parts = { new Anchor { To = Room, Bottom = (0, 0) } },
        Children =
        {
            _arenaRibbon,
            new Sprite("ButtonBattle")
            {
                At = new(0, 419), Size = new(284, 88), Parts = { new Button { Clicked = { OnClickButtonBattle } }, new UIButtonSound() },
                Children =
                {
                    new Label("", TextStyles.BattleButton) { At = new(0, 8), Size = new(250, 70), Fit = LabelFit.Shrink, MaxLines = 1 }
                        .Says("Text_Battle"),
                },
            },
            MakeChestButton(-142, Ready, "Chest_Free_Mini", "Text_FreeChest", MakeOpenNow(38, -14, 34)),
            MakeChestButton(142, Resting, "Crown", "Text_CrownChest", MakeCrowns()),
            MakeSlot(0, AlcoveLook.Gold, "Chest_Gold00", 102, MakeOpenNow(0, -52, 30)),
            MakeSlot(1, AlcoveLook.Teal, "Chest_Silver00", 78, _unlocking, new PriceButton("14", Money.Pearls) { At = new(0, -48), Size = new(112, 38) }),
            MakeSlot(2, AlcoveLook.Dusk, "Chest_Enchanted00", 74, _chestArena, _locked),
            MakeSlot(3, AlcoveLook.Night, "Chest_None", 76, new Label("", TextStyles.Caption.In(Faded)) { At = new(0, -52) }.Says("Text_Empty")),
        },
    };

    private Widget MakeChestButton(float x, Rgba color, string picture, string key, Component state) => new Sprite("ButtonSand")
    {
        At = new(x, 318), Size = new(276, 84), Color = color, Parts = { new Button { Clicked = { SayLater } }, new UIButtonSound() },
        Children =
        {
            new Sprite(picture) { At = new(-88, 5) }.FitInto(new(86)),
            new Label("", TextStyles.Caption.At(22)) { At = new(38, 20), Size = new(160, 30), Fit = LabelFit.Shrink, MaxLines = 1 }.Says(key),
            state,
        },
    };

    private static Label MakeOpenNow(float x, float y, float size) => new Label("", TextStyles.Button.At(size)) { At = new(x, y) }.Says("Text_OpenNow");

    private Widget MakeCrowns()
    {
        var row = new Widget { At = new(38, -6), Children = { _crowns } };
        for (int i = 0; i < GameConstants.CROWN_NEED_FOR_CROWN_CHEST; i++)
            row.Children.Add(new Sprite(i < CrownsWon ? "StarOn" : "StarOff") { At = new(-68 + i * 15.2f, -21), Size = new(17, 17) });
        return row;
    }

    private Widget MakeSlot(int index, AlcoveLook look, string chest, float size, params Component[] parts)
    {
        // Much of a chest's picture is left free for its lid.
        float whole = size * 1.41f;
        return new Alcove(look)
        {
            At = new(-212 + index * 141.3f, 198), Size = new(136, 146), Parts = { new Button { Clicked = { SayLater } }, new UIButtonSound() },
            Children = { new Sprite(chest) { At = new(0, 5 + 0.086f * whole) }.FitInto(new(whole)), parts },
        };
    }
}
