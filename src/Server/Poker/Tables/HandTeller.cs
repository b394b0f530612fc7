using Quillfern.Protocol.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Poker.Tables;

/// <summary>A player missed his turn.</summary>
internal sealed record WentAway(int Seat) : HandEvent;

/// <summary>Turns the events of a hand into messages, with the time that each needs on the screen.</summary>
/// <param name="dealtIn">Who was dealt into the hand, by seat; some may have left since.</param>
internal sealed class HandTeller(Announcer announcer, IReadOnlyList<Seat?> dealtIn, int handNumber, int turnSeconds)
{
    public const int SHOW_SECONDS = 3;
    private const double REVEAL = 1;
    private const double SHOWN_WIN = 4, QUIET_WIN = 2;

    public void Tell(IReadOnlyList<HandEvent> events, bool isRunningOut)
    {
        for (var i = 0; i < events.Count; i++)
        {
            switch (events[i])
            {
                case DealerSet dealer:
                    announcer.Tell(TableCommands.ON_DEALER_INDEX, new PokerDealerIndexData { dealerIndex = dealer.Seat });
                    break;
                case HandStarted start:
                    announcer.Tell(TableCommands.ON_NEWHAND_STARTED, start.ToMessage(handNumber));
                    break;
                case Moved move:
                    announcer.Tell(TableCommands.ON_MOVE, move.ToMessage(NameAt(move.Seat)));
                    break;
                case Dealt deal:
                    announcer.TellEach(TableCommands.ON_DEAL_PLAYER_CARDS, seat => deal.ToMessage(seat), 0.35 + 0.11 * deal.Sequence.Count);
                    break;
                case TurnStarted turn:
                    announcer.Tell(TableCommands.ON_TURN_START, turn.ToMessage(turnSeconds), subject: turn);
                    break;
                case RoundDealt round:
                    announcer.Tell(TableCommands.ON_NEW_ROUND, round.ToMessage(), round.Round == 1 || isRunningOut ? 1.5 : 0.7);
                    break;
                case Revealed shown:
                    var isLast = i + 1 == events.Count || events[i + 1] is not Revealed;
                    announcer.Tell(TableCommands.ON_PLAYER_CARDS_REVEALED, shown.ToMessage(NameAt(shown.Seat)), isLast ? REVEAL : null);
                    break;
                case ShowOrHideAsked asked when dealtIn[asked.Seat] is { IsPresent: true }:
                    announcer.Tell(TableCommands.ON_SHOW_OR_HIDE_CARDS,
                        new PokerShowOrHideCardsData { index = asked.Seat, time = SHOW_SECONDS, name = NameAt(asked.Seat) });
                    break;
                case WentAway away when dealtIn[away.Seat] is { } seat:
                    announcer.Tell(TableCommands.ON_PLAYER_AWAY, seat.ToAwayMessage());
                    break;
                case Divided end:
                    announcer.Tell(TableCommands.ON_DEVIDE_WINNINGS, end.ToMessage(dealtIn), end.IsShown ? SHOWN_WIN : QUIET_WIN);
                    break;
            }
        }
    }

    private string NameAt(int seat) => dealtIn[seat]?.Name ?? "";
}
