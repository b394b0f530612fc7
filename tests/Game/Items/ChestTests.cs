using Quillfern.Game.Core.Player;
using Quillfern.Game.Items;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Tests.Items;

public sealed class ChestTests : GameTest
{
    private const int CHEST = ItemIds.DIAMOND_CHEST;

    private static bool IsShown => PopupManager.Instance.IsPopupOpen<ChestRewardPopup>();

    [Fact]
    public void A_chest_is_booked_when_it_opens_and_counted_when_it_has_been_seen()
    {
        Begin(chests: 3);
        var before = Wallet.Instance.ShownChips;
        Open();
        Until(() => IsShown, "the chest", 5);
        Assert.Equal(before, Wallet.Instance.ShownChips);
        AssertAgreed(chests: 2);

        // Killed while the rewards are on show.
        StartGame();
        UntilLobby();
        AssertAgreed(chests: 2);
        Assert.Equal(Wallet.Instance.Chips, Wallet.Instance.ShownChips);

        Open();
        Until(() => IsShown, "the chest", 5);
        Until(() => Reachable("CloseButton") is not null, "the end of the show", 30);
        Click("CloseButton");
        Until(() => Wallet.Instance.ShownChips == Wallet.Instance.Chips, "the counter", 10);
        AssertAgreed(chests: 1);
    }

    [Fact]
    public void A_refused_or_held_back_opening_costs_nothing_and_keeps_no_other_from_opening()
    {
        Begin(chests: 3);
        Server.Switch("""{"switch":"error","path":"item/open-chest","messageCode":402,"times":1}""");
        Open();
        Until(() => PopupManager.Instance.IsAPopupOpen, "the refusal", 5);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        AssertAgreed(chests: 3);

        Server.Switch("""{"switch":"hold","path":"item/open-chest","times":1}""");
        Open();
        Open();
        Wait(1);
        Open();
        Server.Switch("""{"switch":"release","path":"item/open-chest"}""");
        Until(() => IsShown, "the chest", 5);
        Wait(1);
        AssertAgreed(chests: 2);
    }

    private void Begin(int chests)
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{CHEST}},"amount":{{chests}}}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(CHEST) == chests, "the chests", 5);
    }

    private static void Open() => _ = InventoryManager.Instance.OpenChest(ItemManager.Instance.GetItemData(CHEST)!);

    /// <summary>The server's books say the same as the client's.</summary>
    private void AssertAgreed(int chests)
    {
        var player = (int)User.UserID;
        var balance = Server.Ask(game => game.Purse.Of(player));
        Assert.Equal((balance.Chips, balance.BoardMoney), (Wallet.Instance.Chips, User.HalvestraMoney));
        Assert.Equal(chests, Server.Ask(game => game.Features.Get<Quillfern.Server.Items.ItemsFeature>()!.AmountOf(player, CHEST)));
        Assert.Equal(chests, InventoryManager.Instance.GetInventoryAmount(CHEST));
    }
}
