using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Blackjack.Rules;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Blackjack;

/// <summary>Turns the events of a round into messages, with the time that each needs on the screen.</summary>
internal sealed class RoundAnnouncer(Announcer announcer, BlackjackKind kind)
{
    public const double STAKE = 0.3;
    private const double CARD = 0.333, BEFORE_CARDS = 0.566, AFTER_CARDS = 0.7;
    private const double SPLIT = 1.3, BUSTED = 3.3, NOBODY_PAID = 2.9;

    /// <param name="chipsAt">Returns the current stack of a seat.</param>
    /// <param name="gains">The experience that the round has brought, by seat.</param>
    public void Announce(IReadOnlyList<RoundEvent> events, Func<int, long> chipsAt, IReadOnlyDictionary<int, XpData> gains)
    {
        foreach (var happened in events)
        {
            switch (happened)
            {
                case RoundStarted start:
                    var seconds = CARD * 2 * (start.Hands.Count + 1) + BEFORE_CARDS;
                    announcer.Send(BlackjackCommands.ON_INIT_ROUND, new BlackjackRoundData
                    {
                        Hands = [.. start.Hands.Select(hand => hand.ToMessage(kind)), start.Dealer.ToHiddenMessage(kind)],
                        CardDealTime = (long)Math.Round(1000 * seconds),
                    }, seconds + AFTER_CARDS);
                    break;
                case HandAsked asked:
                    announcer.Send(BlackjackCommands.ON_NEXT_ACTION, asked.ToMessage(chipsAt(asked.Hand.Seat), kind.DecisionSeconds), 0, asked);
                    break;
                case HandPlayed played:
                    announcer.Send(BlackjackMessages.NameOf(played.Move), new BlackjackDecisionData { newHand = played.Hand.ToMessage(kind) },
                        played.Move == BlackjackMove.Stand ? STAKE : played.Hand.IsBusted ? BUSTED : AFTER_CARDS);
                    break;
                case HandSplit split:
                    announcer.Send(
                        BlackjackCommands.ON_SPLIT,
                        new BlackjackSplitData { hand1 = split.First.ToMessage(kind), hand2 = split.Second.ToMessage(kind) },
                        SPLIT);
                    break;
                case DealerPlayed dealer:
                    announcer.Send(BlackjackCommands.ON_DEALER_CARDS, new BlackjackDecisionData { newHand = dealer.Hand.ToMessage(kind) },
                        0.5 + 0.6 * (dealer.Hand.Cards.Count - 2) + (dealer.Hand.IsBusted ? 2 : 0));
                    break;
                case RoundSettled end:
                    var winners = end.Hands.Count(static hand => hand.Won > hand.Stake);
                    announcer.SendToEach(BlackjackCommands.ON_END_ROUND, receiver => End(end, gains, gains.GetValueOrDefault(receiver.Number)?.bank),
                        winners > 0 ? 3.5 + 0.35 * winners : NOBODY_PAID);
                    break;
            }
        }
    }

    private BlackjackEndRoundData End(RoundSettled end, IReadOnlyDictionary<int, XpData> gains, Balance? bank)
    {
        var message = new BlackjackEndRoundData { hands = [.. end.Hands.Select(hand => hand.ToMessage(kind))], bank = bank };
        foreach (var (seat, gain) in gains)
            if (message.hands.Find(hand => hand.playerIndex == seat) is { } first) first.xpWon = gain.xpAdded;
        return message;
    }
}
