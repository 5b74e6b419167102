using Wadi.Engine;

namespace Wadi.Client.Home;

/// <summary>A part of a page that holds cards, chests or offers. It can fade out and in again.</summary>
public abstract class BaseCardPanel : Component
{
    private const float FadeTime = 0.25f;

    private Tween? _fading;

    /// <summary>The cards that it shows now.</summary>
    protected List<CardPrefab> cardList { get; } = [];

    public virtual void Init(BasePage page) { }
    public virtual void Destroy() => cardList.Clear();

    public void Show() => FadeTo(1);
    public void Hide() => FadeTo(0);

    /// <summary>Closes the strips of buttons.</summary>
    public void UnSelectAllCard()
    {
        foreach (CardPrefab card in cardList) card.HideCardButtons();
    }

    private void FadeTo(float alpha)
    {
        _fading?.Stop();
        _fading = Object.FadeTo(alpha, FadeTime);
    }
}
