using Quillfern.Engine.Gallery;
using Quillfern.Game.Shop;
using Quillfern.GameBase;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;

namespace Quillfern.Game.Bailout;

/// <summary>Chips from the house for players who have hardly any left, and the cheap table that they can still afford.</summary>
public sealed class BailoutFeature : Feature
{
    public override void Begin()
    {
        var house = FreeCurrencyManager.Instance;
        ShopManager.Instance.House = house;
    }

    public override bool Hides(Tournament table) => SmallTable.Hides(table);
    public override bool KeepsApart(Tournament table) => SmallTable.Is(table);
    public override bool HelpToSeat(UnpaidSeat seat) => SeatHelp.Offer(seat);
    public override IReadOnlyList<Exhibit> Exhibits => BailoutExhibits.All;
}
