using System.Runtime.CompilerServices;
using Quillfern.Server.Poker.Bots;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Poker.Tables;

/// <summary>What the villagers at a table decide.</summary>
internal sealed class BotMinds(PokerTable table, Pace pace)
{
    /// <summary>What a bot takes at least when nobody else holds cards; at most half as long again.</summary>
    private static readonly TimeSpan m_Quick = TimeSpan.FromSeconds(0.3);

    private readonly ConditionalWeakTable<Seat, Bot> m_Bots = [];

    /// <summary>What the bot in turn does. Nobody notices that it has decided at once.</summary>
    public BotMove Think(Seat seat, Villager villager, PokerHand hand, HandScript? script)
    {
        if (script?.NextMove(seat.Number) is { } told) return told;
        var view = BotView.Of(hand) ?? throw new InvalidOperationException("It is nobody's turn.");
        var move = m_Bots.GetValue(seat, _ => new(villager.Temperament, table.Chance.Random)).Decide(view with { Caution = table.CautionOf(seat) });
        if (hand.Rules.IsAllInOrFold) move = AllOrNothing(move, view);
        return move with { Delay = pace.BotDelay ?? (table.Hand is { IsAmongBots: true } ? m_Quick * (1 + table.Chance.Random.NextDouble() / 2) : move.Delay) };
    }

    /// <summary>Who would raise goes all in, and so does who would call somebody that has.</summary>
    private static BotMove AllOrNothing(BotMove move, BotView view) =>
        move.Action == HandAction.Raise || move.Action == HandAction.Call && view.Price > view.Turn.RaiseSteps
            ? move with { Action = HandAction.Raise, Value = view.Turn.ChipAmount }
            : move with { Action = view.Price == 0 ? HandAction.Call : HandAction.Fold, Value = 0 };
}
