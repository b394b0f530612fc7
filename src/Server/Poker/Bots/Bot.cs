using Quillfern.Cards;

namespace Quillfern.Server.Poker.Bots;

/// <param name="Delay">How long the bot wants to seem to think.</param>
public readonly record struct BotMove(HandAction Action, long Value, TimeSpan Delay);

/// <summary>A player that judges its cards by their chances and by the price. The same random source gives the same game.</summary>
public sealed class Bot(Temperament temperament, Random random)
{
    /// <summary>Big blinds; with fewer there is nothing to wait for, and one goes all in or folds.</summary>
    private const double SHORT = 10;

    /// <summary>How many of those who have yet to act are expected to come along, and how many when it costs a stack.</summary>
    private const double SOME_JOIN = 0.35, FEW_JOIN = 0.1;

    /// <summary>The part of all hands with which one comes along who doesn't reckon, and with which he still does for a large part of his stack.</summary>
    private const double LIKED = 0.6, LOVED = 0.25;

    // Who raised last is believed more readily, and bets on with nothing now and then.
    private bool m_HasRaised;

    public BotMove Decide(BotView view)
    {
        // Before he looks at his cards.
        var delay = Delay(view);
        var (action, value) = IsCareless(view) ? (GoByLiking(view), 0) : view.TableCards.Count == 0 ? BeforeFlop(view) : AfterFlop(view);
        if (action == HandAction.Fold && view.IsCheap && !view.PlaysTheBoard) (action, value) = view.Rules.IsAllInOrFold ? AllIn(view) : (HandAction.Call, 0);
        m_HasRaised = action == HandAction.Raise;
        return new(action, value, delay);
    }

    private bool IsCareless(BotView view) => view.Ease > 0 && Happens(view.Ease / 2);

    /// <summary>Goes by whether the cards are nice, whatever the odds.</summary>
    private HandAction GoByLiking(BotView view)
    {
        var part = 3 * view.Price > view.Turn.ChipAmount ? LOVED : LIKED;
        return view.Price == 0 || Chances.PlaceOf(view, random) < part ? HandAction.Call : HandAction.Fold;
    }

    private (HandAction, long) BeforeFlop(BotView view)
    {
        var isOpen = view.Turn.CostCall + view.Turn.BetAmount <= view.Turn.RaiseSteps;
        if (isOpen && view.CanRaise && (view.Rules.IsAllInOrFold || view.Depth <= SHORT)) return Push(view);
        // A large part of a stack isn't put in to be given up later: who comes along goes all the way.
        if (view.Behind < view.Winnable + view.Price)
            return Chances.BeforeFlop(view, temperament.Doubt, FEW_JOIN) > view.Need(view.Behind) ? AllIn(view) : Pass(view);

        var chance = Chances.BeforeFlop(view, temperament.Doubt, SOME_JOIN);
        // The odds to win, 1 for an average hand however many rivals there are.
        var worth = chance / (1 - chance) * view.Rivals.Sum(static rival => rival.HasActed ? 1 : SOME_JOIN);
        // A cheap call buys more than the pot of now: the later rounds.
        var weight = Math.Min(1, 0.45 + 4.0 * view.Price / view.Turn.ChipAmount);
        var entry = temperament.Entry * (0.75 + 0.05 * view.Rivals.Count);
        var isWorthIt = worth > entry * (0.7 + view.Need()) && chance > weight * view.Need();
        if (isWorthIt && worth > 1.8 - 0.6 * temperament.Boldness && Happens(0.4 + 0.5 * temperament.Boldness)) return Raise(view, least: 0.05);
        if (isWorthIt) return Happens(temperament.Mischief / 3) ? Raise(view, least: 0.05) : (HandAction.Call, 0);
        return Pass(view);
    }

