using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues.Challenge;

/// <summary>
/// The league's chest. It fills with league points, and is replaced by an empty one when it has been opened or its time is over.
/// </summary>
public sealed class LeagueChallenge : PlayerManager<LeagueChallenge>
{
    /// <summary>
    /// How many seconds earlier the countdown ends here than on the server, so that a chest that the player still sees can really be
    /// opened.
    /// </summary>
    private const int LEAGUE_CHALLENGE_TIMER_OFFSET_SEC = 2;

    private readonly Busy m_Asking = new();

    public LeagueChallengeData Data { get; private set; } = new();
    public ItemData? Chest => ItemManager.Instance.GetItemData(Data.itemId);

    public bool LeagueChallengeAvailable =>
        DataPairManager.Instance.GetBool(LeagueSettings.HAS_CHALLENGE) && Data.HasChallenge && !LeagueManager.Instance.Unranked && Chest is not null;

    public long ChallengeTimeLeft => TimeManager.Instance.SecondsUntil(Data.resetTimestamp - LEAGUE_CHALLENGE_TIMER_OFFSET_SEC);

    /// <summary>Whether the chest is full and can be opened now.</summary>
    public bool IsClaimable => LeagueChallengeAvailable && Data.Claimable && ChallengeTimeLeft > 0;

    /// <summary>The league to which the chest belongs. Null if the server's ladder doesn't have it.</summary>
    internal League? League => LeagueManager.Instance.Data.Find(new(Data.leagueIndex, 0));

    /// <summary>Writes a text on paper in the colour of the chest's league.</summary>
    internal Text InColour(Text text) => League is { } league ? LeagueLook.InColour(league, text, isOnPaper: true) : text;

    private string NoticeName => $"leaguechallenge_{Data.leagueIndex}_{Data.pointsNeeded}";

    /// <summary>Opens the chest and shows its contents.</summary>
    public async Task ClaimLeagueChallengeChest()
    {
        if (!IsClaimable || m_Asking.IsOn || Chest is not { } chest) return;
        NotificationManager.Instance.RemoveNotification(NoticeName);
        var reply = await m_Asking.During(() => ExternalCommunicationManager.Instance.Ask(new ClaimLeagueChallengeChest()));
        if (IsDestroyed || !reply.IsResult(out var claimed)) return;
        if (claimed.Rewards is { } rewards)
            PopupManager.Instance.Show(OpenedChest.With(ItemManager.Instance.GetItemData(claimed.ClaimedItemId) ?? chest, rewards));
        else PopupManager.Instance.Show(
            new ErrorMessagePopupParams { Title = Text.Key("CONSUME_ITEM_FAILED_TITLE"), Message = Text.Key("CONSUME_ITEM_FAILED_MESSAGE") });
        // If the server names no next chest, the opened one must not stay there as if it were still full.
        Apply(claimed.Challenge ?? (claimed.Rewards is null ? null : new()));
    }

    /// <summary>Takes over how full the chest is, or that there is none now. Without data, nothing changes.</summary>
    internal void Apply(LeagueChallengeData? result)
    {
        if (result is null) return;
        var wasFull = Data.Claimable;
        Data = result;
        LeagueEvents.OnLeagueChallengeProgressUpdated.Raise();
        if (!wasFull) Announce();
    }

    protected override void OnCreate()
    {
        ExternalCommunicationManager.Instance.Listen<LeagueChallengeProgress>(result =>
        {
            // A table may have reported newer progress before this answer arrived.
            if (result.Challenge is { } chest && HeadwayOf(Data).IsAheadOf(HeadwayOf(chest))) GetLeagueChallengeProgressData();
            else Apply(result.Challenge);
        });
        GamesController.Instance.Listen<LeagueUpdateDataSFS>(LeagueCommands.ON_PLAYER_UPDATED, (_, result) =>
        {
            if (UserManager.Instance.IsUser(result.userId) && HeadwayOf(result.challengeProgress).IsAheadOf(HeadwayOf(Data)))
                Apply(result.challengeProgress);
        });
        Hear(LoadEvents.OnGameDataRead, Load);
        Hear(LoadEvents.OnMainFadeOutCompleted, Announce);
        Hear(TimeEvents.OnSecondPassed, CountDown);
    }

    /// <summary>
    /// Returns what is needed to compare messages about chests. The chest that follows an opened one ends later, which shows that it is
    /// newer.
    /// </summary>
    private static Headway HeadwayOf(LeagueChallengeData chest) => new(chest.pointsAchieved, chest.resetTimestamp);

    private void Load(GameData data) => Data = HttpRecord.Read<LeagueChallengeProgress>(data.All).Challenge ?? new();

    private void CountDown()
    {
        if (!LeagueChallengeAvailable) return;
        LeagueEvents.OnChallengeTimerUpdated.Raise(ChallengeTimeLeft);
        if (Data.resetTimestamp <= TimeManager.Instance.GetLongServerTimeSeconds()) GetLeagueChallengeProgressData();
    }

    private async void GetLeagueChallengeProgressData()
    {
        if (m_Asking.IsOn || !LeagueManager.Instance.Limiter.TryPass(TimeManager.Instance.GetLongServerTimeSeconds())) return;
        var reply = await m_Asking.During(() => ExternalCommunicationManager.Instance.Ask(new GetLeagueChallengeProgress()));
        if (!IsDestroyed && reply.IsResult(out var result)) Apply(result.Challenge);
    }

    private void Announce()
    {
        if (!IsClaimable || Chest is not { } chest || League is not { } league) return;
        var name = NoticeName;
        NotificationManager.Instance.RemoveNotification(name);
        NotificationManager.Instance.EnqueueNotification(new()
        {
            ID = name,
            FireTime = TimeManager.Instance.ServerTime,
            IsInBox = true,
            WaitsForLobby = true,
            Title = InColour(Text.Key("X_LEAGUE_CHEST_UNLOCKED", ("LEAGUE", LeagueLook.LeagueName(league)))),
            Message = Text.Key("YOU_COMPLETED_LEAGUE_CHALLENGE"),
            Icon = Notification.Ticked(chest.Drawing),
            IsTrue = () => IsClaimable,
            Action = Open,
            Buttons = [new(Text.Key("OPEN"), "ui/btn_green_small", Open)],
        });

        void Open()
        {
            NotificationManager.Instance.RemoveNotification(name);
            PopupManager.Instance.Show<LeaguePopup>();
        }
    }
}
