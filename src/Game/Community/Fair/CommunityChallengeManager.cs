using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Community;

/// <summary>
/// The club's weekly challenge, in which its members earn points for the fair. The server counts the points and reports them to all
/// members. This class knows the progress, shows the result of each week once, and opens the chest.
/// </summary>
public sealed class CommunityChallengeManager : PlayerManager<CommunityChallengeManager>
{
    private const string RESULT_SEEN = "communityChallengeResultLastChallengeIDSaveKey";
    private const string COMPLETED_SEEN = "communityChallengeCompletedSeenSaveKey";
    private const float CHALLENGE_INFO_COOLDOWN_INTERVAL = 60, BETWEEN_WEEKS = 5;

    /// <summary>Seconds until the points of a mission appear, so that the player first sees the mission being ticked off.</summary>
    private const float UNTIL_POINTS = 0.5f;

    private Seconds? m_Cooldown, m_BetweenWeeks;
    private readonly Busy m_Asking = new(), m_Claiming = new();
    private int m_Announced, m_Completed, m_PrizeProcessingTime;

    /// <summary>Describes how points for the player's club are shown as a reward.</summary>
    internal static RewardType Points { get; } =
        new("icons/club") { Name = Text.Key("COMMUNITY_POINTS"), Target = static () => Stage.Current.Root.Find("ClubButton") };

    /// <summary>Null if the player has no club, while there is no fair, and until the data has arrived.</summary>
    public CommunityChallenge? CurrentChallenge { get; private set; }

    /// <summary>Whether the server has said which fair the player's club takes part in, or that there is none.</summary>
    public bool IsFairKnown { get; private set; }

    /// <summary>
    /// Null if the player had no club at the end of last week or has left it since, if the club had no points, and until the data has
    /// arrived.
    /// </summary>
    public CommunityChallengeResult? LastChallengeResult { get; private set; }

    /// <summary>
    /// The progress that the player has already seen on the page of the fair. A new week starts with the progress that the server reports
    /// first.
    /// </summary>
    public FairSeen Seen { get; internal set; }

    /// <summary>The player's own points when the lobby's button last showed them.</summary>
    internal int PointsInLobby { get; set; }

    /// <summary>
    /// By the number of a club's member, the metal of their chest when the player last saw it in the list of members; -1 for none.
    /// </summary>
    internal Dictionary<int, int> ChestsSeen { get; } = [];

    /// <summary>Explains what happens to the player's chests and points if they leave their club now.</summary>
    public IEnumerable<Text> LostByLeaving
    {
        get
        {
            if (LastChallengeResult is { IsChestClaimable: true } || CurrentChallenge is { CanClaimFinalReward: true })
                yield return Text.Key("FULL_CHEST_COMES_ALONG");
            if (CurrentChallenge is not { CanClaimFinalReward: false, IsClaimed: false, PersonalProgress: > 0 } fair) yield break;
            if (fair is { TierReached: >= 0 and var tier, LevelReached: >= 0 and var level })
                yield return Text.Key(
                    "CHEST_X_Y_IS_LOST",
                    ("TIER", Fair.NameOf(fair.Tiers[tier].LanguageKeyTierName)),
                    ("SIZE", Fair.SizeOf(fair.Levels[level].Title)));
            else if (CommunityManager.Instance.UserCommunity is { Members.Count: > 1 })
                yield return Text.Key("CLUB_KEEPS_X_POINTS", ("AMOUNT", Amounts.Written(fair.PersonalProgress)));
        }
    }

