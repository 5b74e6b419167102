using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Ui;

/// <summary>Says at which arena the shop opens, and the replay channel with it.</summary>
public sealed class ArenaSign : Sprite
{
    private readonly Label unlockAtArenaLabel = new("", TextStyles.Title.At(33)) { Size = new(360, 50), Fit = LabelFit.Shrink, MaxLines = 1 };

    public ArenaSign() : base("PlateWalnut")
    {
        Size = new(400, 78);
        Children.Add(unlockAtArenaLabel);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Application.Texts.Changed += Say;
        Say();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Application.Texts.Changed -= Say;
    }

    private void Say() => unlockAtArenaLabel.Text = Application.Texts.Get("Text_At_Arena", GameConstants.SHOP_UNLOCK_AT_ARENA);
}
