namespace Quillfern.Game.Bailout;

public sealed class BailoutFeature : Feature
{
    public override void Begin() => _ = FreeCurrencyManager.Instance;
}