    /// <param name="bypassCooldown">
    /// True if something has changed, so that the data is needed immediately. If false, the data is requested once a minute at most.
    /// </param>
    public async void GetCommunityChallengeInfo(bool bypassCooldown)
    {
        if (m_Asking.IsOn || !ExternalCommunicationManager.Instance.TokenIsSet || CommunityManager.Instance.CommunityID <= 0
            || !bypassCooldown && m_Cooldown?.IsOver() == false)
            return;
        var club = CommunityManager.Instance.CommunityID;
        m_Cooldown = new Seconds(CHALLENGE_INFO_COOLDOWN_INTERVAL);
        var reply = await m_Asking.During(() => ExternalCommunicationManager.Instance.Ask(
            new CommunityGetChallengeInfoRequestData { CommunityId = club }, delivery: bypassCooldown ? Delivery.Renewal : Delivery.Awaited));
        if (IsDestroyed) return;
        // The player may have left the club before the answer arrived, and joined another one.
        if (CommunityManager.Instance.CommunityID != club) GetCommunityChallengeInfo(bypassCooldown: true);
        else if (reply.IsResult(out var data)) Apply(data);
    }

    /// <summary>Opens the oldest unopened chest and shows its contents.</summary>
    public async Task ClaimChallengeReward()
    {
        // Without a club, the player opens the chest from their items instead.
        if (m_Claiming.IsOn || !CommunityManager.Instance.UserInCommunity) return;
        var tier = LastChallengeResult is { IsChestClaimable: true } last ? last.Tier : CurrentChallenge?.Tiers.LastOrDefault();
        var reply = await m_Claiming.During(() => ExternalCommunicationManager.Instance.Ask(new ClaimChallengeReward
        {
            AchievementId = tier?.AchievementId ?? 0,
            CommunityId = CommunityManager.Instance.CommunityID,
            OpensChest = true,
        }));
        if (!IsDestroyed && reply.IsResult(out var claimed)) await ShowClaimed(claimed.Rewards, claimed.Contents);
    }

    /// <summary>Shows the contents of a chest that the player has claimed. If the server hasn't opened it, opens it first.</summary>
    private async Task ShowClaimed(IReadOnlyList<Prize> rewards, IReadOnlyList<Prize>? contents)
    {
        LastChallengeResult?.IsChestClaimable = false;
        if (rewards.Select(static reward => ItemManager.Instance.GetItemData(reward.Value)).FirstOrDefault(static item => item?.Type == ItemTypes.CHEST)
            is not { } chest)
        {
            // Some servers pay other rewards than a chest.
            foreach (var reward in rewards) PopupManager.Instance.Show(Reward.Of(reward, Text.Key("RECEIVED")));
        }
        else if (contents is null) await InventoryManager.Instance.OpenChest(chest);
        else PopupManager.Instance.Show(OpenedChest.With(chest, contents));
        GetCommunityChallengeInfo(bypassCooldown: true);
    }

    private void HandleRefusal(ChallengeRewardRefused answer)
    {
        if (answer is { IsDone: true, Level: { } level })
        {
            _ = ShowClaimed(level.Rewards, contents: null);
            return;
        }
        LastChallengeResult?.IsChestClaimable = false;
        ShowRefusal(answer.Message == ChallengeRewardRefused.ALREADY_CLAIMED
            ? "COMMUNITY_CHALLENGE_CLAIM_FAILED_ALREADY_CLAIMED_MESSAGE" : "COMMUNITY_FAILED_MESSAGE");
        GetCommunityChallengeInfo(bypassCooldown: true);
    }

    private static void ShowRefusal(string why) => PopupManager.Instance.Show(
        new ErrorMessagePopupParams { Title = Text.Key("COMMUNITY_CHALLENGE_CLAIM_FAILED_TITLE"), Message = Text.Key(why) });

    /// <summary>Describes how the player uses an item that earns points for their club.</summary>
    public static ItemAction Token { get; } = new(Text.Key("USE"), static token => InventoryManager.Instance.UseItem(token))
    { WhyNot = static () => CommunityManager.Instance.UserInCommunity ? (Text?)null : Text.Key("CLUB_TOKEN_NEEDS_CLUB") };

