using Quillfern.Cards;

namespace Quillfern.Server.Poker.Bots;

/// <summary>
/// All that a bot knows at its turn: what a player in its seat can see, and what the villagers know about the habits of the others.
/// </summary>
/// <param name="Rivals">The other players who are still in the hand.</param>
public sealed record BotView(IReadOnlyList<Card> Cards, IReadOnlyList<Card> TableCards, TurnStarted Turn, IReadOnlyList<Rival> Rivals)
{
    public HandRules Rules { get; init; } = new();

    /// <summary>The prizes of a cup, from first place on. Empty at cash tables.</summary>
    public IReadOnlyList<long> Prizes { get; init; } = [];

    /// <summary>How casually the villagers play, from 0 (everybody plays their best) to 1 (in the cheapest cups).</summary>
    public double Ease { get; init; }

    /// <summary>The stacks of the players who have folded.</summary>
    public IReadOnlyList<long> Folded { get; init; } = [];

    /// <summary>Chips that the bot has put in during the hand.</summary>
    public long PutIn { get; init; }

    /// <summary>Chips that a call costs the bot.</summary>
    public long Price => Math.Min(Turn.CostCall, Turn.ChipAmount);

    public bool CanRaise => Turn.MaxRaise > Turn.CostCall;

    /// <summary>
    /// Chips that the bot gains if it calls and wins, without those of its own call. No rival can lose more to the bot than the bot has put
    /// in.
    /// </summary>
    public long Winnable => Turn.PotAmount - Rivals.Sum(rival => Math.Max(0, rival.PutIn - PutIn - Price));

    /// <summary>Chips that the bot can still lose after a call.</summary>
    public long Behind => Math.Min(Turn.ChipAmount - Price, Rivals.Max(static rival => rival.Chips));

    /// <summary>The most that the whole hand can cost the bot, in big blinds.</summary>
    public double Depth => (double)Math.Min(Turn.ChipAmount + PutIn, Rivals.Max(rival => rival.Chips + rival.PutIn)) / Turn.RaiseSteps;

    /// <summary>Whether a call is too cheap to fold.</summary>
    public bool IsCheap => 7 * Price < Winnable;

    /// <summary>Whether the bot's own cards don't improve the five table cards, so that it can share the pot but not win it.</summary>
    public bool PlaysTheBoard =>
        TableCards.Count == 5 && !(HandEvaluator.Evaluate(CardSet.Of(TableCards.Concat(Cards))) > HandEvaluator.Evaluate(CardSet.Of(TableCards)));

    /// <summary>Returns the chance to win that makes a call worth its price.</summary>
    /// <param name="more">Chips that the bot and one rival each put in after the call.</param>
    public double Need(long more = 0)
    {
        var (cost, gain) = (Price + more, Winnable + more);
        if (Prizes.Count < 2) return (double)cost / (cost + gain);
        long[] prizes = [.. Prizes], stacks = [Turn.ChipAmount, .. Rivals.Select(static rival => rival.Chips), .. Folded];
        var against = 1 + Rivals.Index().MaxBy(static rival => rival.Item.PutIn).Index;
        double After(long own, long his)
        {
            long[] then = [.. stacks];
            // A bot that loses all its chips still gets the prize for its place. The calculation leaves it one chip, since an empty stack
            // would count as worth nothing.
            then[0] = Math.Max(1, then[0] + own);
            then[against] = Math.Max(0, then[against] + his);
            return CupEquity.Worth(prizes, then, 0);
        }
        var (kept, lost, won) = (After(0, Turn.PotAmount), After(-cost, Turn.PotAmount + cost), After(gain, Turn.PotAmount - gain));
        return won > lost ? (kept - lost) / (won - lost) : 1;
    }

    /// <summary>Returns the hand as the player in turn sees it, or null if it's nobody's turn.</summary>
    public static BotView? Of(PokerHand hand, Func<int, Guess>? guess = null) => hand.Turn is { } turn && hand.At(turn.Seat) is { } player
        ? new(player.Cards, [.. hand.TableCards], turn, [.. from other in hand.Players
                                                           where other != player && !other.HasFolded
                                                           select new Rival(other.PutIn, other.HasActed, other.Chips, guess?.Invoke(other.Seat)
                                                               ?? Guess.Anything)])
        {
            Rules = hand.Rules,
            PutIn = player.PutIn,
            Folded = [.. from other in hand.Players where other.HasFolded select other.Chips],
        }
        : null;
}

/// <param name="PutIn">Chips put in during the hand.</param>
/// <param name="HasActed">Whether the rival has acted in the current round.</param>
/// <param name="Chips">The rival's stack.</param>
public readonly record struct Rival(long PutIn, bool HasActed, long Chips, Guess Guess);
