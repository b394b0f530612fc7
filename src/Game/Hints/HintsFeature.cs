using Quillfern.Engine.Gallery;

namespace Quillfern.Game.Hints;

public sealed class HintsFeature : Feature
{
    public override void Begin() => _ = TipManager.Instance;
    public override IReadOnlyList<Exhibit> Exhibits => HintsExhibits.All;
}
