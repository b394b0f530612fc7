using Quillfern.Engine.Gallery;

namespace Quillfern.Game.Cups;

/// <summary>Tables where one plays for a cup until only one player is left.</summary>
public sealed class CupsFeature : Feature
{
    public override void Begin() => _ = CupTables.Instance;

    public override IReadOnlyList<Exhibit> Exhibits => CupsExhibits.All;
}
