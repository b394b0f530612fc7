using Quillfern.Cards;

namespace Quillfern.Server.Poker.Bots;

/// <summary>All that a bot knows when its turn comes: what a player in its seat can see, and what is said in the village.</summary>
/// <param name="Rivals">Who else is still in the hand.</param>
public sealed record BotView(IReadOnlyList<Card> Cards, IReadOnlyList<Card> TableCards, TurnStarted Turn, IReadOnlyList<Rival> Rivals)
{
    public HandRules Rules { get; init; } = new();

    /// <summary>What the places of a cup are worth that are still open, from the first on. None where chips are money.</summary>
    public IReadOnlyList<long> Prizes { get; init; } = [];

    /// <summary>How lightly the game is taken: 0 where everybody does his best, 1 in the cheapest cups.</summary>
    public double Ease { get; init; }

    /// <summary>The stacks of those who have folded.</summary>
    public IReadOnlyList<long> Folded { get; init; } = [];

    /// <summary>Chips that the player has put in during the hand.</summary>
    public long PutIn { get; init; }

    /// <summary>Chips that a call takes.</summary>
    public long Price => Math.Min(Turn.CostCall, Turn.ChipAmount);

    public bool CanRaise => Turn.MaxRaise > Turn.CostCall;

    /// <summary>What is the bot's if he calls and wins, without his own call. Nobody loses more to him than he has put in himself.</summary>
    public long Winnable => Turn.PotAmount - Rivals.Sum(rival => Math.Max(0, rival.PutIn - PutIn - Price));

    /// <summary>Chips that can still be lost after a call.</summary>
    public long Behind => Math.Min(Turn.ChipAmount - Price, Rivals.Max(static rival => rival.Chips));

    /// <summary>What the hand can cost altogether, in big blinds.</summary>
    public double Depth => (double)Math.Min(Turn.ChipAmount + PutIn, Rivals.Max(rival => rival.Chips + rival.PutIn)) / Turn.RaiseSteps;

    /// <summary>So little is asked for that one wants to see it.</summary>
    public bool IsCheap => 7 * Price < Winnable;

    /// <summary>The table cards alone are as good as anything that the player has with them, so that he can't win but only share.</summary>
    public bool PlaysTheBoard =>
        TableCards.Count == 5 && !(HandEvaluator.Evaluate(CardSet.Of(TableCards.Concat(Cards))) > HandEvaluator.Evaluate(CardSet.Of(TableCards)));

    /// <summary>The chance to win at which it pays to go on.</summary>
    /// <param name="more">Chips that follow the call, from him and from one rival.</param>
    public double Need(long more = 0)
    {
        var (cost, gain) = (Price + more, Winnable + more);
        if (Prizes.Count < 2) return (double)cost / (cost + gain);
        long[] prizes = [.. Prizes], stacks = [Turn.ChipAmount, .. Rivals.Select(static rival => rival.Chips), .. Folded];
        var against = 1 + Rivals.Index().MaxBy(static rival => rival.Item.PutIn).Index;
        double After(long own, long his)
        {
            long[] then = [.. stacks];
            // With a last chip he still has the place that nobody is left to take from him.
            then[0] = Math.Max(1, then[0] + own);
            then[against] = Math.Max(0, then[against] + his);
            return CupEquity.Worth(prizes, then, 0);
        }
        var (kept, lost, won) = (After(0, Turn.PotAmount), After(-cost, Turn.PotAmount + cost), After(gain, Turn.PotAmount - gain));
        return won > lost ? (kept - lost) / (won - lost) : 1;
    }

    /// <summary>As the player in turn sees it, or null when there is none.</summary>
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
/// <param name="HasActed">In the running round.</param>
/// <param name="Chips">What he has left.</param>
public readonly record struct Rival(long PutIn, bool HasActed, long Chips, Guess Guess);
