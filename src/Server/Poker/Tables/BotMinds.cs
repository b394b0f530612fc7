using System.Runtime.CompilerServices;
using Quillfern.Server.Poker.Bots;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Poker.Tables;

/// <summary>What the villagers at a table decide.</summary>
internal sealed class BotMinds(PokerTable table, Pace pace)
{
    private readonly ConditionalWeakTable<Seat, Bot> m_Bots = [];

    /// <summary>What the bot in turn does. Nobody notices that it has decided at once.</summary>
    public BotMove Think(Seat seat, Villager villager, PokerHand hand, HandScript? script)
    {
        if (script?.NextMove(seat.Number) is { } told) return told;
        var view = BotView.Of(hand) ?? throw new InvalidOperationException("It is nobody's turn.");
        var move = m_Bots.GetValue(seat, _ => new(villager.Temperament, table.Chance.Random)).Decide(view);
        // Who has folded doesn't like to wait long for the next hand.
        var isWatched = table.Seats.Humans.Any(static human => human.Hand is HandPlayer { HasFolded: false });
        return move with { Delay = pace.BotDelay ?? (isWatched ? move.Delay : move.Delay / 2) };
    }
}
