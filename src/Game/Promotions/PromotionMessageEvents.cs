using Quillfern.Engine;

namespace Quillfern.Game.Promotions;

public static class PromotionMessageEvents
{
    /// <summary>The first answers of a start are in, or won't come.</summary>
    public static readonly Event OnPromotionsLoaded = new();

    /// <summary>There are others than before, or fewer of one. Those whose time ends tell nobody.</summary>
    public static readonly Event OnPromotionMessageAmountChanged = new();
}
