using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Home;

/// <summary>What a page shows until it is furnished: its picture in an alcove, its name, and what there will be.</summary>
public sealed class ComingSoon : Widget
{
    private static readonly StateSet Floating = new()
    {
        new State("Float", 4) { Loops = true, Tracks = { Track.Y("Picture", (0, -5), (2, 5), (4, -5)), Track.Turn("Picture", (0, -2), (2, 2), (4, -2)) } },
    };

    public ComingSoon(string picture, string title, string text)
    {
        Size = new(540, 560);
        var alcove = new Alcove(AlcoveLook.Sand) { At = new(0, 30), Size = new(146, 150), Object = { Scale = 1.9f } };
        PopupFrame frame = new PopupFrame("", RibbonLook.Teal) { Size = new(500, 480), Children = { alcove } }.Says(title);
        frame.Close.Object.Active = false;
        Sprite large = new Sprite(picture) { Name = "Picture" }.FitInto(new(200, 190));
        Children.Add([
            frame,
            new Sprite("Glow") { At = new(0, 36), Size = new(330, 330), Color = Palette.Cream.WithAlpha(0.8f) },
            new Widget { At = new(0, 30), Children = { large }, Parts = { new StatePlayer(Floating, "Float") } },
            new Label("", TextStyles.Body.At(22)) { At = new(0, -168), Size = new(410, 84), Fit = LabelFit.Shrink }.Says(text),
        ]);
    }
}
