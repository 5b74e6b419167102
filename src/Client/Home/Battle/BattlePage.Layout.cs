using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client;

public sealed partial class BattlePage
{
    private readonly Label _name = new("", TextStyles.Heading) { At = new(-198, 11), Pivot = Pivot.Left, Markup = false };
    private readonly Label _trophies = new("", TextStyles.Number.At(26)) { At = new(154, 0) };
    private readonly Sprite _arena = new() { At = new(0, 176) };
    private readonly Label _arenaName;
    private readonly Ribbon _arenaRibbon = new("", RibbonLook.Teal) { At = new(0, 502), Size = new(220, 42) };

    public BattlePage() => _arenaName = _arenaRibbon.Label;

    private Widget Build()
    {
        var all = new Widget { Parts = { new Anchor { To = Room, Left = (0, 0), Right = (1, 0), Bottom = (0, 0), Top = (1, 0) }, new MirrorsInArabic() } };
        all.Children.Add([
            new Sprite("Glow") { At = new(0, 32), Size = new(500, 500), Color = Rgba.Hex(0x7A2F40, 0.5f) },
            _arena, MakeHeader(all), MakeShortcuts(all, isFirst: true), MakeShortcuts(all, isFirst: false), MakeFoot(all),
        ]);
        return all;
    }

    /// <summary>Who the player is, and the way to the settings.</summary>
    private Widget MakeHeader(Widget all) => new Sprite("Plate")
    {
        Size = new(512, 62), Parts = { new Anchor { To = all, Top = (1, -78) } },
        Children =
        {
            new Sprite("KnobBlue") { At = new(-244, 0), Size = new(70, 70), Children = { Fitted("Avatar", 0, 3, 50) }, Parts = { MakeButton() } },
            _name,
            Fitted("Flag_01", -188, -14, 24),
            new Label { At = new(-172, -14), Pivot = Pivot.Left, Style = TextStyles.Small.At(18).In(Palette.Quiet) }.Says("Clan_Example"),
            new Sprite("Well") { At = new(138, 0), Size = new(132, 38) },
            Fitted("Pot", 80, 2, 50),
            _trophies,
            new Sprite("KnobBlue") { At = new(243, 0), Size = new(62, 62), Children = { Fitted("Settings", 0, 3, 42) }, Parts = { MakeButton() } },
        },
    };

    /// <summary>The ways to other windows, along both edges.</summary>
    private Widget MakeShortcuts(Widget all, bool isFirst) => new()
    {
        Size = new(66, 300), At = new(0, 71),
        Parts = { isFirst ? new Anchor { To = all, Left = (0, 16) } : new Anchor { To = all, Right = (1, -16) } },
        Children =
        {
            isFirst
                ? (IEnumerable<Component>)[MakeShortcut("Ranking", 113, 0), MakeShortcut("Mail", -5, 2), MakeShortcut("Chat", -113, 0)]
                : [MakeShortcut("Training", 113, 0), MakeShortcut("Achievements", -5, 1), MakeShortcut("Quests", -113, 3)],
        },
    };

    private Widget MakeFoot(Widget all) => new()
    {
        Size = new(560, 512), Pivot = Pivot.Bottom, Parts = { new Anchor { To = all, Bottom = (0, 0) } },
        Children =
        {
            _arenaRibbon,
            new Sprite("ButtonBattle")
            {
                At = new(0, 419), Size = new(284, 88), Parts = { MakeButton() },
                Children = { new Label { At = new(0, 8), Size = new(250, 70), Fit = LabelFit.Shrink, MaxLines = 1, Style = TextStyles.BattleButton }.Says("Text_Battle") },
            },
            MakeChestButton(-142, "ChestPanelB_Open", "Chest_Free_Mini", "Text_FreeChest", new Label { At = new(38, -16), Style = TextStyles.Button.At(32) }.Says("Text_OpenNow")),
            MakeChestButton(142, "ChestPanelB_Empty", "Crown", "Text_CrownChest", MakeCrowns(4)),
            MakeSlot(0, AlcoveLook.Gold, "Chest_Gold00", 122, new Label { At = new(0, -52), Style = TextStyles.Button.At(30) }.Says("Text_OpenNow")),
            MakeSlot(1, AlcoveLook.Teal, "Chest_Silver00", 96, new PriceButton("14", Money.Pearls) { At = new(0, -48), Size = new(112, 38) }, "2h 14m"),
            MakeSlot(2, AlcoveLook.Dusk, "Chest_Enchanted00", 100, new Label("12h", TextStyles.Number.At(25)) { At = new(0, -52) }, "Arena 1"),
            MakeSlot(3, AlcoveLook.Night, "Chest_None", 96, new Label { At = new(0, -52), Style = TextStyles.Caption.In(Rgba.Hex(0xD9A8C8)) }.Says("Text_Empty")),
        },
    };

    private Widget MakeChestButton(float x, string ground, string picture, string key, Component state) => new Sprite(ground)
    {
        At = new(x, 318), Size = new(276, 84), Parts = { MakeButton() },
        Children =
        {
            Fitted(picture, -88, 4, 84),
            new Label { At = new(38, 18), Size = new(160, 30), Fit = LabelFit.Shrink, MaxLines = 1, Style = TextStyles.Caption.At(22) }.Says(key),
            state,
        },
    };

    private static Widget MakeCrowns(int won)
    {
        var row = new Widget { At = new(38, -8), Children = { new Label($"{won}/10", TextStyles.Number.At(24)) } };
        for (int i = 0; i < 10; i++) row.Children.Add(new Sprite(i < won ? "StarOn" : "StarOff") { At = new(-68 + i * 15.2f, -20), Size = new(17, 17) });
        return row;
    }

    private Widget MakeSlot(int index, AlcoveLook look, string chest, float size, Component state, string above = "") => new Alcove(look)
    {
        At = new(-212 + index * 141.3f, 198), Size = new(136, 146), Parts = { MakeButton() },
        Children = { Fitted(chest, 0, 4, size), new Label(above, TextStyles.Number.At(21)) { At = new(0, 45) }, state },
    };

    private IconButton MakeShortcut(string icon, float y, int news)
    {
        var button = new IconButton(icon) { At = new(0, y), Size = new(66, 66), Clicked = { SayLater }, Parts = { new UIButtonSound() } };
        if (news > 0)
        {
            Mark badge = Mark.Badge($"{news}");
            badge.At = new(27, 27);
            button.Children.Add(badge);
        }
        return button;
    }

    private Button MakeButton() => new() { Clicked = { SayLater }, Pressed = { () => SfxManager.Instance.PlayUISound(Rules.UISoundType.TAPPING_BUTTON) } };

    private static Sprite Fitted(string picture, float x, float y, float size)
    {
        var sprite = new Sprite(picture) { At = new(x, y) };
        sprite.FitInto(new Vector2(size));
        return sprite;
    }
}
