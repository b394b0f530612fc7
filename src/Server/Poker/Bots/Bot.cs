namespace Quillfern.Server.Poker.Bots;

/// <param name="Delay">How long the bot wants to seem to think.</param>
public readonly record struct BotMove(HandAction Action, long Value, TimeSpan Delay);

/// <summary>A player that judges its cards by their chances and by the price. The same random source gives the same game.</summary>
public sealed class Bot(Temperament temperament, Random random)
{
    // Who raised last is believed more readily, and bets on with nothing now and then.
    private bool m_Leads;

    public BotMove Decide(BotView view)
    {
        var picks = Picks(view);
        var chance = Chances.ToWin(view.Cards, view.TableCards, picks, random, view.LowestCard);
        // The odds to win, 1 for an average hand however many rivals there are.
        var worth = chance / (1 - chance) * picks.Length;
        var (action, value) = view.TableCards.Count == 0 ? BeforeFlop(view, chance, worth) : AfterFlop(view, chance, worth);
        m_Leads = action == HandAction.Raise;
        return new(action, value, Delay(view, action));
    }

    private (HandAction, long) BeforeFlop(BotView view, double chance, double worth)
    {
        // A cheap call buys more than the pot of now: the later rounds.
        var weight = Math.Min(1, 0.45 + 4.0 * view.Price / view.Turn.ChipAmount);
        // How often the bet has been doubled.
        var level = Math.Log2((double)(view.Turn.CostCall + view.Turn.BetAmount) / view.Turn.RaiseSteps);
        var entry = temperament.Entry * view.Caution * (0.75 + 0.05 * view.Rivals.Count + 0.12 * level);
        var isWorthIt = worth > entry * (0.7 + PriceShare(view)) && chance > weight * PriceShare(view) + temperament.Doubt;
        if (isWorthIt && worth > 1.8 - 0.6 * temperament.Boldness + 0.25 * level && Happens(0.4 + 0.5 * temperament.Boldness)) return Raise(view);
        if (isWorthIt) return Happens(temperament.Mischief / 3) ? Raise(view) : (HandAction.Call, 0);
        return Pass(view);
    }

    private (HandAction, long) AfterFlop(BotView view, double chance, double worth)
    {
        var lead = worth / (view.Price == 0 ? 1.7 - 0.4 * temperament.Boldness : 3.2 - temperament.Boldness);
        // The best hands are seldom kept quiet.
        if (lead > 1 && Happens(0.35 + 0.5 * temperament.Boldness + (lead > 2 ? 0.3 : 0))) return Raise(view);
        if (view.Price == 0) return Bluffs(view) ? Raise(view) : (HandAction.Call, 0);
        // With many in the hand, more is still to be paid.
        if (chance > PriceShare(view) + temperament.Doubt + 0.05 * (view.Rivals.Count - 1)) return (HandAction.Call, 0);
        return Bluffs(view) && Happens(0.25) ? Raise(view) : Pass(view);
    }

    /// <summary>What a call costs as a share of the pot that it makes: the chance at which it pays.</summary>
    private static double PriceShare(BotView view) => (double)view.Price / (view.Turn.PotAmount + view.Price);

    private bool Bluffs(BotView view) =>
        view.Rivals.Count <= 2 && view.Turn.PotAmount < view.Turn.ChipAmount / 2 && Happens(temperament.Mischief + (m_Leads ? 0.2 * temperament.Boldness : 0));

    /// <summary>A bet between a quarter and most of the pot, in round figures.</summary>
    private (HandAction, long) Raise(BotView view)
    {
        if (!view.CanRaise) return (HandAction.Call, 0);
        var turn = view.Turn;
        var part = 0.25 + 0.25 * random.NextDouble() + 0.3 * temperament.Boldness * random.NextDouble();
        var chips = turn.CostCall + (long)(part * (turn.PotAmount + turn.CostCall));
        var unit = Math.Max(1, chips < 10 * turn.RaiseSteps ? turn.RaiseSteps / 2 : turn.RaiseSteps);
        chips = Math.Max(turn.MinRaise, chips / unit * unit);
        return (HandAction.Raise, chips > 0.7 * turn.ChipAmount ? turn.ChipAmount : chips);
    }

    private static (HandAction, long) Pass(BotView view) => (view.Price == 0 ? HandAction.Call : HandAction.Fold, 0);

    /// <summary>Before the flop, of those who have yet to act only every third is expected to come along.</summary>
    private static int[] Picks(BotView view)
    {
        var waiting = view.TableCards.Count == 0 ? view.Rivals.Count(rival => !rival.HasActed) : 0;
        int[] picks = [.. view.Rivals.Where(rival => waiting == 0 || rival.HasActed).Select(rival => PicksOf(rival, view))];
        return [.. picks, .. Enumerable.Repeat(1, Math.Max(picks.Length == 0 ? 1 : 0, (waiting + 1) / 3))];
    }

    /// <summary>The more somebody has paid, the better the cards he is taken to hold; less so after a check.</summary>
    private static int PicksOf(Rival rival, BotView view)
    {
        var paid = (double)rival.PutIn / view.Turn.RaiseSteps;
        if (view.TableCards.Count == 0) return (int)Math.Round(Math.Clamp(Math.Pow(paid, 0.7), 1, 8));
        var picks = 1 + (int)Math.Log2(1 + paid / 6);
        return rival.HasActed && view.Price == 0 ? Math.Max(1, picks - 1) : picks;
    }

    private bool Happens(double chance) => random.NextDouble() < chance;

    private TimeSpan Delay(BotView view, HandAction action)
    {
        // To check, or to fold before the flop, takes no thought, though a large bet makes some wish that they had better cards.
        var isEasy = view.Price == 0 ? action == HandAction.Call : view.TableCards.Count == 0 && action == HandAction.Fold;
        var isHard = Happens(0.06) || view.Price > view.Turn.ChipAmount / 4 && (!isEasy || Happens(0.2));
        var (least, more) = isHard ? (3.0, 3.0) : isEasy ? (1.0, 0.7) : (1.0, 2.0);
        return TimeSpan.FromSeconds(least + more * random.NextDouble());
    }
}
