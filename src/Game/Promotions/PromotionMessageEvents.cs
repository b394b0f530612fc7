using Quillfern.Engine;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.Promotions;

public static class PromotionMessageEvents
{
    /// <summary>Raised once after each start, when the promotions have been loaded or couldn't be loaded.</summary>
    public static readonly Event OnPromotionsLoaded = new();

    /// <summary>
    /// Raised when the list of promotions may have changed, or how often one of them can still be bought. Not raised when the time of a
    /// known promotion begins or ends.
    /// </summary>
    public static readonly Event OnPromotionMessageAmountChanged = new();

    /// <summary>Raised when a promotion that consists of a message has opened.</summary>
    public static readonly Event<PromotionMessageData> OnMessageShown = new();
}
