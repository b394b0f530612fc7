using Quillfern.Cards;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Bots;

namespace Quillfern.Server.Tests.Poker.Evenings;

/// <summary>People of simple habits, to see what the bots make of them.</summary>
internal static class Guests
{
    public static (HandAction, long) Caller(BotView view) => (HandAction.Call, 0);

    /// <summary>Looks at most flops, stays with a pair or better and never raises.</summary>
    public static (HandAction, long) Beginner(BotView view)
    {
        var table = CardSet.Of(view.TableCards);
        var hasHand = view.TableCards.Count == 0
            ? view.Turn.CostCall <= 3 * Evening.BIG_BLIND
            : HandEvaluator.Evaluate(table | CardSet.Of(view.Cards)).Category > HandEvaluator.Evaluate(table).Category;
        return hasHand ? Caller(view) : Folder(view);
    }

    public static (HandAction, long) Raiser(BotView view) => view.CanRaise && view.Turn.PotAmount < 20 * Evening.BIG_BLIND
        ? (HandAction.Raise, Math.Min(view.Turn.ChipAmount, Math.Max(view.Turn.MinRaise, view.Turn.CostCall * 2 + view.Turn.PotAmount)))
        : (HandAction.Call, 0);

    public static (HandAction, long) Shover(BotView view) => (HandAction.Raise, view.Turn.ChipAmount);

    public static (HandAction, long) Folder(BotView view) => (view.Price == 0 ? HandAction.Call : HandAction.Fold, 0);
}
