using Quillfern.Engine;

namespace Quillfern.Game.Promotions;

public static class PromotionMessageEvents
{
    /// <summary>The first answers of a start are in, or won't come.</summary>
    public static readonly Event OnPromotionsLoaded = new();

    /// <summary>There are other promotions than before, or one can be had less often. One whose time ends tells nobody.</summary>
    public static readonly Event OnPromotionMessageAmountChanged = new();
}
