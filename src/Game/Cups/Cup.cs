using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Notices;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Rings;
using Quillfern.GameBase;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Cups;

/// <summary>The cup at one table: who is waiting for it, how high the blinds are, and how it has ended for the player.</summary>
public sealed class Cup(PokerGame game, IPopupManager popups) : Component
{
    /// <summary>
    /// When the cup began, in seconds of <see cref="GameTime.Real"/>. If the player joins a running cup, this is calculated from the next
    /// rise of the blinds. Null before the first hand, or if the next rise isn't known.
    /// </summary>
    private double? m_BeganAt;
    private bool m_HasStarted;

    /// <summary>The player's final place, counted from 0. Null while they are still playing.</summary>
    private int? m_Place;
    private IDisposable? m_Prize;

    /// <summary>
    /// The table that the player is offered when they have stopped waiting because an event has replaced this table by one with another price.
    /// It is the usual one of both, so that the offer is right even if the event is over by then. Null if the player can go on waiting.
    /// </summary>
    private Tournament? m_Instead;

    /// <summary>Whether the cup has begun.</summary>
    public bool IsPlayedFor => m_HasStarted || m_BeganAt is not null;

    /// <summary>
    /// The number of players who are still in the cup. Once the local player is out, this follows from their place, unless others have lost
    /// their last chips in the same hand.
    /// </summary>
    public int Left => m_Place is { } place ? Math.Max(1, Math.Min(place, Players.Count(IsStillIn))) : Players.Count;

    /// <summary>The level of the blinds, counted from 0.</summary>
    public int Level { get; private set; }

    /// <summary>The winner's prize. If a wheel draws it, 0 until the wheel has shown it.</summary>
    public long FirstPrize { get; private set; } = game.Tournament.Template.PrizeDistribution.FirstOrDefault();

    /// <summary>
    /// When the blinds rise, in seconds of <see cref="GameTime.Real"/>. Null before the first hand, at the last level, and if the player
    /// has joined a running cup and the time isn't known.
    /// </summary>
    public double? RisesAt => Level + 1 < game.Tournament.Template.BlindLevels.Count ? m_BeganAt + UntilNext : null;

    private IReadOnlyList<PokerPlayerData> Players => game.Table.Seats.Players;

    /// <summary>Seconds from the beginning of the cup until the blinds rise next.</summary>
    private double UntilNext => (Level + 1) * game.Tournament.Template.BlindRaiseAfterSeconds;

    /// <summary>
    /// Raised when something about the cup may have changed, for example because the blinds have risen, a player is out, or the prize is
    /// known.
    /// </summary>
    public event Action? Changed;

    /// <summary>Raised when the blinds have risen. The new blinds apply from the next hand on.</summary>
    public event Action? BlindsRaised;

    /// <summary>Raised when all seats are taken, with the seconds until the cup begins.</summary>
    public readonly Event<int> Starting = new();

    /// <summary>Raised when the countdown is cancelled, for example because somebody has left or has lost their connection.</summary>
    public readonly Event FailedToStart = new();

    internal void CountDown(int seconds)
    {
        var beginsAt = Stage.Current.Time.Real + seconds;
        // Some servers report each second of the same countdown.
        if (seconds < 1 || game.Table.BeginsAt is { } known && Math.Abs(beginsAt - known) < 1) return;
        game.Table.BeginsAt = beginsAt;
        Starting.Raise(seconds);
        // All seats are taken, so nobody can be invited any more.
        popups.Hide<FriendInviteToTablePopup>();
        popups.Show(new GameStartingNotification(seconds));
    }

    internal void EndCountdown(bool isCancelled)
    {
        game.Table.BeginsAt = null;
        // The popup that waits for players lies below the countdown, so it closes first. Otherwise the player would see it for a moment,
        // together with the purse.
        if (isCancelled) FailedToStart.Raise();
        else
        {
            // The player has already paid the buy-in, although the first hand hasn't begun.
            game.Table.HasBegun = true;
            popups.Hide<WaitingForPlayersPopup>();
        }
        popups.Hide<GameStartingNotificationPopup>();
    }

    internal void RaiseBlinds(RaiseBlindsData blinds)
    {
        Level = LevelOf(blinds.smallBlind);
        (game.Table.SmallBlind, game.Table.BigBlind) = (blinds.smallBlind, blinds.bigBlind);
        BlindsRaised.Raise();
        Changed.Raise();
    }

    internal void Spin(SpinAndPlaySpinData drawn)
    {
        // The player has already paid the buy-in, although the first hand hasn't begun.
        game.Table.HasBegun = true;
        popups.Hide<WaitingForPlayersPopup>();
        popups.Show(new PrizeSpin(game, drawn)
        {
            Seen = () =>
            {
                FirstPrize = drawn.prize;
                Changed.Raise();
            },
        });
    }

    /// <summary>Ends the cup for the player. The table stays open until they have seen their result.</summary>
    internal void End(TournamentResultBaseData result)
    {
        result.experienceGained = game.Table.PlacementExperience;
        Log.Info($"The cup has ended: place {result.place + 1}, {result.experienceGained} experience.");
        if (result.place == 0) TournamentAchievementManager.Instance.CountWin(game.Tournament, result.badgeProgress);
        m_Place = result.place;
        Changed.Raise();
        game.Finish();
        Stay();
        popups.Hide<WaitingForPlayersPopup>();
        popups.Hide<GameStartingNotificationPopup>();
        popups.Hide<SpinAndPlaySpinnerPopup>();
        game.Popups.HideThoseOfThisTable();
        var choice = popups.PutOffChoice();
        if (PopupManager.Instance.TableOnScreen?.GameId == game.GameId) choice = PopupManager.Instance.PutOffChoice() ?? choice;
        popups.Show(new TournamentResult(game, result, m_Prize) { Choice = choice });
    }

