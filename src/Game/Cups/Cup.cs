using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Calendar;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Friends;
using Quillfern.Game.Lobby;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Lobby.Tables;
using Quillfern.Game.Notices;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Cups;

namespace Quillfern.Game.Cups;

/// <summary>One table's cup: who waits for it, how high the blinds stand, and how it has ended for the player.</summary>
public sealed class Cup(PokerGame game, IPopupManager popups) : Component
{
    /// <summary>By the game's own clock, as if it had never stood still.</summary>
    private double? m_BeganAt;
    private bool m_HasStarted;

    /// <summary>On which the player has ended, counted from 0.</summary>
    private int? m_Place;
    private IDisposable? m_Prize;

    /// <summary>Takes the place of this table while its player waits.</summary>
    private Tournament? m_Next;

    /// <summary>Somebody will go home with the cup.</summary>
    public bool IsPlayedFor => m_HasStarted || m_BeganAt is not null;

    /// <summary>How many still play. Those who are out with the player may not have got up yet.</summary>
    public int Left => m_Place is { } place ? Math.Max(1, place) : game.Table.Seats.Players.Count;

    /// <summary>Counts from 0.</summary>
    public int Level { get; private set; }

    /// <summary>What the winner gets. 0 while the wheel hasn't said it.</summary>
    public long FirstPrize { get; private set; } = game.Tournament.Template.PrizeDistribution.FirstOrDefault();

    /// <summary>When the blinds rise, by the game's own clock. Null before the first hand and at the last level.</summary>
    public double? RisesAt => Level + 1 < game.Tournament.Template.BlindLevels.Count ? m_BeganAt + UntilNext : null;

    /// <summary>Seconds from the beginning.</summary>
    private double UntilNext => (Level + 1) * game.Tournament.Template.BlindRaiseAfterSeconds;

    /// <summary>The blinds have risen, somebody is out, or the prize is known.</summary>
    public event Action? Changed;

    /// <summary>From the next hand on more has to be put in.</summary>
    public event Action? BlindsRaised;

    /// <summary>All chairs are taken: so many seconds are left.</summary>
    public event Action<int>? Starting;

    /// <summary>Somebody has left before the cup could begin.</summary>
    public event Action? FailedToStart;

    internal void CountDown(int seconds)
    {
        if (seconds < 1) return;
        game.Table.BeginsAt = Stage.Current.Time.Real + seconds;
        Starting?.Invoke(seconds);
        // Nobody can come any more.
        popups.Hide<FriendInviteToTablePopup>();
        popups.Show(new GameStartingNotification(seconds));
    }

    internal void EndCountdown(bool isCancelled)
    {
        game.Table.BeginsAt = null;
        // What lies below goes first, or it would be in sight for a moment, and the purse with it.
        if (isCancelled) FailedToStart?.Invoke();
        else popups.Hide<WaitingForPlayersPopup>();
        popups.Hide<GameStartingNotificationPopup>();
    }

    internal void RaiseBlinds(RaiseBlindsData blinds)
    {
        Level = blinds.blindLevel;
        (game.Table.SmallBlind, game.Table.BigBlind) = (blinds.smallBlind, blinds.bigBlind);
        BlindsRaised?.Invoke();
        Changed?.Invoke();
    }

    internal void Spin(SpinAndPlaySpinData drawn)
    {
        // The buy-in is gone before the first hand.
        game.Table.HasBegun = true;
        popups.Hide<WaitingForPlayersPopup>();
        popups.Show(new PrizeSpin(game, drawn)
        {
            Seen = () =>
            {
                FirstPrize = drawn.prize;
                Changed?.Invoke();
            },
        });
    }

    /// <summary>Nothing more comes from this table. It stays until the player has seen how he has ended.</summary>
    internal void End(TournamentResultBaseData result)
    {
        result.experienceGained = game.Table.PlacementExperience;
        if (result.badgeProgressionMade) TournamentAchievementManager.Instance.CountCups(game.Tournament, result.badgeProgress);
        m_Place = result.place;
        Changed?.Invoke();
        game.Finish();
        popups.Hide<WaitingForPlayersPopup>();
        popups.Hide<GameStartingNotificationPopup>();
        var choice = popups.PutOffChoice();
        if (PopupManager.Instance.TableOnScreen?.GameId == game.GameId) choice = PopupManager.Instance.PutOffChoice() ?? choice;
        popups.Show(new TournamentResult(game, result, m_Prize) { Choice = choice });
    }

    /// <summary>The purse has the prize before the table has shown how it was won.</summary>
    internal void Hold(long prize) => m_Prize ??= prize > 0 ? Wallet.Instance.Hold(prize) : null;

    protected override void OnDestroy() => m_Prize?.Dispose();

    protected override void OnCreate()
    {
        (game.View as PokerView)?.Above.Add(new CupSigns(game, this));
        game.Events.OnInitRoom.Add((_, room) =>
        {
            Level = Math.Max(0, game.Tournament.Template.BlindLevels.TakeWhile(level => level.SmallBlind < room.smallBlind).Count());
            if (room.spinAndPlayPrize > 0) FirstPrize = room.spinAndPlayPrize;
            m_HasStarted = room.tourneyStarted;
            if (room.blindsRiseIn > 0) m_BeganAt = Stage.Current.Time.Real + room.blindsRiseIn - UntilNext;
            if (room.tourneyStarted) popups.Hide<WaitingForPlayersPopup>();
            else popups.Show(new WaitingRoom(game, this));
            Changed?.Invoke();
        });
        game.Events.OnNewHandStarted.Add((_, hand) =>
        {
            popups.Hide<WaitingForPlayersPopup>();
            GamesController.Instance.Stay(game);
            m_Next = null;
            if (hand.roundsStarted != 1) return;
            m_BeganAt = Stage.Current.Time.Real;
            Changed?.Invoke();
        });
        game.Events.OnUsersUpdated.Add(() => Changed?.Invoke());
        game.Ended += (_, _, _) => AnnounceMove();
        Hear(GameEventsEvents.OnGameEventUpdated, FollowEvent);
    }

    /// <summary>Another table takes the place of this one, or gives it back: who still waits for players is led over. Only the server knows
    /// whether he does: the first hand may be on its way.</summary>
    private void FollowEvent(GameEvent changed)
    {
        var now = TournamentManager.Instance.GetGameEventTournament(game.Tournament);
        if (IsPlayedFor || game.IsLeaving || now == game.Tournament || now.MinBuyin != game.BuyIn) return;
        m_Next = now;
        GamesController.Instance.Move(game, new TournamentRequest(now, game.BuyIn));
        game.Server.RequestToLeaveUnlessBegun();
    }

    /// <summary>Both waiting rooms look alike.</summary>
    private void AnnounceMove()
    {
        if (m_Next is not { } next || game.IsLeaving) return;
        NotificationManager.Instance.EnqueueNotification(new Notification
        {
            ID = $"moved from {game.GameId}",
            Importance = ImportanceLevel.Urgent,
            FireTime = TimeManager.Instance.ServerTime,
            Title = TableFacts.NameOf(next),
            Message = Text.Key("YOU_WAIT_HERE_NOW", ("TABLE", TableFacts.NameOf(game.Tournament))),
            IsFleeting = true,
        });
    }
}
