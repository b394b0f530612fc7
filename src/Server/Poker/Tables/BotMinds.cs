using System.Runtime.CompilerServices;
using Quillfern.Cards;
using Quillfern.Server.Poker.Bots;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Poker.Tables;

/// <summary>Watches the hands of a table for its villagers, and decides their moves.</summary>
internal sealed class BotMinds
{
    /// <summary>The shortest delay before a bot's move when only bots still hold cards. The longest delay is 1.5 times as long.</summary>
    private static readonly TimeSpan m_Quick = TimeSpan.FromSeconds(0.3);

    private readonly ConditionalWeakTable<Seat, Bot> m_Bots = [];
    private readonly PokerTable m_Table;
    private readonly Pace m_Pace;
    private readonly HandReading m_Reading;
    private IReadOnlyList<Seat?> m_DealtIn = [];

    public BotMinds(PokerTable table, Pace pace, Gossip gossip) =>
        (m_Table, m_Pace, m_Reading) = (table, pace, new(seat => gossip.Of(m_DealtIn[seat]!.PlayerId)));

    /// <param name="dealtIn">The players who are dealt in, by seat. Null for a seat that isn't.</param>
    public void Watch(IReadOnlyList<HandEvent> events, IReadOnlyList<Seat?> dealtIn)
    {
        m_DealtIn = dealtIn;
        foreach (var happened in events) m_Reading.Watch(happened);
    }

    /// <summary>Decides for the bot whose turn it is. The move comes with a delay, so that the bot seems to think.</summary>
    public BotMove Think(Seat seat, Villager villager, PokerHand hand, HandScript? script)
    {
        if (script?.NextMove(seat.Number) is var (action, value)) return new(action, value, script.Delay);
        var view = BotView.Of(hand, m_Reading.Of) ?? throw new InvalidOperationException("It is nobody's turn.");
        var move = m_Bots.GetValue(seat, _ => new(villager.Temperament, m_Table.Chance.Random))
            .Decide(view with { Prizes = m_Table.PrizesLeft, Ease = m_Table.Ease });
        return move with
        {
            Delay = m_Pace.BotDelay
            ?? (m_Table.Hand is { IsAmongBots: true } ? m_Quick * (1 + m_Table.Chance.Random.NextDouble() / 2) : move.Delay)
        };
    }

    /// <summary>
    /// Decides whether a villager shows their cards after all others have folded. They do so now and then if a player has seen the flop, and
    /// more often after a bluff.
    /// </summary>
    public bool WantsToShow(Seat seat, PokerHand hand, HandScript? script)
    {
        if (m_Pace.NextVillagerShows)
        {
            m_Pace.NextVillagerShows = false;
            return true;
        }
        if (script is not null || !m_Table.HasSurprises) return false;
        if (!hand.Players.Any(player => player.SawFlop && m_DealtIn[player.Seat] is { IsBot: false })) return false;
        var table = CardSet.Of(hand.TableCards);
        var own = CardSet.Of(hand.At(seat.Number)?.Cards ?? []);
        var isBluff = HandEvaluator.Evaluate(table | own).Category == HandEvaluator.Evaluate(table).Category;
        return Random.Shared.Next(isBluff ? 2 : 8) == 0;
    }
}
