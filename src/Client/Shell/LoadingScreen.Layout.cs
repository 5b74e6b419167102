using System.Numerics;
using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Shell;

public sealed partial class LoadingScreen
{
    private Panel panelScreenLoading = null!;
    private Sprite logoSprite = null!;
    private CountBar loadingBar = null!;
    private Label tipLabel = null!;

    private void Build()
    {
        Object.Layer = Layer.UIHelper;
        panelScreenLoading = Object.Add(new Panel { Depth = UIHelper.LoadingDepth });
        Children.Add(new Evening());
        // The screen that is being left can still be touched behind it.
        Children.Add(new Widget { Parts = { UIHelper.FullScreen(), new TouchBox() } });
        Children.Add([
            Place("Clan", new(-138, -22), 170), Place("Shop", new(146, -40), 156), Place("Pot", new(-4, -108), 78),
            Place("Chest_Free_Mini", new(74, -128), 76),
        ]);
        Children.Add(logoSprite = new("Splash_Title_EN") { At = new(0, 236), Size = new(552, 288) });
        Children.Add(new Widget
        {
            Size = new(InterfaceCamera.Width, 220), Parts = { new Anchor { Bottom = (0, 0) }, new MirrorsInArabic() },
            Children =
            {
                (loadingBar = new("", BarLook.Gold) { At = new(0, 44), Size = new(420, 40) }),
                (tipLabel = new() { At = new(0, -30), Size = new(540, 84), Fit = LabelFit.Shrink, Style = TextStyles.Caption.At(22).In(Palette.Cream) }),
            },
        });
        percentageLabel = loadingBar.Label;
    }

    /// <summary>Something that stands on the sand, with the shadow that the low sun gives it.</summary>
    private static Widget Place(string picture, Vector2 at, float size)
    {
        Sprite toy = new Sprite(picture).FitInto(new(size));
        var shadow = new Sprite("Glow") { At = new(0, -0.42f * toy.Height), Size = new(1.7f * toy.Width, 0.5f * toy.Height), Color = Rgba.Hex(0x5A2030, 0.7f) };
        return new() { At = at, Children = { shadow, toy } };
    }
}
