/*
 * Opens card packs from Belongings, singly with a click or together by holding the button, and
 * checks the packs left, the cards and the chips. Each test signs in and calls Give, which returns
 * only when the inventory has the packs. The opening popup is then followed through its buttons
 * and labels, and compared with InventoryManager and Wallet.
 */
using System.Globalization;
using System.Numerics;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Packs;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Tests.Boardwalk;

public sealed class PackTests : GameTest
{
    [Fact, AlsoOtherServer]
    public void Packs_for_newcomers_are_listed_with_classic_packs_and_opened_first()
    {
        StartGame();
        SignIn();
        Give(ItemIds.CLASSIC_CARD_PACK, 1);
        Give(ItemIds.GOLDEN_CARD_PACK, 1);
        Give(ItemIds.RIGGED_CARD_PACK, 2);
        PopupManager.Instance.Show(new Belongings(ItemManager.Instance.GetItemData(ItemIds.RIGGED_CARD_PACK)));
        // Two packs for newcomers and one classic pack make three. The golden pack isn't counted.
        Until(() => Shows("You have 3") && Shows("Hold to open 3"), "the packs in the cupboard", 10);
        Click("UseButton");
        Until(() => Reachable("OpenMoreButton") is not null && Shows("2 packs left"), "the first one", 60);
        // One of each is left, so the first pack opened was one of the two for newcomers, not the
        // classic one.
        Assert.Equal((1, 1),
            (InventoryManager.Instance.GetInventoryAmount(ItemIds.RIGGED_CARD_PACK), InventoryManager.Instance.GetInventoryAmount(ItemIds.CLASSIC_CARD_PACK)));
        Assert.True(Shows("Hold to open 2"));
        Hold("OpenMoreButton");
        Until(() => Reachable("CloseButton") is not null && Shows("2 packs opened") && Shows("None left"), "both others", 60);
        Assert.Null(Reachable("OpenMoreButton"));
    }

    [Fact]
    public void Clicking_through_the_cards_of_a_pack_does_not_open_the_next_one()
    {
        StartGame();
        SignIn();
        Give(ItemIds.CLASSIC_CARD_PACK, 3);
        PopupManager.Instance.Show(new Belongings(ItemManager.Instance.GetItemData(ItemIds.CLASSIC_CARD_PACK)));
        Click("UseButton");
        Click("OpenMoreButton");
        Until(() => Shows("2 more"), "the second pack's cards", 20);
        // PressOn stands first, so every poll clicks once more before it looks for the button,
        // until the cards have given way to the overview.
        Until(() => PressOn() && Stage.Root.Find("OpenMoreButton") is not null, "the overview", 20);
        // Five more clicks land where the pointer already is, like those of a player who clicks on
        // too long. One of the three packs must remain.
        for (var i = 0; i < 5; i++) PressOn();
        Assert.Equal(1, InventoryManager.Instance.GetInventoryAmount(ItemIds.CLASSIC_CARD_PACK));
        Click("OpenMoreButton");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.CLASSIC_CARD_PACK) == 0, "the last pack", 10);

        bool PressOn()
        {
            // Clicks where the last Click left the pointer. It returns true only so that it can
            // stand inside the condition above.
            ClickAt(Stage.Screen.ToPixels(Stage.Pointer.Place));
            Wait(0.35f);
            return true;
        }
    }

    [Fact]
    public void Opened_packs_show_each_street_once_with_the_chips_for_its_spare_cards()
    {
        StartGame();
        SignIn();
        // The last house needs seven more cards.
        Server.Switch($$"""{"switch":"board","userId":{{User.UserID}},"prestige":10,"allLevels":5,"levels":{"2":4} }""");
        StartGame();
        UntilLobby();
        Give(ItemIds.DIAMOND_CARD_PACK, 40);
        // Read after the packs arrive and before they are opened, so the difference is what the
        // spare cards paid.
        var before = Wallet.Instance.Chips;
        Open(ItemIds.DIAMOND_CARD_PACK, 40);
        string[] words = [.. Stage.Root.Find<PackOverview>().Single().Find<Label>().Select(static label => label.Shown)];
        int[] amounts = [.. words.Where(static word => word.EndsWith('×')).Select(static word => int.Parse(word[..^1], CultureInfo.InvariantCulture))];
        // Forty packs give 240 cards, six from each, spread over 20 streets with one label per
        // street.
        Assert.Equal((20, 240), (amounts.Length, amounts.Sum()));
        // Seven cards go into the last house, so 233 of the 240 are paid for, each with the same
        // number of chips.
        var each = (Wallet.Instance.Chips - before) / (240 - 7);
        // The street at index 19 is the one with the unfinished house, so seven of its cards earn
        // nothing: with 12 cards it pays for 5.
        Assert.Equal(amounts.Select((amount, street) => each * (street == 19 ? amount - 7 : amount)), words.Where(static word => word.StartsWith('+'))
            .Select(Number));

        for (var i = 0; i < 5; i++)
        {
            // Clicks beside the buttons must leave the popup open, whereas Escape closes it.
            ClickAt(Stage.Screen.ToPixels(new Vector2(0, -500)));
            Wait(0.4f);
        }
        Assert.True(PopupManager.Instance.IsPopupOpen<CardPackOpeningPopup>());
        Key(Engine.Input.Key.Escape);
        Assert.False(PopupManager.Instance.IsPopupOpen<CardPackOpeningPopup>());

        // The chips for the spare cards of both packs reach the counter, although the second pack takes the place of the first.
        Give(ItemIds.DIAMOND_CARD_PACK, 2);
        Click("CARD_PACK_DIAMOND");
        Click("UseButton");
        Until(() => Reachable("OpenMoreButton") is not null, "the first pack's cards", 60);
        Click("OpenMoreButton");
        Until(() => Reachable("CloseButton") is not null && Reachable("OpenMoreButton") is null, "the second pack's cards", 60);
        Click("CloseButton");
        Until(() => Wallet.Instance.ShownChips == Wallet.Instance.Chips, "the chips", 10);
    }

    /// <summary>
    /// Reads amounts as the labels write them: "+1.5k" becomes 1500 and "1,234" becomes 1234. The
    /// number style accepts the leading plus, and decimal keeps the fraction exact.
    /// </summary>
    private static long Number(string amount) => amount.EndsWith('k')
        ? (long)(1_000 * decimal.Parse(amount[..^1], CultureInfo.InvariantCulture))
        : long.Parse(amount, NumberStyles.Number, CultureInfo.InvariantCulture);

    private void Give(int item, int amount)
    {
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{item}},"amount":{{amount}}}""");
        // Compares the whole stock with the amount, not the increase. The later gift of two
        // diamond packs fits because all forty were opened before.
        Until(() => InventoryManager.Instance.GetInventoryAmount(item) == amount, "the packs", 20);
    }

    /// <summary>Opens packs from Belongings, as many at once as possible.</summary>
    private void Open(int pack, int most)
    {
        PopupManager.Instance.Show(new Belongings(ItemManager.Instance.GetItemData(pack)));
        // The label must name exactly this number, so the caller passes what one hold can open,
        // not just an upper limit.
        Until(() => Shows($"Hold to open {most}"), "the packs in the cupboard", 10);
        Hold("UseButton");
        Until(() => PopupManager.Instance.IsPopupOpen<CardPackOpeningPopup>() && Reachable("CloseButton") is not null, "their cards", 20);
    }
}
