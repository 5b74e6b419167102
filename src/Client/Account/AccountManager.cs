using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Account;

/// <summary>What the client knows of its player. Until there is a server to ask, somebody who has already played a little.</summary>
public sealed class AccountManager : MySingleton<AccountManager>
{
    public long userId { get; set; }
    public string displayName { get; set; } = "";
    public string language { get; set; } = "";
    public int trainingStep { get; set; }
    public int level { get; set; } = 1;
    public int exp { get; set; }
    public int gold { get; set; }
    public int gem { get; set; }
    public int trophy { get; set; }
    public Arena arena { get; set; }

    /// <summary>Messages of the clan that the player has not read.</summary>
    public int newMessageCount { get; set; }

    /// <summary>Who the player is to the outside game service; empty when not signed in.</summary>
    public string currentLoginGooglePlayId { get; set; } = "";

    /// <summary>On the way back from a replay that was opened in the replay channel.</summary>
    public bool isBackAfterWatchEpicReplayRow { get; set; }

    /// <summary>Fills the account after a login.</summary>
    public void Init()
    {
        (displayName, trainingStep, arena) = (Application.Texts.IsArabic ? "سليم" : "Salim", GameConstants.MAX_TRAINING_STEP, Arena.Arena1);
        (level, exp, gold, gem, trophy, newMessageCount) = (8, 1240, 12480, 356, 2480, 5);
    }

    public bool IsFinishedTraining() => trainingStep >= GameConstants.MAX_TRAINING_STEP;

    /// <summary>Cards for whose next level there are enough copies and gold.</summary>
    public int CountUpgradableCards() => 3;

    /// <summary>Screens that leave no longer want to hear of gold, pearls and levels.</summary>
    public void ClearEventListener() { }
}