    internal void Apply(CommunityGetChallengeInfoResponseData data)
    {
        (LastChallengeResult, m_PrizeProcessingTime, IsFairKnown) = (data.LastChallengeResult, data.PrizeProcessingTime, true);
        // Without chests, there is no fair.
        if (data.Challenge is { Levels.Count: 0 }) data.Challenge = null;
        if (CurrentChallenge is { } known && data.Challenge is { } now && known.ChallengeId == now.ChallengeId)
            (known.Progress, known.PersonalProgress, known.Levels, known.CanParticipate) =
                (now.Progress, now.PersonalProgress, now.Levels, now.CanParticipate);
        else
        {
            // If this is a new week, the club's rank among all clubs has changed.
            if (CurrentChallenge is not null && data.Challenge is not null) _ = CommunityManager.Instance.RefreshOwnClub(bypassCooldown: true);
            CurrentChallenge = data.Challenge;
        }
        if (CurrentChallenge is { } challenge && Seen.ChallengeId != challenge.ChallengeId)
            (Seen, PointsInLobby) = (FairSeen.Of(challenge), challenge.PersonalProgress);
        CommunityEvents.OnCommunityChallengeProgressUpdated.Raise();
        ShowResult();
        ShowCompleted();
    }

    /// <summary>Applies the points of a member, who may be the player.</summary>
    internal void Apply(CommunityMemberUpdateData data)
    {
        if (CurrentChallenge is not { } challenge || data.ChallengeId < challenge.ChallengeId) return;
        if (data.ChallengeId > challenge.ChallengeId)
        {
            GetCommunityChallengeInfo(bypassCooldown: true);
            return;
        }
        Grow(challenge, data.Progress, UserManager.Instance.IsUser(data.Member.UserId) ? data.Member.Contribution : 0);
    }

    /// <summary>Adds points that a member has earned, unless the server sends the club's total.</summary>
    /// <param name="isOwn">Whether the player has earned them.</param>
    internal void Add(int points, bool isOwn)
    {
        if (points > 0 && CurrentChallenge is { SendsTotals: false } challenge)
            Grow(challenge, challenge.Progress + points, isOwn ? challenge.PersonalProgress + points : 0);
    }

    private void Grow(CommunityChallenge challenge, int progress, int personal)
    {
        var (tier, level) = (challenge.TierReached, challenge.LevelReached);
        (challenge.Progress, challenge.PersonalProgress) = (Math.Max(challenge.Progress, progress), Math.Max(challenge.PersonalProgress, personal));
        // Not every server reports the player's new points to the club's list of members as well.
        if (personal > 0)
            CommunityManager.Instance.UserCommunity?.GetMember((int)UserManager.Instance.Information.UserID)?.Contribution = challenge.PersonalProgress;
        CommunityEvents.OnCommunityChallengeProgressUpdated.Raise();
        if (!challenge.CanClaimFinalReward) FairNews.Announce(challenge, tier, level);
        ShowCompleted();
    }

    protected override void OnCreate()
    {
        // This message also arrives after each new connection. The player may have missed changes while the connection was lost.
        SocialLayerManager.Instance.Listen<CommunityInitData>(CommunityCommands.INIT, _ => GetCommunityChallengeInfo(bypassCooldown: true));
        GamesController.Instance.Listen<CommunityChallengeProgress>(CommunityChallengeProgress.NAME, (game, data) =>
        {
            if (data.PlayerIndex != game.Table.Seats.UserSeat || data.Progress <= 0) return;
            Add(data.Progress, isOwn: true);
            ClubPointsAtSeat.Show(game, data);
        });
        ExternalCommunicationManager.Instance.Listen<ChallengeRewardRefused>(HandleRefusal);
        ExternalCommunicationManager.Instance.Listen<CommunityReceivePointsResponseData>(data =>
        {
            Add(data.Amount, isOwn: true);
            this.DelayedAction(() => PopupManager.Instance.Show(
                new Reward(Points with { IsThing = true, Name = default }, Text.Key("PLUS_X_CLUB_POINTS", ("AMOUNT", $"{data.Amount}")), 1)
                { LeavesWindow = true }), UNTIL_POINTS);
        });
        Hear(CommunityEvents.OnCommunityUpdated, ClearWithoutClub);
        Hear(TimeEvents.OnSecondPassed, BeginNext);
    }

