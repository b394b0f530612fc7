namespace Quillfern.Game.Promotions;

public sealed class PromotionsFeature : Feature
{
    public override void Begin() => _ = PromotionMessageManager.Instance;
}
