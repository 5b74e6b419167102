using Wadi.Client.Platform;
using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Shell;

/// <summary>Asks a new player for a language, in both of them.</summary>
public sealed class ChooseLanguagePopup : Component
{
    private readonly TextButton _english = new("English", ButtonLook.Blue) { At = new(0, 34), Size = new(300, 84) };
    private readonly TextButton _arabic = new("العربية", ButtonLook.Orange) { At = new(0, -66), Size = new(300, 84) };

    public ChooseLanguagePopup() => Children.Add([
        new Sprite("Glow") { At = new(0, 100), Size = new(1000, 1000), Color = Rgba.Hex(0xC7567E, 0.6f) },
        new Sprite("Splash_Title_EN") { At = new(-146, 290), Size = new(276, 144) },
        new Sprite("Splash_Title_AR") { At = new(146, 290), Size = new(276, 144) },
        new Frame { Size = new(420, 310) },
        new Sprite("Language") { At = new(0, 140), Size = new(110, 110) },
        _english, _arabic,
    ]);

    public void Init()
    {
        _english.Clicked.Set(Choose, "English");
        _arabic.Clicked.Set(Choose, "Arabic");
    }

    public void Show() => Object.Active = true;
    public void Hide() => Object.Active = false;

    private void Choose(string language)
    {
        Application.Texts.Language = language;
        KeyChainManager.SaveToKeyChain("language", language);
        Hide();
        Director.Instance.splashScreen.ShowLoadingGameScreen();
    }
}
