using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Missions;

/// <summary>Fetches what the player has earned, one thing at a time. What is pressed meanwhile stays to be pressed again.</summary>
public sealed class MissionClaims : PlayerManager<MissionClaims>
{
    private static readonly Dictionary<string, (Text Title, Text Message)> m_Refusals = new()
    {
        [MissionClaimed.ALREADY_CLAIMED] = (Text.Key("MISSION_ALREADY_CLAIMED_TITLE"), Text.Key("MISSION_ALREADY_CLAIMED_MESSAGE")),
        [MissionClaimed.NOT_COMPLETED] = (Text.Key("MISSION_NOT_COMPLETED_TITLE"), Text.Key("MISSION_NOT_COMPLETED_MESSAGE")),
        [MissionClaimed.NOT_FOUND] = (Text.Key("MISSION_NOT_FOUND_TITLE"), Text.Key("MISSION_NOT_FOUND_MESSAGE")),
    };

    public bool IsClaimingReward { get; private set; }

    private static MissionCollectionManager Lists => MissionCollectionManager.Instance;

    public async Task Claim(Mission mission)
    {
        if (IsClaimingReward || !mission.IsClaimable || Lists.ControllerOf(mission) is not { } list) return;
        IsClaimingReward = true;
        var reply = await ExternalCommunicationManager.Instance.Ask(new ClaimMission { MissionId = mission.MissionId });
        IsClaimingReward = false;
        if (IsDestroyed || !reply.IsResult(out var claimed)) return;
        if (claimed.Success) Take(list, mission, claimed.Rewards);
        else Explain(list, claimed.Message);
    }

    /// <summary>Opens the lowest chest that is reached.</summary>
    public async Task ClaimAchievement(MissionController list)
    {
        if (IsClaimingReward || !list.CanClaimReward || list.Achievement is not { } points) return;
        IsClaimingReward = true;
        var reply = await ExternalCommunicationManager.Instance.Ask(new ClaimAchievement { AchievementId = points.AchievementId });
        IsClaimingReward = false;
        if (IsDestroyed) return;
        if (!reply.IsResult(out var claimed))
        {
            // It may have been opened elsewhere, or just before the day was over.
            _ = Lists.Refresh(list);
            return;
        }
        var chest = points.Levels.FirstOrDefault(level => level.Level == claimed.ClaimedLevel)?.Rewards is [var prize, ..] ? ItemManager.Instance.GetItemData(prize.Value) : null;
        if (chest is not null) PopupManager.Instance.Show(OpenedChest.With(chest, claimed.Rewards));
        list.Take(claimed);
        MissionEvents.OnAchievementLevelClaimed.Raise(list);
        MissionEvents.OnClaimablesChanged.Raise();
    }

    private static void Take(MissionController list, Mission mission, IReadOnlyList<Prize> rewards)
    {
        mission.IsClaimed = true;
        foreach (var reward in rewards)
        {
            if (reward.Type == Prize.EXPERIENCE) UserManager.Instance.Information.SetExperience(UserManager.Instance.Information.GetExperience() + reward.Value);
            if (reward.Type != MissionRewards.ACTIVITY_POINTS) continue;
            list.AddPoints(reward.Value);
            // Those of the day count for the week, too.
            if (list == Lists.Daily) Lists.Weekly.AddPoints(reward.Value);
        }
        list.SortMissions();
        MissionEvents.OnMissionClaimed.Raise(mission, rewards);
        MissionEvents.OnClaimablesChanged.Raise();
    }

    /// <summary>The list is older than what the server knows. When its time is simply over, there is nothing to explain.</summary>
    private static void Explain(MissionController list, string why)
    {
        if (!list.HasEnded && m_Refusals.TryGetValue(why, out var words)) PopupManager.Instance.Show(new MessagePopupParams { Title = words.Title, Message = words.Message });
        _ = Lists.Refresh(list);
    }
}
