using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.GameBase;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.CatchingUp;

/// <summary>
/// Greets a player who is led back to their tables, once at each start. Also explains what has happened to their chips, or why they have
/// lost their seat.
/// </summary>
public sealed class WelcomeBack : PlayerManager<WelcomeBack>
{
    /// <summary>Seconds after which the greeting comes too late.</summary>
    private const float LATE_AFTER = 5;

    private readonly List<OpenTable> m_Kept = [];

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Apply);
        Hear(GamesControllerEvents.OnGameStarted, Await);
    }

    private void Apply(GameData data)
    {
        m_Kept.AddRange(data.Told.Tables);
        foreach (var why in data.Told.LostSeats)
            PopupManager.Instance.EnqueuePopup(ErrorManager.Explain(new ErrorMessageObject { MessageCode = RefusalCodes.NO_SEAT, MessageKey = why }));
    }

    private void Await(BaseGame game)
    {
        if (!game.Tournament.IsTutorial) game.Table.Events.OnEntered.Add(() => Greet(game));
    }

    /// <summary>
    /// Greets the player at a table. A hand may have been finished without them even though their client kept running: another player may
    /// have closed the client that runs the server.
    /// </summary>
    private void Greet(BaseGame game)
    {
        var (gain, isVoid) = (game.Table.HandGain, game.Table.IsHandVoid);
        if (game.Table.Seats.User is not { } user || gain == 0 && !isVoid && !m_Kept.Exists(table => $"{table.GameId}" == game.GameId)) return;
        // The table itself informs players who have no chips left or are out of a cup. This message only adds what has happened to their
        // chips.
        var isOut = user.IsRebuying || user is { UserChips: 0, HasCards: false } && game.Table.HasBegun;
        if (isOut && (gain == 0 || game.Tournament.IsKnockout)) return;
        var message = gain == 0 ? Text.Key(isVoid ? "BACK_AFTER_VOID_HAND" : WordsFor(user)) : Text.Key(
            gain > 0 ? "BACK_AFTER_HAND_WON" : "BACK_AFTER_HAND_LOST",
            ("AMOUNT", Amounts.Written(Math.Abs(gain))));
        // The other tables don't repeat the greeting, but each still reports how a hand has ended there without the player.
        m_Kept.Clear();
        var (isGreeting, now) = (gain == 0 && !isVoid, TimeManager.Instance.ServerTime);
        if (isGreeting && AreBetsNear(game)) return;
        var (id, hasPlayed) = ($"welcome back {game.GameId}", false);
        if (!isGreeting) game.Table.Events.OnUserPlayed.Add((_, _) => hasPlayed = true);
        NotificationManager.Instance.EnqueueNotification(new Notification
        {
            ID = id,
            // Other letters wait until the hand is over. By then, this one would come too late.
            Importance = ImportanceLevel.Urgent,
            FireTime = now,
            EndTime = isGreeting ? now + 1000 * (LATE_AFTER + NotificationToast.SECONDS_TO_READ) : double.PositiveInfinity,
            Title = isGreeting ? Text.Key("WELCOME_BACK") : TableFacts.NameOf(game.Tournament),
            Message = message,
            IsFleeting = true,
            // After a greeting, the player may leave the table at once, fold their cards or go all in. The result of a hand comes too late when
            // they have played another one, since it would seem to be about that.
            IsTrue = () => isGreeting
                ? GamesController.Instance.Find(game.GameId) is not null && user is { UserHasFolded: false, UserAllIn: false }
                : !hasPlayed || NotificationManager.Instance.IsOpen(id),
        });
    }

    /// <summary>Whether the buttons for the bets are about to take the letter's place, before the player could read it.</summary>
    private static bool AreBetsNear(BaseGame game) => game.Tournament.Type == TournamentType.Blackjack && !game.Table.IsUserInHand
        && WindowShape.IsTall && !WindowShape.HasRoomOverAmounts;

    private string WordsFor(PokerPlayerData user) => m_Kept.Count == 1 && user.HasCards ? "BACK_IN_HAND" : "SEAT_AND_CHIPS_ARE_KEPT";
}
