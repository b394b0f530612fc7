using Quillfern.Protocol.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Poker.Tables;

/// <summary>A player has let their time run out and counts as away.</summary>
internal sealed record WentAway(int Seat) : HandEvent;

/// <summary>Turns the events of a hand into messages, with the time that each needs on the screen.</summary>
/// <param name="dealtIn">The players who were dealt in, by seat. Some may have left since.</param>
internal sealed class HandAnnouncer(Announcer announcer, IReadOnlyList<Seat?> dealtIn, int handNumber, int turnSeconds)
{
    public const int SHOW_SECONDS = 3;

    /// <summary>Seconds to wait after a message that needs no time on the screen.</summary>
    private const double AT_ONCE = 0.1;

    /// <param name="isAmongBots">Whether only bots still hold cards.</param>
    /// <param name="isRunningOut">Whether the cards are open and nobody can bet any more.</param>
    /// <param name="villagerShows">Whether the last villager in the hand shows their cards. The pauses are then long enough to see them.</param>
    public void Announce(IReadOnlyList<HandEvent> events, bool isAmongBots, bool isRunningOut, bool villagerShows)
    {
        var times = isAmongBots && !villagerShows ? HandTimes.Brief : isRunningOut ? HandTimes.AllIn : HandTimes.Usual;
        for (var i = 0; i < events.Count; i++)
        {
            switch (events[i])
            {
                case DealerSet dealer:
                    announcer.Send(TableCommands.ON_DEALER_INDEX, new PokerDealerIndexData { dealerIndex = dealer.Seat }, AT_ONCE);
                    break;
                case HandStarted start:
                    announcer.Send(TableCommands.ON_NEWHAND_STARTED, start.ToMessage(handNumber), AT_ONCE);
                    break;
                case Moved move:
                    announcer.Send(TableCommands.ON_MOVE, move.ToMessage(NameAt(move.Seat)), times.Move);
                    break;
                case Dealt deal:
                    // Long enough for the last card to be turned up, since its player may be the first to act.
                    announcer.SendToEach(TableCommands.ON_DEAL_PLAYER_CARDS, seat => deal.ToMessage(seat), 0.65 + 0.11 * deal.Sequence.Count);
                    break;
                case TurnStarted turn:
                    announcer.Send(TableCommands.ON_TURN_START, turn.ToMessage(turnSeconds), times.Move, turn);
                    break;
                case RoundDealt round:
                    announcer.Send(TableCommands.ON_NEW_ROUND, round.ToMessage(), round.Round switch { 1 => times.Flop, 2 => times.Turn, _ => times.River });
                    break;
                case Revealed shown:
                    var isLast = i + 1 == events.Count || events[i + 1] is not Revealed;
                    announcer.Send(TableCommands.ON_PLAYER_CARDS_REVEALED, shown.ToMessage(NameAt(shown.Seat)), isLast ? times.Reveal : null);
                    break;
                case ShowOrHideAsked asked when villagerShows || dealtIn[asked.Seat] is { IsPresent: true }:
                    announcer.Send(TableCommands.ON_SHOW_OR_HIDE_CARDS,
                        new PokerShowOrHideCardsData { index = asked.Seat, time = SHOW_SECONDS, name = NameAt(asked.Seat) });
                    break;
                case WentAway away when dealtIn[away.Seat] is { } seat:
                    announcer.Send(TableCommands.ON_PLAYER_AWAY, seat.ToAwayMessage());
                    break;
                case Divided end:
                    announcer.Send(TableCommands.ON_DEVIDE_WINNINGS, end.ToMessage(dealtIn), end.IsSeen ? HandTimes.WIN : HandTimes.UNSEEN_WIN);
                    break;
            }
        }
    }

    private string NameAt(int seat) => dealtIn[seat]?.Name ?? "";
}
