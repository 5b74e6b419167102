using static Wadi.Rules.ServerError;

namespace Wadi.Rules;

// A battle can only go on while everything arrives. Silence and gaps are first shown, and then end the connection.
public abstract partial class ServerLink
{
    private bool isRestarting;

    /// <summary>The opponent's cards by the server's count, and since when it stands there.</summary>
    private int enemyNumbReleasedOnServer;
    private double lastUpdateEnemyReleasedOnServer;

    // In seconds.
    private double WaitForRelease => listCurrentRequest.Count > 0 ? RealTime - listCurrentRequest[0].SentAt : 0;
    private double WaitForResume => _isWaiting ? RealTime - startGetMinimizeDataTime : 0;
    private double WaitForEnemyCard => enemyNumbReleasedOnServer > enemyReleaseCardIndex.Count && !_isWaiting ? RealTime - lastUpdateEnemyReleasedOnServer : 0;

    /// <summary>What was played before this device came, or came back, is still on its way.</summary>
    private int CardsBeyondGap => _isWaiting ? 0 : enemyReleaseCardIndex.CountBeyondGap();

    private bool IsWeak => resultDataFromServer == null && (WaitForRelease > GameConstants.BATTLE_SHOW_WEAK_CONNECTION_SECONDS
        || WaitForResume >= GameConstants.BATTLE_SHOW_WEAK_CONNECTION_SECONDS_WHEN_GET_MINIMIZE
        || WaitForEnemyCard >= GameConstants.BATTLE_WEAK_CONNECTION_MISSING_ENEMY_CARD
        || CardsBeyondGap > 0);

    /// <summary>Once in a frame, also while the battle stands still.</summary>
    public void DoUpdate()
    {
        if (battle == null || isRestarting) return;
        if (resultDataFromServer != null) ServerEndBattle();
        // Who has just come back hears in a moment what came meanwhile.
        else if (!justBecomeActive) Watch();
        ShowWeakConnection(IsWeak);
    }

    /// <summary>Ends the connection, once.</summary>
    protected void Lose(int errorCode, string extraLog = "")
    {
        if (isRestarting) return;
        isRestarting = true;
        HandleConnectionLost(errorCode, extraLog);
    }

    private void Watch()
    {
        // Over on this device: now it is the end that is awaited, and whoever shows it gives the server longer for that.
        bool isOver = battle!.State.phase == BattlePhase.END;
        if (!isOver && WaitForRelease > GameConstants.BATTLE_SHOW_WEAK_CONNECTION_SECONDS + GameConstants.BATTLE_REQUEST_TIMEOUT
            || WaitForResume >= 2 * GameConstants.BATTLE_SHOW_WEAK_CONNECTION_SECONDS_WHEN_GET_MINIMIZE) Lose(SERVER_BATTLE_REQUEST_TIME_OUT);
        else if (GameConstants.ENABLE_CHECK_ENEMY_RELEASE_CARD && WaitForEnemyCard >= GameConstants.BATTLE_MISSING_ENEMY_CARD_TIMEOUT)
            Lose(SERVER_BATTLE_MISSING_ENEMY_COMMAND_NEW);
        else if (GameConstants.ENABLE_CONNECTION_LOST_WHEN_MISSING_ENEMY_COMMAND && CardsBeyondGap > 1)
            Lose(SERVER_BATTLE_MISSING_ENEMY_COMMAND, GetReleaseCardLog(true));
    }
}
