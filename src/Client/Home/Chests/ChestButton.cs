using Wadi.Client.Base;
using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Home;

/// <summary>A chest that comes back by itself: ready, resting, or to be filled with crowns.</summary>
public sealed class ChestButton : Sprite
{
    private static readonly Rgba Ready = Rgba.Hex(0xFFC848), Resting = Rgba.Hex(0xEDB985);

    private readonly Button _button = new();
    private readonly Label _open = new Label("", TextStyles.Button.At(34)) { At = new(38, -14) }.Says("Text_OpenNow");
    private readonly Label _state = new("", TextStyles.Number.At(25)) { At = new(38, -14) };
    private readonly Sprite[] _crowns;

    /// <param name="crowns">How many fill it, if any do.</param>
    public ChestButton(string picture, string key, int crowns = 0) : base("ButtonSand")
    {
        Size = new(276, 84);
        Parts.Add(_button);
        Parts.Add(new UIButtonSound());
        _crowns = [.. Enumerable.Range(0, crowns).Select(static i => new Sprite { At = new(-30 + i * 15.2f, -27), Size = new(17, 17) })];
        Children.Add([
            new Sprite(picture) { At = new(-88, 5) }.FitInto(new(86)),
            new Label("", TextStyles.Caption.At(22)) { At = new(38, 20), Size = new(160, 30), Fit = LabelFit.Shrink, MaxLines = 1 }.Says(key),
            _open, _state, .. _crowns,
        ]);
    }

    public Handlers Clicked => _button.Clicked;

    public void ShowReady() => Show(isReady: true, showsCrowns: false);

    public void ShowTime(long seconds)
    {
        Show(isReady: false, showsCrowns: false);
        UIHelper.Instance.ConvertTimeToShortFormat(_state, (int)seconds, 2, hasAgoText: false, showSeconds: true, "");
    }

    public void ShowProgress(int crowns)
    {
        Show(isReady: false, showsCrowns: true);
        _state.Text = Utils.GetShareText(crowns, _crowns.Length);
        for (int i = 0; i < _crowns.Length; i++) _crowns[i].Source = i < crowns ? "StarOn" : "StarOff";
    }

    private void Show(bool isReady, bool showsCrowns)
    {
        Color = isReady ? Ready : Resting;
        _open.Object.Active = isReady;
        _state.Object.Active = !isReady;
        _state.At = _state.At with { Y = showsCrowns ? -6 : -14 };
        foreach (Sprite crown in _crowns) crown.Object.Active = showsCrowns;
    }
}
