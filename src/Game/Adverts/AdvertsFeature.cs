namespace Quillfern.Game.Adverts;

public sealed class AdvertsFeature : Feature
{
    public override void Begin() => _ = AdsController.Instance;
}
