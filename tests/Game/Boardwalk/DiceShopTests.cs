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
        // Newcomers don't know of deluxe dice yet, and have their first jade ones for nothing.
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"type":"xp","value":100000}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("BoardButton");
        Click("Deluxe_amber");
        Click("Buy2211");
        Click("PayButton");
        Until(() => Reachable("DeluxeRollButton") is not null, "the night with three dice", 40);
        Assert.Equal(3, InventoryManager.Instance.GetInventoryAmount(ItemIds.AMBER_DICE));
    }
}
