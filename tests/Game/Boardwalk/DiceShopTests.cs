using Quillfern.Game.Items;
using Quillfern.Game.Tests.Support;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Tests.Boardwalk;

public sealed class DiceShopTests : GameTest
{
    [Fact]
    public void Who_has_no_dice_buys_some_and_can_throw_them_at_once()
    {
        StartGame();
        SignIn();
        Click("BoardButton");
        Click("Deluxe_jade");
        Click("Buy2201");
        Click("PayButton");
        Until(() => Reachable("DeluxeRollButton") is not null, "the night with three dice", 40);
        Assert.Equal(3, InventoryManager.Instance.GetInventoryAmount(ItemIds.JADE_DICE));
    }
}
