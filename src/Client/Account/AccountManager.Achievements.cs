using Wadi.Client.Lobby;
using Wadi.Rules;

namespace Wadi.Client.Account;

// The achievements, and the events that are told only once for each account.
public sealed partial class AccountManager
{
    private UserAchievement[] achievements = [];
    private readonly List<string> trackingEventSent = [];

    /// <summary>A kind that the server did not send is at its beginning, and stays there.</summary>
    public UserAchievement GetAchievement(Achievement type) => Array.Find(achievements, achievement => achievement.type == type) ?? new(type, level: 1);

    public int GetNumbClaimableAchievement() => achievements.Count(static achievement => achievement.status == UserAchievement.Status.CLAIMABLE);
    public void IncreaseAchievementProgress(Achievement type, int addQuantity) => UpdateAchievement(type, GetAchievement(type).progress + addQuantity);

    public void UpdateAchievement(Achievement type, int quantity)
    {
        UserAchievement achievement = GetAchievement(type);
        if (achievement.status == UserAchievement.Status.FINISHED) return;
        achievement.SetProgress(quantity);
        Tell(AccountPart.Achievements);
    }

    /// <summary>Gives the player what a step brings that is done, and goes on to the next.</summary>
    public void ClaimAchievement(Achievement type)
    {
        UserAchievement achievement = GetAchievement(type);
        if (achievement is not { status: UserAchievement.Status.CLAIMABLE, nextStep: { } step }) return;
        AddExp(step.expReward);
        AddGem(step.pearlReward);
        achievement.Claim();
        Tell(AccountPart.Achievements);
        SendGameAnalyticEvent(type switch
        {
            Achievement.TeamPlayer => "A_Achievements_Team_Player",
            Achievement.FriendInNeed => $"A_Achievements_Friend_In_Need_{achievement.level}",
            Achievement.RoadToGlory => $"A_Achievements_Road_To_Glory_{achievement.level}",
            Achievement.Gatherer => $"A_Achievements_Gatherer_{achievement.level}",
            Achievement.TVDirodi => "A_Achievements_Epic_Replays",
            _ => $"A_Achievements_Completionist_{achievement.level}",
        });
        LobbyConnection.Instance.ClaimAchievement(type, step.pearlReward);
    }

    /// <summary>Notes that the player has got somewhere for the first time; each name counts once for an account.</summary>
    public void SendGameAnalyticEvent(string eventName)
    {
        string name = eventName.Trim();
        if (HasSentThisTrackingEvent(name)) return;
        LobbyConnection.Instance.AddTrackedData(name);
        AddTrackedEvent(name);
    }

    public bool HasSentThisTrackingEvent(string eventName) => trackingEventSent.Contains(eventName);
    public void AddTrackedEvent(string eventName) => trackingEventSent.Add(eventName);
}
