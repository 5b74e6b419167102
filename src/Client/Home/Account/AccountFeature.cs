using Wadi.Client.Ui;

namespace Wadi.Client.Home;

/// <summary>The player's name, language and devices, and those who help.</summary>
public sealed class AccountFeature : Feature
{
    public override IEnumerable<BasePopup> Popups() =>
    [
        new SelectNamePopup(), new ChangeNamePopup(), new PopupChangeLanguage(), new PopupLanguageSettings(), new HelpPopup(), new CreditPopup(),
    ];

    public override IEnumerable<(string Name, Action Open)> Shots() =>
    [
        ("name", static () => GameUIPopupManager.Instance.Show(Popup.SelectNamePopup)),
        ("name/change", static () => GameUIPopupManager.Instance.Show(Popup.ChangeNamePopup)),
        ("name/confirm", static () => ((ChangeNamePopup)GameUIPopupManager.Instance.Show(Popup.ChangeNamePopup)!).Offer(Example("Salma", "سلمى"))),
        ("languages", static () => GameUIPopupManager.Instance.Show(Popup.PopupChangeLanguage)),
        ("languages/question", static () => GameUIPopupManager.Instance.Show(Popup.LanguageSettings, new LanguageToSpeak(Engine.Application.Current.Texts.IsArabic ? "English" : "Arabic"))),
        ("help", static () => GameUIPopupManager.Instance.Show(Popup.HelpPopup)),
        ("credits", static () => GameUIPopupManager.Instance.Show(Popup.CreditPopup)),
    ];

    private static string Example(string english, string arabic) => Engine.Application.Current.Texts.IsArabic ? arabic : english;
}
