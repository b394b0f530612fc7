using Quillfern.Cards;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Poker.Bots;

/// <param name="Delay">How long the bot pretends to think.</param>
public readonly record struct BotMove(HandAction Action, long Value, TimeSpan Delay);

/// <summary>
/// Chooses a villager's moves by the chance to win and the price of a call. Random sources with the same seed lead to the same moves.
/// </summary>
public sealed class Bot(Temperament temperament, Random random)
{
    /// <summary>
    /// The largest stack, in big blinds, with which a bot only goes all in or folds if nobody has raised before the flop.
    /// </summary>
    private const double SHORT = 10;

    /// <summary>
    /// The share of the players yet to act who are expected to stay in. The second value applies if staying in costs their whole stack.
    /// </summary>
    private const double SOME_JOIN = 0.35, FEW_JOIN = 0.1;

    /// <summary>
    /// The share of all hands with which a careless bot calls. The second value applies if the call costs more than a third of its stack.
    /// </summary>
    private const double LIKED = 0.6, LOVED = 0.25;

    // Whether the bot raised at its last turn. If so, it bluffs more often, since the other players expect it to have good cards.
    private bool m_HasRaised;

    public BotMove Decide(BotView view)
    {
        // The delay is drawn before the bot looks at its cards, so that it reveals nothing about them.
        var delay = Delay(view);
        var (action, value) = IsCareless(view) ? (GoByLiking(view), 0) : view.TableCards.Count == 0 ? BeforeFlop(view) : AfterFlop(view);
        if (action == HandAction.Fold && view.IsCheap && !view.PlaysTheBoard) (action, value) = view.Rules.IsAllInOrFold ? AllIn(view) : (HandAction.Call, 0);
        m_HasRaised = action == HandAction.Raise;
        return new(action, value, delay);
    }

    private bool IsCareless(BotView view) => view.Ease > 0 && Happens(view.Ease / 2);

    /// <summary>Calls with any cards that look good, whatever the odds.</summary>
    private HandAction GoByLiking(BotView view)
    {
        var part = 3 * view.Price > view.Turn.ChipAmount ? LOVED : LIKED;
        return view.Price == 0 || Chances.PlaceOf(view, random) < part ? HandAction.Call : HandAction.Fold;
    }

    private (HandAction, long) BeforeFlop(BotView view)
    {
        var isOpen = view.Turn.CostCall + view.Turn.BetAmount <= view.Turn.RaiseSteps;
        if (isOpen && view.CanRaise && (view.Rules.IsAllInOrFold || view.Depth <= SHORT)) return Push(view);
        // If less than the pot could still be bet after a call, the bot would never fold later. So it goes all in now, or doesn't call. At an
        // all-in-or-fold table, it has no other choice.
        if (view.Rules.IsAllInOrFold || view.Behind < view.Winnable + view.Price)
            return Chances.BeforeFlop(view, temperament.Doubt, FEW_JOIN) > view.Need(view.Behind) ? AllIn(view) : CheckOrFold(view);

        var chance = Chances.BeforeFlop(view, temperament.Doubt, SOME_JOIN);
        // The strength of the hand: 1 is average, however many rivals there are.
        var worth = chance / (1 - chance) * view.Rivals.Sum(static rival => rival.HasActed ? 1 : SOME_JOIN);
        // A cheap call needs a smaller chance to win, since later rounds can bring more than the current pot.
        var weight = Math.Min(1, 0.45 + 4.0 * view.Price / view.Turn.ChipAmount);
        var entry = temperament.Entry * (0.75 + 0.05 * view.Rivals.Count);
        var isWorthIt = worth > entry * (0.7 + view.Need()) && chance > weight * view.Need();
        if (isWorthIt && worth > 1.8 - 0.6 * temperament.Boldness && Happens(0.4 + 0.5 * temperament.Boldness)) return Raise(view, least: 0.05);
        if (isWorthIt) return Happens(temperament.Mischief / 3) ? Raise(view, least: 0.05) : (HandAction.Call, 0);
        return CheckOrFold(view);
    }

    private (HandAction, long) Push(BotView view)
    {
        var answers = view.Rivals.Count(static rival => rival.Chips > 0);
        var share = PushBook.Instance.Share(view.Depth, answers) * (0.8 + 0.4 * temperament.Boldness) * (1 - view.Ease / 2);
        return StartingHands.Of(view.Rules.LowestCard).PlaceOf(CardSet.Of(view.Cards)) < share ? AllIn(view) : CheckOrFold(view);
    }

    private (HandAction, long) AfterFlop(BotView view)
    {
        var chance = Chances.AfterFlop(view, temperament.Doubt, random);
        var worth = chance / (1 - chance) * view.Rivals.Count;
        var lead = worth / (view.Price == 0 ? 1.7 - 0.4 * temperament.Boldness : 4.5 - temperament.Boldness);
        // After another player's bet, a raise may cost many more chips. So it takes very good cards, and even better ones if the bot's own
        // bet was raised.
        if (view.Price > 0) lead /= 1 + (view.Turn.BetAmount > 0 ? 15.0 : 5.0) * view.Behind / (view.Winnable + view.Price);
        // The bot doesn't raise with every strong hand, but with nearly every very strong one.
        if (lead > 1 && Happens(0.35 + 0.5 * temperament.Boldness + (lead > 2 ? 0.3 : 0))) return Raise(view, least: 0.2);
        if (view.Price == 0) return Bluffs(view) ? Raise(view, least: 0.2) : (HandAction.Call, 0);
        if (chance > view.Need() + Reserve(view)) return (HandAction.Call, 0);
        return Bluffs(view) && Happens(0.25) ? Raise(view, least: 0.2) : CheckOrFold(view);
    }

    /// <summary>
    /// A call pays off from a certain chance to win on. Returns how much higher the bot wants its chance to be, since more bets may follow.
    /// Negative for deep stacks: with them, bots also call to see what the others have.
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

    /// <summary>Raises by a part of the pot, in round figures. Calls if no raise is allowed.</summary>
    /// <param name="least">The smallest part of the pot to raise by.</param>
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

    private static (HandAction, long) CheckOrFold(BotView view) => (view.Price == 0 ? HandAction.Call : HandAction.Fold, 0);

    private bool Happens(double chance) => random.NextDouble() < chance;

    /// <summary>
    /// Returns how long the bot pretends to think. The delay depends only on what everybody sees, never on the bot's cards or decision.
    /// </summary>
    private TimeSpan Delay(BotView view)
    {
        var isEasy = view.Price <= view.Turn.RaiseSteps;
        var isHard = Happens(view.Price > view.Turn.ChipAmount / 4 ? 0.35 : 0.05);
        var (least, more) = isHard ? (3.0, 3.0) : isEasy ? (1.0, 0.7) : (1.0, 2.0);
        return TimeSpan.FromSeconds(least + more * random.NextDouble());
    }
}
