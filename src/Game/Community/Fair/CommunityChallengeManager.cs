using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Social;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Community;

/// <summary>
/// The club's way to the fair. The server counts: whenever a member earns points, everybody hears how many there are then. This knows how
/// far the club has come, shows once what a week has brought, and opens the chest.
/// </summary>
public sealed class CommunityChallengeManager : PlayerManager<CommunityChallengeManager>
{
    private const string RESULT_SEEN = "communityChallengeResultLastChallengeIDSaveKey";
    private const string COMPLETED_SEEN = "communityChallengeCompletedSeenSaveKey";
    private const float CHALLENGE_INFO_COOLDOWN_INTERVAL = 60;

    private Seconds? m_Cooldown;
    private readonly Busy m_Asking = new(), m_Claiming = new();
    private int m_Announced, m_Completed;

    /// <summary>Null without a club, and until it has been told of.</summary>
    public CommunityChallenge? CurrentChallenge { get; private set; }

    /// <summary>Null when the player had no club at the end of the last week.</summary>
    public CommunityChallengeResult? LastChallengeResult { get; private set; }

    /// <summary>What the player has seen of the way. Where nobody has looked yet, it is what there was at first.</summary>
    public FairSeen Seen { get; internal set; }

    public long SecondsLeft => Math.Max(0, (CurrentChallenge?.EndTime ?? 0) - TimeManager.Instance.GetLongServerTimeSeconds());

    /// <summary>What becomes of the player's chests and points when he leaves his club now.</summary>
    public IEnumerable<Text> LostByLeaving
    {
        get
        {
            if (LastChallengeResult is { IsChestClaimable: true } || CurrentChallenge is { CanClaimFinalReward: true })
                yield return Text.Key("FULL_CHEST_COMES_ALONG");
            if (CurrentChallenge is not { CanClaimFinalReward: false, IsClaimed: false, PersonalProgress: > 0 } fair) yield break;
            if (fair is { TierReached: >= 0 and var tier, LevelReached: >= 0 and var level })
                yield return Text.Key("CHEST_X_Y_IS_LOST", ("TIER", Fair.NameOf(fair.Tiers[tier].LanguageKeyTierName)), ("SIZE", fair.Levels[level].Title));
            else if (CommunityManager.Instance.UserCommunity is { Members.Count: > 1 })
                yield return Text.Key("CLUB_KEEPS_X_POINTS", ("AMOUNT", Amounts.Written(fair.PersonalProgress)));
        }
    }

    /// <param name="bypassCooldown">Something has happened. Otherwise it is asked for once a minute.</param>
    public async void GetCommunityChallengeInfo(bool bypassCooldown)
    {
        if (m_Asking.IsOn || !ExternalCommunicationManager.Instance.TokenIsSet || CommunityManager.Instance.CommunityID <= 0
            || !bypassCooldown && m_Cooldown?.IsOver() == false)
            return;
        m_Cooldown = new Seconds(CHALLENGE_INFO_COOLDOWN_INTERVAL);
        var reply = await m_Asking.During(() => ExternalCommunicationManager.Instance.Ask(new CommunityGetChallengeInfoRequestData()));
        if (!IsDestroyed && reply.IsResult(out var told)) Apply(told);
    }

    /// <summary>Opens the oldest chest that waits, and shows what was in it.</summary>
    public async Task ClaimChallengeReward()
    {
        // Who has left his club meanwhile has its chest among his things.
        if (m_Claiming.IsOn || !CommunityManager.Instance.UserInCommunity) return;
        var reply = await m_Claiming.During(() => ExternalCommunicationManager.Instance.Ask(new ClaimChallengeReward()));
        if (IsDestroyed || !reply.IsResult(out var claimed)) return;
        LastChallengeResult?.IsChestClaimable = false;
        if (claimed.Rewards is { } rewards && ItemManager.Instance.GetItemData(claimed.ItemId) is { } chest)
            PopupManager.Instance.Show(OpenedChest.With(chest, rewards));
        else
            PopupManager.Instance.Show(new ErrorMessagePopupParams
            {
                Title = Text.Key("COMMUNITY_CHALLENGE_CLAIM_FAILED_TITLE"),
                Message = Text.Key("COMMUNITY_CHALLENGE_CLAIM_FAILED_MESSAGE"),
            });
        GetCommunityChallengeInfo(bypassCooldown: true);
    }

    /// <summary>Points for the club, which the player has found in a chest.</summary>
    public static ItemAction Token { get; } = new(Text.Key("USE"), static token => InventoryManager.Instance.UseItem(token))
    { WhyNot = static () => CommunityManager.Instance.UserInCommunity ? (Text?)null : Text.Key("CLUB_TOKEN_NEEDS_CLUB") };

    internal void Apply(CommunityGetChallengeInfoResponseData told)
    {
        LastChallengeResult = told.LastChallengeResult;
        if (CurrentChallenge is { } known && told.Challenge is { } now && known.ChallengeId == now.ChallengeId)
            (known.Progress, known.PersonalProgress, known.IsClaimed) = (now.Progress, now.PersonalProgress, now.IsClaimed);
        else
        {
            // Everybody begins anew, and the club has another place.
            if (CurrentChallenge is not null && told.Challenge is not null) _ = CommunityManager.Instance.RefreshOwnClub(bypassCooldown: true);
            CurrentChallenge = told.Challenge;
        }
        if (CurrentChallenge is { } challenge && Seen.ChallengeId != challenge.ChallengeId) Seen = FairSeen.Of(challenge);
        CommunityEvents.OnCommunityChallengeProgressUpdated.Raise();
        ShowResult();
        ShowCompleted();
    }

