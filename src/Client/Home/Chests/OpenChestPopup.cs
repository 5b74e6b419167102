using Wadi.Client.Base;
using Wadi.Client.Lobby;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Client.Home;

/// <summary>Shows what was in a chest, all at once.</summary>
public sealed class OpenChestPopup : BaseAnimatePopup, IChestReveal
{
    private const int CardsInRow = 4;
    private const float CardScale = 0.78f;

    private readonly PopupFrame _frame = new() { At = new(0, -60), Size = new(540, 620) };
    private readonly Sprite _chest = new() { At = new(0, 340) };
    private readonly Counter _gold = new("Coin", "") { At = new(-176, 226), Width = 160 }, _gems = new("Pearl", "") { At = new(16, 226), Width = 160 };
    private readonly Widget _cards = new();
    private readonly TextButton _close;

    public OpenChestPopup()
    {
        _close = new TextButton("") { At = new(0, -238), Size = new(220, 80), Clicked = { Hide } }.Says("Text_Ok");
        _frame.Close.Object.Active = false;
        _frame.Children.Add([_gold, _gems, _cards, _close]);
        Children.Add([new Evening(), new Widget { Parts = { UIHelper.FullScreen(), new TouchBox() } }, _frame, _chest]);
    }

    public override AnimatePopup animatePopupType => AnimatePopup.OpenChest;

    /// <param name="data">The kind of chest. What it holds is not known yet.</param>
    public override void Show(object[] data)
    {
        base.Show(data);
        SetChest((ChestType)data[0], isOpen: false);
        _frame.Object.Active = false;
    }

    public void SetContent(NetObject objData, int oldGold, int oldGem, ChestType type)
    {
        SetChest(type, isOpen: true);
        _frame.Object.Active = true;
        SetCount(_gold, objData[GOLD].Int);
        SetCount(_gems, objData[PEARL].Int);
        while (_cards.Children.Count > 0) _cards.Children[0].Destroy();
        NetObject[] cards = objData[CARDS].Objects;
        for (int i = 0; i < cards.Length; i++)
            if (BaseCardReference.Get(cards[i][CHEST_TYPE].Int) is { } card) _cards.Children.Add(Place(card, cards[i][QUANTITY].Int, i, cards.Length));
    }

    private static void SetCount(Counter counter, int count)
    {
        counter.Object.Active = count > 0;
        counter.Label.Text = $"+{count:N0}";
    }

    private static CardPicture Place(BaseCardReference card, int quantity, int index, int count)
    {
        int row = index / CardsInRow, inRow = Math.Min(count - row * CardsInRow, CardsInRow);
        return new(card)
        {
            At = new((index % CardsInRow - (inRow - 1) / 2f) * 118, 96 - row * 158), Object = { Scale = CardScale },
            Children = { new Label($"x{quantity}", TextStyles.Number.At(30)) { At = new(0, -78) } },
        };
    }

    private void SetChest(ChestType type, bool isOpen)
    {
        _frame.Title.Label.Text = Application.Texts.Get($"{type}_Chest");
        _chest.Source = isOpen ? Utils.GetChestOpenSpriteName(type) : Utils.GetChestClosedSpriteName(type);
        _chest.FitInto(new(300));
    }
}
