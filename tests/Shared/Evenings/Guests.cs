using Quillfern.Cards;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Bots;

namespace Quillfern.Shared.Evenings;

/// <summary>Players with simple habits, to see how the bots do against them.</summary>
public static class Guests
{
    public static (HandAction, long) Caller(BotView view) => (HandAction.Call, 0);

    /// <summary>
    /// Plays like a beginner, who looks at most cheap flops, bets hands they like, and gives up a mere pair when it gets expensive.
    /// </summary>
    public static (HandAction, long) Beginner(BotView view) => view.TableCards.Count == 0
        ? view.Turn.CostCall <= 3 * view.Turn.RaiseSteps && IsPlayable(view, least: 5) ? Caller(view) : Folder(view)
        : AfterFlop(view, dear: 0.6);

    /// <summary>
    /// Plays like somebody who has read a page of advice. They play good cards, raise the best ones, and pay little for draws.
    /// </summary>
    public static (HandAction, long) Reader(BotView view)
    {
        if (view.TableCards.Count > 0) return AfterFlop(view, dear: 0.45);
        var isBest = view.Cards[0].Value == view.Cards[1].Value && view.Cards[0].Value >= 8 || view.Cards.All(card => card.Value >= 10);
        if (isBest) return view.Turn.CostCall <= 10 * view.Turn.RaiseSteps ? Bet(view, 0.7) : Caller(view);
        return view.Turn.CostCall <= 4 * view.Turn.RaiseSteps && IsPlayable(view, least: 8) ? Caller(view) : Folder(view);
    }

    /// <summary>Plays cups like a decent amateur: few raises with a large stack, all in or fold with a small one.</summary>
    public static (HandAction, long) Amateur(BotView view)
    {
        if (view.TableCards.Count > 0) return view.Turn.ChipAmount < 1.2 * view.Turn.PotAmount && Strong(view) ? Shover(view) : AfterFlop(view, 0.5);
        var points = Chen(view); var big = view.Turn.RaiseSteps; var deep = view.Turn.ChipAmount / (double)big;
        var raised = view.Turn.CostCall > big;
        if (deep <= 12)
        {
            var need = raised ? 8 : deep < 6 ? 4 : 6;
            return points >= need ? Shover(view) : Folder(view);
        }
        if (raised) return points >= 11 ? Bet(view, 1) : points >= 8 && view.Turn.CostCall < view.Turn.ChipAmount / 8 ? Caller(view) : Folder(view);
        return points >= 7 ? Bet(view, 0.8) : Folder(view);
    }
    /// <summary>Plays like an <see cref="Amateur"/>, but more hands the fewer players are left in the cup.</summary>
    public static (HandAction, long) Adept(BotView view)
    {
        if (view.TableCards.Count > 0) return view.Turn.ChipAmount < 1.2 * view.Turn.PotAmount && Strong(view) ? Shover(view) : AfterFlop(view, 0.5);
        var players = 1 + view.Rivals.Count; var stacksIn = 1 + view.Rivals.Count(r => r.Chips + r.PutIn > 0) + view.Folded.Count(c => c > 0);
        var points = Chen(view); var big = view.Turn.RaiseSteps; var deep = view.Depth;
        var raised = view.Turn.CostCall > big;
        var loose = stacksIn == 2 ? 4 : stacksIn == 3 ? 2 : 0;
        if (deep <= 12)
        {
            var need = (raised ? 8 : deep < 6 ? 5 : 7) - loose - (players == 2 && !raised && stacksIn > 2 ? 2 : 0);
            return points >= need ? Shover(view) : Folder(view);
        }
        if (raised) return points >= 11 - loose
            ? Bet(view, 1) : points >= 8 - loose && view.Turn.CostCall < view.Turn.ChipAmount / 8 ? Caller(view) : Folder(view);
        return points >= 7 - loose ? Bet(view, 0.8) : Folder(view);
    }

    private static bool Strong(BotView view)
    {
        var table = CardSet.Of(view.TableCards);
        var rank = HandEvaluator.Evaluate(table | CardSet.Of(view.Cards)).Category;
        return rank >= HandCategory.TwoPairs && rank > HandEvaluator.Evaluate(table).Category
            || rank > HandEvaluator.Evaluate(table).Category && view.Cards.Any(card => card.Value >= view.TableCards.Max(other => other.Value));
    }
    private static double Chen(BotView view)
    {
        int a = Math.Max(view.Cards[0].Value, view.Cards[1].Value), b = Math.Min(view.Cards[0].Value, view.Cards[1].Value);
        double P(int v) => v switch { 12 => 10, 11 => 8, 10 => 7, 9 => 6, _ => (v + 2) / 2.0 };
        if (a == b) return Math.Max(5, 2 * P(a));
        var s = P(a); if (view.Cards[0].Suit == view.Cards[1].Suit) s += 2;
        var gap = a - b - 1; s -= gap switch { 0 => 0, 1 => 1, 2 => 2, 3 => 4, _ => 5 };
        if (gap <= 1 && a < 10) s += 1;
        return Math.Ceiling(s);
    }

    public static (HandAction, long) Raiser(BotView view) => view.CanRaise && view.Turn.PotAmount < 20 * view.Turn.RaiseSteps
        ? (HandAction.Raise, Math.Min(view.Turn.ChipAmount, Math.Max(view.Turn.MinRaise, view.Turn.CostCall * 2 + view.Turn.PotAmount)))
        : (HandAction.Call, 0);

    public static (HandAction, long) Shover(BotView view) => (HandAction.Raise, view.Turn.ChipAmount);

    public static (HandAction, long) Folder(BotView view) => (view.Price == 0 ? HandAction.Call : HandAction.Fold, 0);

    private static bool IsPlayable(BotView view, int least) =>
        view.Cards[0].Value == view.Cards[1].Value || view.Cards.All(card => card.Value >= least) || view.Cards.Any(card => card.Value == 12);

    /// <param name="dear">The price, as a share of the pot, from which the player no longer calls with one pair.</param>
    private static (HandAction, long) AfterFlop(BotView view, double dear)
    {
        var table = CardSet.Of(view.TableCards);
        var (rank, shared) = (HandEvaluator.Evaluate(table | CardSet.Of(view.Cards)).Category, HandEvaluator.Evaluate(table).Category);
        var price = (double)view.Price / view.Turn.PotAmount;
        if (rank <= shared) return IsDraw(view) && price < 0.35 ? Caller(view) : Folder(view);
        if (rank >= HandCategory.TwoPairs) return price < 0.5 ? Bet(view, 0.6) : Caller(view);
        var isTop = view.Cards.Any(card => card.Value >= view.TableCards.Max(other => other.Value));
        if (view.Price == 0) return isTop ? Bet(view, 0.5) : Caller(view);
        return price < (isTop ? dear : dear / 2) ? Caller(view) : Folder(view);
    }

    private static bool IsDraw(BotView view) =>
        view.TableCards.Count < 5 && view.TableCards.Concat(view.Cards).GroupBy(card => card.Suit).Any(suit => suit.Count() == 4);

    private static (HandAction, long) Bet(BotView view, double part) => view.CanRaise
        ? (HandAction.Raise,
            Math.Min(view.Turn.ChipAmount, Math.Max(view.Turn.MinRaise, view.Turn.CostCall + (long)(part * (view.Turn.PotAmount + view.Turn.CostCall)))))
        : (HandAction.Call, 0);
}
