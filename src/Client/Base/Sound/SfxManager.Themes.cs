using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Base;

// The music that lies under a whole screen, over and over until the player leaves it.
public sealed partial class SfxManager
{
    private const float ThemeFade = 2;

    private static readonly UISoundType[]
        gameThemeMusic = [UISoundType.MENU_OST1, UISoundType.MENU_OST2, UISoundType.MENU_OST3, UISoundType.MENU_OST4, UISoundType.MENU_OST5],
        fightThemeMusic =
        [
            UISoundType.BATTLE_OST_0, UISoundType.BATTLE_OST_1, UISoundType.BATTLE_OST_2, UISoundType.BATTLE_OST_3, UISoundType.BATTLE_OST_4,
            UISoundType.BATTLE_OST_5, UISoundType.BATTLE_OST_6, UISoundType.BATTLE_OST_7, UISoundType.BATTLE_OST_8, UISoundType.BATTLE_OST_9,
        ];

    private Tween? _hush;
    private int currentGameThemeMusicIndex;
    private SoundInfo? currentGameThemeMusic, currentFightThemeMusic;

    /// <summary>Any of the five home themes.</summary>
    public void PlayGameScreenThemeMusic()
    {
        if (!isMusicOn) return;
        currentGameThemeMusicIndex = Application.Current.Dice.Next(gameThemeMusic.Length);
        currentGameThemeMusic = PlayTheme(gameThemeMusic[currentGameThemeMusicIndex]);
    }

    public void NextGameScreenThemeMusic()
    {
        if (!isMusicOn || Global.currentScreen != ScreenType.Game) return;
        StopGameScreenThemeMusic();
        currentGameThemeMusicIndex = (currentGameThemeMusicIndex + 1) % gameThemeMusic.Length;
        currentGameThemeMusic = PlayTheme(gameThemeMusic[currentGameThemeMusicIndex]);
    }

    public bool IsGameThemeMusic(string clipPath)
    {
        foreach (UISoundType theme in gameThemeMusic) if (UISoundFXReference.Get(theme)?.path == clipPath) return true;
        return false;
    }

    public void StopGameScreenThemeMusic()
    {
        if (currentGameThemeMusic != null) UnloadSoundInfo(currentGameThemeMusic);
        currentGameThemeMusic = null;
    }

    /// <summary>Each arena has its own.</summary>
    public void PlayFightScreenThemeMusic(int arena)
    {
        if (!isMusicOn) return;
        if (arena >= 0 && arena < fightThemeMusic.Length)
        {
            currentFightThemeMusic = PlayTheme(fightThemeMusic[arena]);
            return;
        }
        Log.Error($"Can't find fight music OST {arena}");
        currentFightThemeMusic = null;
    }

    public void StopFightScreenThemeMusic()
    {
        if (currentFightThemeMusic != null) UnloadSoundInfo(currentFightThemeMusic);
        currentFightThemeMusic = null;
    }

    /// <summary>Lets the music die away, before something that should be heard by itself.</summary>
    public void Hush(float seconds) => FadeMusic(musicVolume, 0, seconds);

    /// <summary>The music comes back, if it was hushed.</summary>
    public void EndHush()
    {
        if (_hush == null) return;
        FadeMusic(0, musicVolume, ThemeFade);
        _hush = null;
    }

    private void FadeMusic(float from, float to, float seconds)
    {
        _hush?.Stop();
        _hush = Application.Tweens.Number(Object, from, to, seconds, volume => SetVolumes(listMusic, volume)).Unscaled();
    }

    private SoundInfo? PlayTheme(UISoundType theme)
    {
        SoundInfo? player = PlayMusic(theme);
        if (player != null) (player.fadeInTime, player.fadeOutTime, player.loop) = (ThemeFade, ThemeFade, true);
        return player;
    }
}
