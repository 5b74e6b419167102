using Wadi.Client.Base;
using Wadi.Client.Account;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Client.Home;

/// <summary>Shows what was in a chest, all at once.</summary>
public sealed class OpenChestPopup : BaseAnimatePopup, IShows<ChestToReveal>
{
    /// <summary>Room for the cards.</summary>
    private const float Width = 472;

    private readonly PopupFrame _frame = new() { At = new(0, -60), Size = new(540, 620) };
    private readonly Sprite _chest = new();
    private readonly Counter _gold = new("Coin", "") { Width = 160 }, _gems = new("Pearl", "") { Width = 160 };
    private readonly Widget _cards = new();
    private readonly TextButton _close;

    public OpenChestPopup()
    {
        _close = new TextButton("") { At = new(0, -238), Size = new(220, 80), Clicked = { Hide } }.Says("Text_Ok");
        _frame.Close.Object.Active = _gold.Plus.Object.Active = _gems.Plus.Object.Active = false;
        _frame.Children.Add([_gold, _gems, _cards, _close]);
        Parts.Add(new Hears<ChestOpened>(SetContent));
        Children.Add([new Evening(), new Widget { Parts = { UIHelper.FullScreen(), new TouchBox() } }, _frame, _chest]);
    }

    public override AnimatePopup animatePopupType => AnimatePopup.OpenChest;

    /// <summary>What it holds is not known yet.</summary>
    public void SetContent(ChestToReveal content)
    {
        SetChest(content.Type, isOpen: false);
        _frame.Object.Active = false;
    }

    private void SetContent(ChestOpened news)
    {
        NetObject objData = news.Reply;
        SetChest(news.Type, isOpen: true);
        _frame.Object.Active = true;
        (int gold, int gems) = (objData[GOLD].Int, objData[PEARL].Int);
        SetCount(_gold, gold, gems > 0 ? -95 : 0);
        SetCount(_gems, gems, gold > 0 ? 95 : 0);
        while (_cards.Children.Count > 0) _cards.Children[0].Destroy();
        NetObject[] cards = objData[CARDS].Objects;
        for (int i = 0; i < cards.Length; i++)
            if (BaseCardReference.Get(cards[i][CHEST_TYPE].Int) is { } card) _cards.Children.Add(Place(card, cards[i][QUANTITY].Int, i, cards.Length));
    }

    private static void SetCount(Counter counter, int count, float x)
    {
        counter.Object.Active = count > 0;
        counter.At = new(Application.Current.Texts.IsArabic ? -x : x, 214);
        counter.Label.Text = $"+{count:N0}";
    }

    private static CardPicture Place(BaseCardReference card, int quantity, int index, int count)
    {
        int most = count > 8 ? 6 : 4, row = index / most, inRow = Math.Min(count - row * most, most);
        float room = Width / most;
        return new(card)
        {
            At = new((index % most - (inRow - 1) / 2f) * room, 90 - row * room * 1.34f), Object = { Scale = room / 151 },
            Children = { new Label($"x{quantity}", TextStyles.Number.At(30)) { At = new(0, -78) } },
        };
    }

    private void SetChest(ChestType type, bool isOpen)
    {
        _frame.Title.Label.Text = Application.Texts.Get($"{type}_Chest");
        _chest.Source = isOpen ? Utils.GetChestOpenSpriteName(type) : Utils.GetChestClosedSpriteName(type);
        _chest.FitInto(new(isOpen ? 230 : 400));
        _chest.At = new(0, isOpen ? 376 : 0);
    }
}
