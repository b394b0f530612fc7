using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Adverts;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Missions;

/// <summary>Claims missions and chests, one after the other.</summary>
public sealed class MissionClaims : PlayerManager<MissionClaims>
{
    private const float SECONDS_BEFORE_GIFT = 0.5f;

    private static readonly Dictionary<string, (Text Title, Text Message)> m_Refusals = new()
    {
        [MissionClaimed.ALREADY_CLAIMED] = (Text.Key("MISSION_ALREADY_CLAIMED_TITLE"), Text.Key("MISSION_ALREADY_CLAIMED_MESSAGE")),
        [MissionClaimed.NOT_COMPLETED] = (Text.Key("MISSION_NOT_COMPLETED_TITLE"), Text.Key("MISSION_NOT_COMPLETED_MESSAGE")),
        [MissionClaimed.LEVEL_TOO_LOW] = (Text.Key("MISSION_LEVEL_TOO_LOW_TITLE"), Text.Key("MISSION_LEVEL_TOO_LOW_MESSAGE")),
        [MissionClaimed.NOT_FOUND] = (Text.Key("MISSION_NOT_FOUND_TITLE"), Text.Key("MISSION_NOT_FOUND_MESSAGE")),
    };

    private readonly Busy m_Claiming = new(), m_Opening = new(), m_Watching = new();

    /// <summary>Whether a chest is being opened, or waits for an earlier claim.</summary>
    public bool IsOpeningChest => m_Opening.IsOn;

    /// <summary>Whether the player is watching an advert for a mission, or the mission is being claimed afterwards.</summary>
    public bool IsWatching => m_Watching.IsOn;

    private static MissionCollectionManager Lists => MissionCollectionManager.Instance;

    public async Task Claim(Mission mission)
    {
        await m_Claiming.UntilFree();
        if (IsDestroyed || Lists.ControllerOf(mission) is not { } list) return;
        // The list may have been fetched again while this claim waited.
        mission = list.GetMission(mission.MissionId)!;
        if (!mission.IsClaimable && !mission.IsAdvert) return;
        var claim = new ClaimMission { MissionId = mission.MissionId, GameEventId = (list as MansionHuntController)?.GameEvent.Data.GameEventID ?? 0 };
        var reply = await m_Claiming.During(() => ExternalCommunicationManager.Instance.Ask(claim));
        if (IsDestroyed || !reply.IsResult(out var claimed)) return;
        list = Current(list);
        if (claimed.Success) Collect(list, list.GetMission(mission.MissionId) ?? mission, claimed.Rewards);
        else Explain(list, claimed.Message);
    }

    /// <summary>Shows an advert, and claims the mission if the player has watched it to the end.</summary>
    public async Task Watch(Mission mission)
    {
        if (IsWatching) return;
        await m_Watching.During(async () =>
        {
            if (await AdsController.Instance.ShowAdAsync(AdPlacement.DailyMission)) await Claim(mission);
        });
        if (!IsDestroyed) Lists.OfferAdverts();
    }

    /// <summary>Tells the player why the server has refused a claim.</summary>
    /// <param name="why">The reason, as <see cref="MissionClaimed"/> contains it.</param>
    internal static void Explain(string why)
    {
        if (m_Refusals.TryGetValue(why, out var words)) PopupManager.Instance.ShowMessage(words.Title, words.Message);
    }

    /// <summary>
    /// Opens the lowest chest that the player has reached and not opened yet. A hunt has only one chest. Does nothing while another chest is
    /// being opened.
    /// </summary>
    public async Task ClaimReward(MissionController list)
    {
        if (IsOpeningChest) return;
        await m_Opening.During(async () =>
        {
            await m_Claiming.UntilFree();
            if (IsDestroyed) return;
            list = Current(list);
            if (list is PeriodicMissionController periodic) await Open(periodic);
            else if (list is MansionHuntController hunt) await Open(hunt);
        });
    }

    private async Task Open(PeriodicMissionController list)
    {
        if (!list.CanClaimReward || list.Achievement is not { } points) return;
        var reply = await m_Claiming.During(() => ExternalCommunicationManager.Instance.Ask(
            new ClaimAchievement { AchievementId = points.AchievementId, OpensChest = true }));
        if (IsDestroyed) return;
        if (reply.IsResult(out var claimed) && list.Apply(claimed) is { } level) Show(list, level, claimed.Contents);
        // The chest may have been opened on another device, or the day has just ended.
        else _ = Lists.Refresh(list);
    }

    private async Task Open(MansionHuntController hunt)
    {
        if (!hunt.CanClaimReward || hunt.Achievement is not { } points) return;
        var reply = await m_Claiming.During(() => ExternalCommunicationManager.Instance.Ask(new ClaimHunt
        {
            AchievementId = points.AchievementId,
            GameEventId = hunt.GameEvent.Data.GameEventID,
            OpensChest = true,
        }));
        if (IsDestroyed) return;
        hunt = Current(hunt);
        if (reply.IsResult(out var claimed)) Show(hunt, hunt.Apply(claimed), claimed.Contents);
        else if (hunt.HasEnded && reply.Error?.MessageCode == ClaimAchievement.REFUSED) MansionHunts.Instance.Forget(hunt);
        else _ = Lists.Refresh(hunt);
    }

    /// <summary>
    /// Returns the object that stands for a list now. If the list has been fetched again meanwhile, other objects can stand for it and its
    /// missions.
    /// </summary>
    internal static T Current<T>(T list) where T : MissionController => Lists.Controllers.OfType<T>().FirstOrDefault(same => same.Name == list.Name) ?? list;

    /// <param name="contents">What was in the chest. Null from servers that only put the chest among the player's belongings.</param>
    private static void Show(MissionController list, AchievementLevelData? level, IReadOnlyList<Prize>? contents)
    {
        if (level?.Chest is { } chest)
        {
            if (contents is null && chest.ItemId > 0) _ = InventoryManager.Instance.OpenChest(chest);
            // Rewards that aren't a chest are paid with the claim.
            else PopupManager.Instance.Show(OpenedChest.With(chest, contents ?? level.Rewards));
        }
        MissionEvents.OnAchievementLevelClaimed.Raise(list);
        MissionEvents.OnClaimablesChanged.Raise();
    }

    private void Collect(MissionController list, Mission mission, IReadOnlyList<Prize> rewards)
    {
        // If the game has caught up on the claim while it waited for the answer, the lists already contain the points.
        var hasPoints = mission.IsClaimed;
        mission.IsClaimed = true;
        foreach (var reward in rewards)
        {
            if (reward.Type == Prize.ITEM) Present(Reward.Of(reward, Text.Key("GIFT_IS_YOURS")));
            if (hasPoints || !MissionRewards.IsPoints(reward.Type)) continue;
            list.AddPoints(reward.Value);
            // Points of the daily missions count for the week, too.
            if (list == Lists.Daily) Lists.Weekly.AddPoints(reward.Value);
        }
        list.SortMissions();
        MissionEvents.OnMissionClaimed.Raise(mission, rewards);
        MissionEvents.OnClaimablesChanged.Raise();
    }

    /// <summary>Shows a gift after the player has seen its mission being ticked off.</summary>
    private void Present(Reward gift) => this.DelayedAction(() => PopupManager.Instance.Show(gift with { LeavesWindow = true }), SECONDS_BEFORE_GIFT);

    /// <summary>Explains a refusal and fetches the list again, since it is out of date.</summary>
    private static void Explain(MissionController list, string why)
    {
        Explain(why);
        _ = Lists.Refresh(list);
    }
}
