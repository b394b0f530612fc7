using Quillfern.Engine.Gallery;
using Quillfern.Game.Items;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Cups;

/// <summary>Tables where one plays for a cup until only one player is left.</summary>
public sealed class CupsFeature : Feature
{
    public override void Begin()
    {
        _ = CupTables.Instance;
        ItemAction.Uses[ItemTags.TICKET] = CupTickets.Action;
    }

    public override IReadOnlyList<Exhibit> Exhibits => CupsExhibits.All;
}