    private (HandAction, long) Push(BotView view)
    {
        var answers = view.Rivals.Count(static rival => rival.Chips > 0);
        var share = PushBook.Instance.Share(view.Depth, answers) * (0.8 + 0.4 * temperament.Boldness) * (1 - view.Ease / 2);
        return StartingHands.Of(view.Rules.LowestCard).PlaceOf(CardSet.Of(view.Cards)) < share ? AllIn(view) : Pass(view);
    }

    private (HandAction, long) AfterFlop(BotView view)
    {
        var chance = Chances.AfterFlop(view, temperament.Doubt, random);
        var worth = chance / (1 - chance) * view.Rivals.Count;
        var lead = worth / (view.Price == 0 ? 1.7 - 0.4 * temperament.Boldness : 4.5 - temperament.Boldness);
        // A raise that may cost much more is for the best cards only, and all the more where his own bet has been raised.
        if (view.Price > 0) lead /= 1 + (view.Turn.BetAmount > 0 ? 15.0 : 5.0) * view.Behind / (view.Winnable + view.Price);
        // The best hands are seldom kept quiet.
        if (lead > 1 && Happens(0.35 + 0.5 * temperament.Boldness + (lead > 2 ? 0.3 : 0))) return Raise(view, least: 0.2);
        if (view.Price == 0) return Bluffs(view) ? Raise(view, least: 0.2) : (HandAction.Call, 0);
        if (chance > view.Need() + Reserve(view)) return (HandAction.Call, 0);
        return Bluffs(view) && Happens(0.25) ? Raise(view, least: 0.2) : Pass(view);
    }

    /// <summary>
    /// What a call must promise beyond its price, as it may not be the last. With short stacks one is careful; who has a lot before him
    /// wants to see for himself what the others bet with, and pays for it.
    /// </summary>
    private static double Reserve(BotView view)
    {
        var more = (double)view.Behind / (view.Behind + view.Winnable);
        var ease = Math.Clamp((view.Depth - 20) / 60, 0, 1);
        return more * (0.05 * (1 - ease) * view.Rivals.Count - 0.07 * ease * Math.Min(2, view.Rivals.Count));
    }

    private bool Bluffs(BotView view) =>
        view.Rivals.Count <= 4 && view.Turn.PotAmount < view.Turn.ChipAmount / 2
        && Happens(temperament.Mischief + (m_HasRaised ? 0.2 * temperament.Boldness : 0));

    /// <summary>A bet of a part of the pot, in round figures.</summary>
    private (HandAction, long) Raise(BotView view, double least)
    {
        if (!view.CanRaise) return (HandAction.Call, 0);
        var turn = view.Turn;
        var part = least + 0.25 * random.NextDouble() + 0.3 * temperament.Boldness * random.NextDouble();
        var chips = turn.CostCall + (long)(part * (turn.PotAmount + turn.CostCall));
        var unit = Math.Max(1, chips < 10 * turn.RaiseSteps ? turn.RaiseSteps / 2 : turn.RaiseSteps);
        chips = Math.Max(turn.MinRaise, chips / unit * unit);
        return (HandAction.Raise, chips > 0.7 * turn.ChipAmount ? turn.ChipAmount : chips);
    }

    private static (HandAction, long) AllIn(BotView view) => (HandAction.Raise, view.Turn.ChipAmount);

    private static (HandAction, long) Pass(BotView view) => (view.Price == 0 ? HandAction.Call : HandAction.Fold, 0);

    private bool Happens(double chance) => random.NextDouble() < chance;

    /// <summary>Follows from what everybody sees, never from the cards or from what he will do.</summary>
    private TimeSpan Delay(BotView view)
    {
        var isEasy = view.Price <= view.Turn.RaiseSteps;
        var isHard = Happens(view.Price > view.Turn.ChipAmount / 4 ? 0.35 : 0.05);
        var (least, more) = isHard ? (3.0, 3.0) : isEasy ? (1.0, 0.7) : (1.0, 2.0);
        return TimeSpan.FromSeconds(least + more * random.NextDouble());
    }
}
