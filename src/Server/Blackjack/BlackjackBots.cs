using Quillfern.Cards;
using Quillfern.Protocol.Blackjack;
using Quillfern.Server.Blackjack.Rules;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Blackjack;

/// <summary>
/// Plays for the villagers at a blackjack table. All of them follow the basic strategy, but each has their own bets and pace.
/// </summary>
/// <param name="script">What a test prescribes for the villagers, null for nothing.</param>
internal sealed class BlackjackBots(BlackjackKind kind, TableChance chance, Pace pace, RoundScript? script)
{
    /// <summary>Chooses a villager's bet. Bold villagers bet more, and chance makes each bet a little higher or lower.</summary>
    public long ChooseStake(Seat seat)
    {
        if (script?.NextMove(seat.Number) is (BlackjackUserDecision.BET, var scripted)) return scripted;
        var boldness = (seat.Villager?.Temperament.Boldness ?? 0) + 0.3 * (chance.Random.NextDouble() - 0.5);
        var wanted = kind.Stakes[Math.Clamp((int)(boldness * kind.Stakes.Count), 0, kind.Stakes.Count - 1)];
        return kind.Stakes.LastOrDefault(stake => stake <= Math.Min(wanted, seat.Chips));
    }

    public BlackjackMove Decide(Seat seat, BlackjackHand hand, Card open) =>
        script?.NextMove(seat.Number) is (var scripted, _) ? BlackjackMessages.MoveOf(scripted) ?? BlackjackMove.Stand : BasicStrategy.Choose(hand, open, seat.Stack);

    public TimeSpan TimeToBet(Seat seat) => Think(seat, 1, 2.5);

    public TimeSpan TimeToDecide(Seat seat) => Think(seat, 0.8, 1.2);

    /// <summary>Returns how long a villager thinks. Villagers who are picky about their cards at poker take longer.</summary>
    private TimeSpan Think(Seat seat, double least, double more) =>
        pace.BotDelay ?? TimeSpan.FromSeconds((least + more * chance.Random.NextDouble()) * (seat.Villager?.Temperament.Entry ?? 1));
}