    private void ClearWithoutClub()
    {
        if (CommunityManager.Instance.UserInCommunity) return;
        IsFairKnown = false;
        if (CurrentChallenge is null) return;
        (CurrentChallenge, LastChallengeResult, Seen) = (null, null, default);
        CommunityEvents.OnCommunityChallengeProgressUpdated.Raise();
    }

    /// <summary>
    /// Requests the result of the week and the data of the new one as soon as the server has settled the prizes. That may take it longer than
    /// it has said, so the request is repeated every few seconds until the new week has arrived.
    /// </summary>
    private void BeginNext()
    {
        if (!CommunityManager.Instance.UserInCommunity || m_BetweenWeeks?.IsOver() == false
            || CurrentChallenge?.EndTime + m_PrizeProcessingTime > TimeManager.Instance.GetLongServerTimeSeconds())
            return;
        m_BetweenWeeks = new Seconds(BETWEEN_WEEKS);
        GetCommunityChallengeInfo(bypassCooldown: CurrentChallenge is not null);
    }

    /// <summary>Shows the result of last week once, and again after each start until the chest has been opened.</summary>
    private void ShowResult()
    {
        if (LastChallengeResult is not { } result || m_Announced == result.LastChallengeId || !IsNews(result)) return;
        m_Announced = result.LastChallengeId;
        CommunityPopups.MakeWayForResult();
        PopupManager.Instance.EnqueuePopup(() =>
        {
            // While this popup waited, the player may have opened the chest on the page of the fair.
            if (LastChallengeResult is { } now && now.LastChallengeId == result.LastChallengeId && IsNews(now)) PopupManager.Instance.Show(new FairResult(now));
        });
    }

    /// <summary>Shows the result of last week. If there is none any more, opens the player's club.</summary>
    public void OpenResult()
    {
        if (LastChallengeResult is { } result) PopupManager.Instance.Show(new FairResult(result));
        else CommunityPopups.Open();
    }

    private static bool IsNews(CommunityChallengeResult result) =>
        result.IsChestClaimable || SaveAndLoadProxy.Instance.LoadInt(RESULT_SEEN) != result.LastChallengeId;

    /// <summary>
    /// Celebrates once that the player's chest is the best possible one, even if that happened while the player was away. After later
    /// starts, a letter reminds them to open it.
    /// </summary>
    private void ShowCompleted()
    {
        if (CurrentChallenge is not { CanClaimFinalReward: true } full || m_Completed == full.ChallengeId) return;
        m_Completed = full.ChallengeId;
        var isSeen = SaveAndLoadProxy.Instance.LoadInt(COMPLETED_SEEN) == full.ChallengeId;
        // The popup has to wait until the player is in the lobby. At a table, a letter brings the news.
        if (isSeen || PopupManager.Instance.TableOnScreen is not null) FairNews.Remind(full);
        if (isSeen) return;
        PopupManager.Instance.EnqueuePopup(() =>
        {
            NotificationManager.Instance.RemoveNotification(FairNews.COMPLETED);
            if (CurrentChallenge == full && full.CanClaimFinalReward) PopupManager.Instance.Show<CommunityChallengeCompletedPopup>();
        });
    }

    internal static void NoteCompletedSeen() => SaveAndLoadProxy.Instance.SaveInt(COMPLETED_SEEN, Instance.CurrentChallenge?.ChallengeId ?? 0);

    internal static void NoteSeen(CommunityChallengeResult result) => SaveAndLoadProxy.Instance.SaveInt(RESULT_SEEN, result.LastChallengeId);
}

/// <summary>The progress that the player has seen: the points of the club and their own.</summary>
public readonly record struct FairSeen(int ChallengeId, int Progress, int Personal)
{
    public static FairSeen Of(CommunityChallenge challenge) => new(challenge.ChallengeId, challenge.Progress, challenge.PersonalProgress);
}
