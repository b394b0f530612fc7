using Quillfern.Engine.Gallery;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Lobby.Tables;

namespace Quillfern.Game.Bailout;

public sealed class BailoutFeature : Feature
{
    public override void Begin() => _ = FreeCurrencyManager.Instance;
    public override bool Hides(Tournament table) => SmallTable.Hides(table);
    public override bool KeepsApart(Tournament table) => SmallTable.Is(table);
    public override bool HelpToSeat(UnpaidSeat seat) => SeatHelp.Offer(seat);
    public override IReadOnlyList<Exhibit> Exhibits => BailoutExhibits.All;
}
