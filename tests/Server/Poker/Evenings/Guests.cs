using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Bots;

namespace Quillfern.Server.Tests.Poker.Evenings;

/// <summary>People of simple habits, to see what the bots make of them.</summary>
internal static class Guests
{
    public static (HandAction, long) Caller(BotView view) => (HandAction.Call, 0);

    public static (HandAction, long) Raiser(BotView view) => view.CanRaise && view.Turn.PotAmount < 20 * Evening.BIG_BLIND
        ? (HandAction.Raise, Math.Min(view.Turn.ChipAmount, Math.Max(view.Turn.MinRaise, view.Turn.CostCall * 2 + view.Turn.PotAmount)))
        : (HandAction.Call, 0);

    public static (HandAction, long) Shover(BotView view) => (HandAction.Raise, view.Turn.ChipAmount);

    public static (HandAction, long) Folder(BotView view) => (view.Price == 0 ? HandAction.Call : HandAction.Fold, 0);
}
