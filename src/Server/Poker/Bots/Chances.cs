using Quillfern.Cards;

namespace Quillfern.Server.Poker.Bots;

/// <summary>Estimates how often a bot's cards win.</summary>
internal static class Chances
{
    private const int TRIALS = 150, PAIRS = 64;

    /// <summary>How many random pairs are tried to find one that the rival would have played. If none fits, the last one counts.</summary>
    private const int TRIES = 30;

    /// <summary>
    /// Returns the chance to win before the flop, from results worked out in advance. Against two equally strong rivals the chance is one
    /// third.
    /// </summary>
    /// <param name="doubt">How often a rival is assumed to hold random cards, from 0 to 1.</param>
    /// <param name="joining">How often a rival who has yet to act is expected to stay in, from 0 to 1.</param>
    public static double BeforeFlop(BotView view, double doubt, double joining)
    {
        var hands = StartingHands.Of(view.Rules.LowestCard);
        var own = CardSet.Of(view.Cards);
        var against = 0.0;
        foreach (var rival in view.Rivals)
        {
            var share = rival.HasActed ? rival.Guess.Share : 1;
            var chance = (1 - doubt) * hands.Chance(own, share) + doubt * hands.Chance(own, 1);
            against += (rival.HasActed || rival.Chips == 0 ? 1 : joining) * (1 - chance) / chance;
        }
        return 1 / (1 + against);
    }

    /// <summary>Returns the share of all possible hands that are stronger than the bot's, with the table cards dealt so far.</summary>
    public static double PlaceOf(BotView view, Random random)
    {
        CardSet own = CardSet.Of(view.Cards), table = CardSet.Of(view.TableCards);
        if (view.TableCards.Count == 0) return StartingHands.Of(view.Rules.LowestCard).PlaceOf(own);
        var unseen = new UnseenCards(stackalloc CardSet[52], own | table | CardSet.Below(view.Rules.LowestCard), random);
        var (mine, better) = (HandEvaluator.Evaluate(table | own), 0);
        for (var i = 0; i < TRIALS; i++)
        {
            unseen.Collect();
            if (HandEvaluator.Evaluate(table | unseen.Draw() | unseen.Draw()) > mine) better++;
        }
        return (double)better / TRIALS;
    }

    /// <summary>Estimates the chance to win after the flop, by playing the rest of the hand many times with random unseen cards.</summary>
    public static double AfterFlop(BotView view, double doubt, Random random)
    {
        CardSet own = CardSet.Of(view.Cards), table = CardSet.Of(view.TableCards);
        var unseen = new UnseenCards(stackalloc CardSet[52], own | table | CardSet.Below(view.Rules.LowestCard), random);
        var hands = StartingHands.Of(view.Rules.LowestCard);
        Span<CardSet> room = stackalloc CardSet[view.Rivals.Count * PAIRS], held = stackalloc CardSet[view.Rivals.Count];
        for (var i = 0; i < held.Length; i++) Collect(room.Slice(i * PAIRS, PAIRS), view.Rivals[i].Guess, table, ref unseen, hands);

        var won = 0.0;
        for (var trial = 0; trial < TRIALS; trial++)
        {
            var taken = default(CardSet);
            for (var i = 0; i < held.Length; i++)
            {
                // The pairs are sorted, the best first. The rival is assumed to hold the best of several random pairs: the more, the
                // stronger their moves were.
                var picks = unseen.Next() < doubt ? 1 : view.Rivals[i].Guess.Picks;
                held[i] = room[i * PAIRS + (int)(PAIRS * (1 - Math.Pow(1 - unseen.Next(), 1 / picks)))];
                taken |= held[i];
            }
            unseen.Collect();
            var full = table;
            for (var i = view.TableCards.Count; i < 5; i++) full |= unseen.DrawBeside(taken);
            won += Share(full, own, held);
        }
        return won / TRIALS;
    }

    /// <summary>Fills <paramref name="pairs"/> with cards that a rival may hold, the best first.</summary>
    private static void Collect(Span<CardSet> pairs, Guess guess, CardSet table, ref UnseenCards unseen, StartingHands hands)
    {
        Span<HandRank> ranks = stackalloc HandRank[pairs.Length];
        for (var i = 0; i < pairs.Length; i++)
        {
            for (var tries = 0; tries < TRIES; tries++)
            {
                unseen.Collect();
                pairs[i] = unseen.Draw() | unseen.Draw();
                if (guess.Share >= 1 || hands.PlaceOf(pairs[i]) <= guess.Share) break;
            }
            ranks[i] = HandEvaluator.Evaluate(table | pairs[i]);
        }
        ranks.Sort(pairs, static (one, other) => other.CompareTo(one));
    }

    private static double Share(CardSet table, CardSet own, ReadOnlySpan<CardSet> rivals)
    {
        var mine = HandEvaluator.Evaluate(table | own);
        var sharers = 1;
        foreach (var rival in rivals)
        {
            var theirs = HandEvaluator.Evaluate(table | rival);
            if (theirs > mine) return 0;
            if (theirs == mine) sharers++;
        }
        return 1.0 / sharers;
    }
}
