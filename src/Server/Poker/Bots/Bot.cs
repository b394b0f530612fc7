namespace Quillfern.Server.Poker.Bots;

/// <param name="Delay">How long the bot wants to seem to think.</param>
public readonly record struct BotMove(HandAction Action, long Value, TimeSpan Delay);

/// <summary>A player that judges its cards by their chances and by the price. The same random source gives the same game.</summary>
public sealed class Bot(Temperament temperament, Random random)
{
    public BotMove Decide(BotView view)
    {
        var picks = Picks(view);
        var chance = Chances.ToWin(view.Cards, view.TableCards, picks, random);
        // The odds to win, 1 for an average hand however many rivals there are.
        var worth = chance / (1 - chance) * picks.Length;
        var (action, value) = view.TableCards.Count == 0 ? BeforeFlop(view, chance, worth) : AfterFlop(view, chance, worth);
        return new(action, value, Delay(view));
    }

    private (HandAction, long) BeforeFlop(BotView view, double chance, double worth)
    {
        // A cheap call buys more than the pot of now: the later rounds.
        var weight = Math.Min(1, 0.45 + 4.0 * view.Price / view.Turn.ChipAmount);
        var isWorthIt = worth > temperament.Entry && chance > weight * PriceShare(view) + temperament.Doubt;
        if (isWorthIt && worth > 1.8 - 0.6 * temperament.Boldness && Happens(0.4 + 0.5 * temperament.Boldness)) return Raise(view);
        if (isWorthIt) return Happens(temperament.Mischief) ? Raise(view) : (HandAction.Call, 0);
        return Pass(view);
    }

    private (HandAction, long) AfterFlop(BotView view, double chance, double worth)
    {
        var isAhead = worth > (view.Price == 0 ? 1.7 - 0.4 * temperament.Boldness : 3.2 - temperament.Boldness);
        if (isAhead && Happens(0.35 + 0.5 * temperament.Boldness)) return Raise(view);
        if (view.Price == 0) return Bluffs(view) ? Raise(view) : (HandAction.Call, 0);
        if (chance > PriceShare(view) + temperament.Doubt) return (HandAction.Call, 0);
        return Bluffs(view) && Happens(0.25) ? Raise(view) : Pass(view);
    }

    /// <summary>What a call costs as a share of the pot that it makes: the chance at which it pays.</summary>
    private static double PriceShare(BotView view) => (double)view.Price / (view.Turn.PotAmount + view.Price);

    private bool Bluffs(BotView view) =>
        view.Rivals.Count <= 2 && view.Turn.PotAmount < view.Turn.ChipAmount / 2 && Happens(temperament.Mischief);

    /// <summary>A bet between a third of the pot and all of it, in round figures.</summary>
    private (HandAction, long) Raise(BotView view)
    {
        if (!view.CanRaise) return (HandAction.Call, 0);
        var turn = view.Turn;
        var part = 0.3 + 0.3 * random.NextDouble() + 0.4 * temperament.Boldness * random.NextDouble();
        var chips = turn.CostCall + (long)(part * (turn.PotAmount + turn.CostCall));
        var unit = Math.Max(1, chips < 10 * turn.RaiseSteps ? turn.RaiseSteps / 2 : turn.RaiseSteps);
        chips = Math.Max(turn.MinRaise, chips / unit * unit);
        return (HandAction.Raise, chips > 0.7 * turn.ChipAmount ? turn.ChipAmount : chips);
    }

    private static (HandAction, long) Pass(BotView view) => (view.Price == 0 ? HandAction.Call : HandAction.Fold, 0);

    /// <summary>
    /// The more somebody has paid, the better the cards he is taken to hold. Before the flop, of those who have yet to act
    /// only every third is expected to come along.
    /// </summary>
    private static int[] Picks(BotView view)
    {
        var waiting = view.TableCards.Count == 0 ? view.Rivals.Count(rival => !rival.HasActed) : 0;
        int[] picks = [.. view.Rivals.Where(rival => waiting == 0 || rival.HasActed).Select(rival => PicksOf(rival, view.Turn.RaiseSteps))];
        return [.. picks, .. Enumerable.Repeat(1, Math.Max(picks.Length == 0 ? 1 : 0, (waiting + 1) / 3))];
    }

    private static int PicksOf(Rival rival, long bigBlind) => 1 + (int)Math.Log2(1 + rival.PutIn / (2.0 * bigBlind));

    private bool Happens(double chance) => random.NextDouble() < chance;

    private TimeSpan Delay(BotView view)
    {
        var isHard = view.Price > view.Turn.ChipAmount / 4 || Happens(0.06);
        return TimeSpan.FromSeconds(isHard ? 3 + 3 * random.NextDouble() : 1 + 2 * random.NextDouble());
    }
}