    /// <summary>Keeps the prize out of the purse's counter. The server pays the prize before the table has shown how it was won.</summary>
    internal void Hold(long prize) => m_Prize ??= prize > 0 ? Wallet.Instance.Hold(prize) : null;

    protected override void OnDestroy() => m_Prize?.Dispose();

    protected override void OnCreate()
    {
        game.View?.Above.Add(new CupSigns(game, this));
        game.Events.OnInitRoom.Add((_, room) =>
        {
            Level = LevelOf(room.smallBlind);
            // After a lost connection, the wheel may still be turning.
            if (room.spinAndPlayPrize > 0 && !popups.IsPopupOpen<SpinAndPlaySpinnerPopup>()) FirstPrize = room.spinAndPlayPrize;
            m_HasStarted = room.tourneyStarted;
            if (room.blindsRiseIn > 0) m_BeganAt = Stage.Current.Time.Real + room.blindsRiseIn - UntilNext;
            if (room.tourneyStarted) popups.Hide<WaitingForPlayersPopup>();
            else
            {
                // After a lost connection, the waiting room is still open.
                if (!popups.IsPopupOpen<WaitingForPlayersPopup>()) popups.Show(new WaitingRoom(game, this));
                // An event may have begun or ended while the player was joining the table.
                this.DelayedAction(FollowEvent, 1);
            }
            Changed.Raise();
        });
        // The server cancels the countdown when a player loses their connection.
        game.Events.OnInterrupted.Add(() =>
        {
            if (game.Table.BeginsAt is not null) EndCountdown(isCancelled: true);
        });
        // The question whether to stop waiting closes together with the waiting room. Nobody knows any more whether leaving costs nothing.
        game.Ended += (_, end, _) =>
        {
            if (end == TableEnd.ConnectionFailed) popups.Hide<WaitingForPlayersPopup>();
            else if (end == TableEnd.Left && m_Instead is { } other && !game.IsLeaving) Offer(other);
        };
        game.Events.OnNewHandStarted.Add((_, hand) =>
        {
            popups.Hide<WaitingForPlayersPopup>();
            // Some servers don't report that the countdown has ended.
            game.Table.BeginsAt = null;
            Stay();
            if (hand.roundsStarted != 1) return;
            m_BeganAt = Stage.Current.Time.Real;
            Changed.Raise();
        });
        game.Events.OnUsersUpdated.Add(() => Changed.Raise());
        HearAny(GameEventsEvents.OnGameEventUpdated, FollowEvent);
    }

    /// <summary>Returns the level that has these blinds. Servers needn't number the levels in their messages.</summary>
    private int LevelOf(long smallBlind)
    {
        var levels = game.Tournament.Template.BlindLevels;
        return Math.Clamp(levels.TakeWhile(level => level.SmallBlind < smallBlind).Count(), 0, Math.Max(0, levels.Count - 1));
    }

    /// <summary>Whether somebody else at the table is still in the cup. While a hand is being played, players without chips are all in.</summary>
    private bool IsStillIn(PokerPlayerData player) => !player.IsClientUser && (player.UserChips > 0 || game.Table.Pot > 0);

    /// <summary>
    /// Moves a player who is still waiting for the cup if another table has taken the place of this one, because an event has begun or ended.
    /// If the other table has another price, the player is asked first. Only the server knows whether they are still waiting, since the first
    /// hand may just have begun.
    /// </summary>
    private void FollowEvent()
    {
        var now = TournamentManager.Instance.GetGameEventTournament(game.Tournament);
        if (IsPlayedFor || game.IsLeaving || now == game.Tournament) return;
        var isSamePrice = now.MinBuyin == game.BuyIn || now.Template.SpinAndPlayConfigs.Any(level => level.Buyin == game.BuyIn);
        m_Instead = isSamePrice ? null : now.Template.IsGameEvent ? game.Tournament : now;
        if (isSamePrice) GamesController.Instance.Move(game, new TournamentRequest(now, game.BuyIn), () => AnnounceMove(now));
        game.Server.RequestToLeaveUnlessBegun();
    }

    /// <summary>Says why the player isn't waiting for the cup any more, and offers a seat at the table that has taken its place.</summary>
    private void Offer(Tournament other)
    {
        PopupManager.Instance.EnqueuePopup(ErrorManager.Explain(new ErrorMessageObject
        {
            MessageCode = RefusalCodes.EXPIRED,
            MessageKey = RefusalKeys.NOT_BEGUN,
            Table = game.Tournament.LanguageKeyName,
        }));
        PopupManager.Instance.EnqueuePopup(() => CupOffers.Show(other));
    }

    /// <summary>Cancels the move to another table, since the cup has begun.</summary>
    private void Stay()
    {
        m_Instead = null;
        GamesController.Instance.Stay(game);
    }

    /// <summary>Tells the player that they have been moved to another table, since both tables look alike while they wait.</summary>
    private void AnnounceMove(Tournament next) => NotificationManager.Instance.EnqueueNotification(new Notification
    {
        ID = $"moved from {game.GameId}",
        Importance = ImportanceLevel.Urgent,
        FireTime = TimeManager.Instance.ServerTime,
        Title = TableFacts.NameOf(next),
        Message = Text.Key("YOU_WAIT_HERE_NOW", ("TABLE", TableFacts.NameOf(game.Tournament))),
        IsFleeting = true,
    });
}