    /// <summary>A member has earned points, the player or another one.</summary>
    internal void Apply(CommunityMemberUpdateData told)
    {
        if (CurrentChallenge is not { } challenge || told.ChallengeId < challenge.ChallengeId) return;
        if (told.ChallengeId > challenge.ChallengeId)
        {
            GetCommunityChallengeInfo(bypassCooldown: true);
            return;
        }
        var (tier, level) = (challenge.TierReached, challenge.LevelReached);
        challenge.Progress = Math.Max(challenge.Progress, told.Progress);
        if (told.Member.UserId == UserManager.Instance.Information.UserID)
            challenge.PersonalProgress = Math.Max(challenge.PersonalProgress, told.Member.Contribution);
        CommunityEvents.OnCommunityChallengeProgressUpdated.Raise();
        if (!challenge.CanClaimFinalReward) FairNews.Announce(challenge, tier, level);
        ShowCompleted();
    }

    protected override void OnCreate()
    {
        // Comes with each new connection: what has happened meanwhile was told to nobody.
        SocialLayerManager.Instance.Listen<CommunityInitData>(CommunityCommands.INIT, _ => GetCommunityChallengeInfo(bypassCooldown: true));
        GamesController.Instance.Listen<CommunityChallengeProgress>(CommunityChallengeProgress.NAME, ShowAtSeat);
        ExternalCommunicationManager.Instance.Listen<CommunityReceivePointsResponseData>(static told => PopupManager.Instance.Show(
            new Reward(RewardType.Of(Prize.Item(ItemIds.COMMUNITY_POINTS_TOKEN)) with { Target = null },
                Text.Key("PLUS_X_CLUB_POINTS", ("AMOUNT", $"{told.Amount}")), 1)));
        Hear(CommunityEvents.OnCommunityUpdated, ClearWithoutClub);
        Hear(TimeEvents.OnSecondPassed, BeginNext);
    }

    /// <summary>Under the experience, which comes with the same hand. The name of the player's hand is on the other side of the seat.</summary>
    private static void ShowAtSeat(BaseGame game, CommunityChallengeProgress told)
    {
        if (game.View is not TableView { UserSeat: { } seat }) return;
        var gain = new RewardTextAnimation(Text.Key("PLUS_X_CLUB_POINTS", ("AMOUNT", $"{told.Progress}")), 26);
        gain.Position = new(-108 - gain.WidthOfText / 2, -174);
        seat.Add(gain);
        gain.Animate(SeatGain.ARRIVAL);
    }

    private void ClearWithoutClub()
    {
        if (CommunityManager.Instance.UserInCommunity || CurrentChallenge is null) return;
        (CurrentChallenge, LastChallengeResult, Seen) = (null, null, default);
        CommunityEvents.OnCommunityChallengeProgressUpdated.Raise();
    }

    /// <summary>Also when the first answer hasn't come.</summary>
    private void BeginNext()
    {
        if (CommunityManager.Instance.UserInCommunity && SecondsLeft == 0) GetCommunityChallengeInfo(bypassCooldown: false);
    }

    /// <summary>Once, and again as long as the chest hasn't been opened.</summary>
    private void ShowResult()
    {
        if (LastChallengeResult is not { } result || m_Announced == result.LastChallengeId || !IsNews(result)) return;
        m_Announced = result.LastChallengeId;
        PopupManager.Instance.Enqueue(() =>
        {
            // The player may have opened it on the fair's page meanwhile.
            if (LastChallengeResult is { } now && now.LastChallengeId == result.LastChallengeId && IsNews(now)) PopupManager.Instance.Show(new FairResult(now));
        });
    }

    private static bool IsNews(CommunityChallengeResult result) =>
        result.IsChestClaimable || SaveAndLoadProxy.Instance.LoadInt(RESULT_SEEN) != result.LastChallengeId;

    /// <summary>That the best chest is reached is celebrated once, whoever has brought the last points and when. Later starts remind of it.</summary>
    private void ShowCompleted()
    {
        if (CurrentChallenge is not { CanClaimFinalReward: true } full || m_Completed == full.ChallengeId) return;
        m_Completed = full.ChallengeId;
        if (SaveAndLoadProxy.Instance.LoadInt(COMPLETED_SEEN) == full.ChallengeId) FairNews.Remind(full);
        else
            PopupManager.Instance.Enqueue(() =>
            {
                if (CurrentChallenge == full && full.CanClaimFinalReward) PopupManager.Instance.Show<CommunityChallengeCompletedPopup>();
            });
    }

    internal static void NoteCompletedSeen() => SaveAndLoadProxy.Instance.SaveInt(COMPLETED_SEEN, Instance.CurrentChallenge?.ChallengeId ?? 0);

    internal static void NoteSeen(CommunityChallengeResult result) => SaveAndLoadProxy.Instance.SaveInt(RESULT_SEEN, result.LastChallengeId);
}

/// <summary>How far the way has been shown to the player.</summary>
public readonly record struct FairSeen(int ChallengeId, int Progress, int Personal)
{
    public static FairSeen Of(CommunityChallenge challenge) => new(challenge.ChallengeId, challenge.Progress, challenge.PersonalProgress);
}
