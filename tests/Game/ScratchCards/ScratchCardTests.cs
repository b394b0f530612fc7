using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.ScratchCards;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.ScratchCards;
using Quillfern.Server.ScratchCards;

namespace Quillfern.Game.Tests.ScratchCards;

[AlsoOtherServer]
public sealed class ScratchCardTests : GameTest
{
    [Fact]
    public void The_prize_of_a_scratch_card_is_paid_even_if_the_game_is_killed()
    {
        StartGame();
        SignIn();
        Give();
        var before = Wallet.Instance.Chips;
        var coin = ItemManager.Instance.GetItemData(ItemIds.CLASSIC_SCRATCH_COIN)!;
        Server.Switch("""{"switch":"error","path":"item/use-scratch-coin","messageCode":4711,"times":1}""");
        _ = ScratchCardManager.Instance.Use(coin);
        Click("OkButton");
        Assert.Equal(before, Wallet.Instance.Chips);

        _ = ScratchCardManager.Instance.Use(coin);
        Until(() => Wallet.Instance.Chips > before, "the answer", 20);
        Assert.Equal(before, Wallet.Instance.ShownChips);
        var won = Wallet.Instance.Chips;
        StartGame();
        UntilLobby();
        Assert.Equal((won, won), (Wallet.Instance.Chips, Wallet.Instance.ShownChips));

        Give();
        _ = ScratchCardManager.Instance.Use(coin);
        Click("ScratchForMe");
        Click("CloseScratchCard");
        Until(() => Wallet.Instance.ShownChips == Wallet.Instance.Chips && Wallet.Instance.Chips > won, "the prize on the counter", 30);
    }

    [Fact]
    public void A_card_for_the_weekend_is_bought_and_scratched_at_once_and_then_it_is_gone()
    {
        StartGame();
        Server.Switch("""{"switch":"scratch","moonSeconds":7200}""");
        SignIn();
        PutNewsAway();
        PopupManager.Instance.Show<ScratchCardShopPopup>();
        Until(() => Reachable("Scratch_moon") is not null, "five cards", 20);
        Click("LastCards");
        Click("Scratch_ruby");
        Click("LeaveItButton");
        Click("FirstCards");
        Click("Scratch_moon");
        Click("PayButton");
        Click("ScratchForMe");
        Until(() => Reachable("CloseScratchCard") is not null, "the win", 20);
        // A key that is pressed at once may still be meant for the card.
        Wait((float)Haste.LONG);
        // On a card with two prizes, the first press shows the second prize.
        Until(() =>
        {
            if (PopupManager.Instance.Top is ScratchCardPopup) Key(Engine.Input.Key.Enter);
            return Reachable("Scratch_moon") is not null;
        }, "the kiosk", 20);
        PassTime(7200);
        Until(() => Reachable("Scratch_moon") is null && Reachable("Scratch_ruby") is not null, "the four that always hang there", 30);
    }

    [Fact]
    public void A_player_whose_last_coin_was_spent_elsewhere_can_buy_more_after_one_refusal()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        var owned = InventoryManager.Instance.GetInventoryAmount(ItemIds.CLASSIC_SCRATCH_COIN);
        Assert.True(owned > 0);
        PopupManager.Instance.Show<ScratchCardShopPopup>();
        Until(() => Reachable("Scratch_classic") is not null, "the cards", 20);
        // The game must not learn of the spent coins before the press.
        Server.Switch("""{"switch":"answer","path":"item/get-items","times":1,"results":[]}""");
        Server.Ask(game => game.Purse.TryTake((int)User.UserID, Prize.Item(ItemIds.CLASSIC_SCRATCH_COIN, (int)owned)));
        Click("Scratch_classic");
        Click("OkButton");
        Until(() => Reachable("Scratch_classic") is Button { Text: var text } && text.ToString().Contains(" for ", StringComparison.Ordinal), "a price", 20);
    }

    [Fact]
    public void A_second_press_before_the_card_has_arrived_spends_no_second_coin()
    {
        StartGame();
        SignIn();
        Give();
        StartGame();
        UntilLobby();
        var (coin, owned) = (ItemManager.Instance.GetItemData(ItemIds.CLASSIC_SCRATCH_COIN)!, Owned());
        Assert.True(owned > 1);
        Until(() => ShopManager.Instance.IsShopReady, "the merchant", 20);
        Server.Switch("""{"switch":"hold","path":"item/use-scratch-coin","times":1}""");
        _ = ScratchCardManager.Instance.Use(coin);
        Wait(0.5f);
        _ = ScratchCardManager.Instance.Use(coin);
        _ = ScratchCardManager.Instance.Buy(coin, ScratchCardManager.ProductsOf(coin).First());
        Wait(0.5f);
        Assert.False(PopupManager.Instance.IsPopupOpen<BillPopup>());
        Server.Switch("""{"switch":"release","path":"item/use-scratch-coin"}""");
        Click("ScratchForMe");
        Click("CloseScratchCard");
        Assert.Equal(owned - 1, Owned());

        static long Owned() => InventoryManager.Instance.GetInventoryAmount(ItemIds.CLASSIC_SCRATCH_COIN);
    }

    [Fact]
    public void Presses_that_were_meant_for_the_first_card_do_not_open_the_next_one()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Give();
        // In tall windows, the second button takes the place of the first.
        Stage.Resize(1080, 1080);
        var coin = ItemManager.Instance.GetItemData(ItemIds.CLASSIC_SCRATCH_COIN)!;
        _ = ScratchCardManager.Instance.Use(coin);
        Click("ScratchForMe");
        var (place, owned) = (Stage.Screen.ToPixels(Stage.Pointer.Place), InventoryManager.Instance.GetInventoryAmount(coin));
        Until(() => Stage.Root.Find("OpenNext") is not null, "the next card", 10);
        for (var i = 0; i < 4; i++)
        {
            ClickAt(place);
            Wait(0.3f);
        }
        Assert.Equal(owned, InventoryManager.Instance.GetInventoryAmount(coin));
        Until(() => Reachable("OpenNext") is not null, "the end of the pause", 1);
        ClickAt(place);
        Until(() => InventoryManager.Instance.GetInventoryAmount(coin) == owned - 1, "the next card for its coin", 10);
    }

    [Fact]
    public void Pressing_on_after_a_card_spends_no_coin_at_the_kiosk()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Give();
        PopupManager.Instance.Show<ScratchCardShopPopup>();
        Click("Scratch_classic");
        var place = Stage.Screen.ToPixels(Stage.Pointer.Place);
        Click("ScratchForMe");
        Until(() => Reachable("CloseScratchCard") is not null, "the win", 20);
        Wait(1);
        var owned = InventoryManager.Instance.GetInventoryAmount(ItemIds.CLASSIC_SCRATCH_COIN);
        Assert.True(owned > 0);
        // A card with two prizes needs more than one press.
        Until(() => PressOn() && !PopupManager.Instance.IsPopupOpen<ScratchCardPopup>(), "the kiosk", 10);
        PressOn();
        Assert.Equal(owned, InventoryManager.Instance.GetInventoryAmount(ItemIds.CLASSIC_SCRATCH_COIN));

        bool PressOn()
        {
            ClickAt(place);
            Wait(0.55f);
            return true;
        }
    }

    [Fact]
    public void The_stamp_card_at_the_kiosk_leads_to_the_shop_which_takes_its_place()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        PopupManager.Instance.Show<ScratchCardShopPopup>();
        Click("StampCardButton");
        Click("VisitShopButton");
        Until(() => PopupManager.Instance.Top is ShopPopup, "the shop", 20);
        Assert.False(PopupManager.Instance.IsPopupOpen<ScratchCardShopPopup>());
    }

    [Fact]
    public void A_player_who_leaves_the_kiosk_while_they_pay_keeps_all_coins_and_is_told()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        PopupManager.Instance.Show<ScratchCardShopPopup>();
        Server.Switch("""{"switch":"hold","path":"PaymentLog/log-payment"}""");
        Click("Scratch_gold");
        Click("PayButton");
        PopupManager.Instance.Hide<ScratchCardShopPopup>();
        Server.Switch("""{"switch":"release","path":"PaymentLog/log-payment"}""");
        Until(() => Shows("Received"), "the coins", 30);
        Wait(1);
        Assert.Equal((3, false), (InventoryManager.Instance.GetInventoryAmount(ItemIds.GOLD_SCRATCH_COIN), PopupManager.Instance.IsPopupOpen<ScratchCardPopup>()));
    }

    [Fact]
    public void Scratch_coins_are_hidden_while_scratch_cards_are_not_available()
    {
        Server.Switch("""{"switch":"answer","path":"config/get-config","set":{"/dataPairList/SCRATCH_CARDS_AVAILABLE":"false"} }""");
        StartGame();
        SignIn();
        Assert.True(InventoryManager.Instance.GetInventoryAmount(ItemIds.CLASSIC_SCRATCH_COIN) > 0);
        Assert.Equal(0, InventoryManager.Instance.GetCurrentInventoryItemsToShow());
        Assert.DoesNotContain(InventoryManager.Instance.DisplayItemList, static group => group.Items[0].Type == ItemTypes.SCRATCH_COIN);
    }

    [Fact]
    public void Chips_and_an_item_fly_one_after_the_other_or_together_if_the_player_leaves()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        var (chips, packs) = (Wallet.Instance.ShownChips, Packs());
        ScratchPack();
        Until(() => Wallet.Instance.ShownChips > chips, "the chips", 20);
        Assert.Equal(packs, Packs());
        Until(() => Packs() == packs + 1, "the pack", 20);
        Click("CloseScratchCard");

        ScratchPack();
        Click("CloseScratchCard");
        Until(() => Packs() == packs + 2 && Wallet.Instance.ShownChips == Wallet.Instance.Chips, "both prizes", 20);

        static long Packs() => InventoryManager.Instance.GetShownAmount(ItemIds.CLASSIC_CARD_PACK);
    }

    /// <summary>Uncovers a card that wins chips and a pack of cards.</summary>
    private void ScratchPack()
    {
        var (plan, seed) = (ScratchPlan.All[ItemIds.CLASSIC_SCRATCH_COIN], 0);
        while (!plan.Draw(new Random(seed), times: 1).LuckyNumbers.Any(static lucky => lucky.Reward?.Type == Prize.ITEM)) seed++;
        Give();
        Server.Switch($$"""{"switch":"scratch","userId":{{User.UserID}},"seed":{{seed}}}""");
        _ = ScratchCardManager.Instance.Use(ItemManager.Instance.GetItemData(ItemIds.CLASSIC_SCRATCH_COIN)!);
        Click("ScratchForMe");
    }

    [Fact]
    public void The_top_prize_of_a_card_can_be_described_in_words()
    {
        StartGame();
        SignIn();
        var jackpot = new ScratchCardValue { Type = ScratchCardValue.CUSTOM, Value = "VAULT_REWARD" };
        PopupManager.Instance.Show(new ScratchCardOpening(new() { ImageUrl = "art/scratch/coin_classic" }, new() { Jackpot = jackpot }, []));
        Until(() => ShowsKey("VAULT_REWARD"), "the words", 10);
    }

    [Fact]
    public void Ten_base_prizes_are_a_big_win_even_before_the_card_is_uncovered()
    {
        var desk = ShowExhibit("ScratchCardPopup");
        Wait(1);
        var foil = desk.Find<Foil>().Single();
        // The first lucky sign and the two fields with the same sign.
        foreach (var sign in (ReadOnlySpan<Vector2>)[new(-316, 232), new(108, 232), new(318, 1)])
        {
            Post(InputKind.Down, sign + new Vector2(-60, 60));
            foreach (var (x, y) in (ReadOnlySpan<(int, int)>)[(60, 60), (60, 0), (-60, 0), (-60, -60), (60, -60)])
                Post(InputKind.Move, sign + new Vector2(x, y));
            Post(InputKind.Up, sign + new Vector2(60, -60));
        }
        Assert.True(Shows("Big win"));
        Assert.True(foil.FreeIn(new Box(-100, -300, 200, 200)) < 0.1f);

        void Post(InputKind kind, Vector2 place)
        {
            Stage.Pointer.Post(new InputEvent(kind, Stage.Screen.ToPixels(foil.ToWorld(place))) { Button = 1 });
            Stage.Step();
        }
    }

    [Fact]
    public void Another_servers_card_has_room_for_more_signs_and_only_those_that_win_stand_out()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        // There are ten pictures, so 0, 10 and 20 could look alike. The first lucky sign wins nothing, although a field has it.
        var card = new ScratchedCard
        {
            LuckyNumbers = [new() { Id = 0 }, new() { Id = 10, WinWeightValue = 1, Reward = Prize.Chips(100) }, new() { Id = 4 }, new() { Id = 5 }],
            Numbers =
            [
                new() { Id = 0, Field = Prize.Chips(9_000), WinWeightValue = 1 }, new() { Id = 10, Field = Prize.Chips(100), WinWeightValue = 1 },
                .. Enumerable.Range(20, 10).Select(static id => new ScratchNumber { Id = id, Field = Prize.Chips(500) }),
            ],
        };
        PopupManager.Instance.Show(new ScratchCardOpening(new() { ImageUrl = "art/scratch/coin_classic" }, new() { ScratchedCards = [card] }, []));
        Click("ScratchForMe");
        Until(() => Reachable("CloseScratchCard") is not null, "the uncovered card", 20);
        Wait(1);
        Node[] signs = [.. Stage.Root.Find<Node>().Where(static node => node.GetType().Name == "ScratchSign")];
        Assert.Equal(16, signs.Length);
        var lit = signs.Where(static sign => sign.Find<Frame>().Any(static frame => frame.IsActiveInTree)).ToArray();
        Assert.Equal([signs[1], signs[5]], lit);
        Assert.Equal(lit, signs.Where(sign => PictureOf(sign) == PictureOf(lit[0])));
        foreach (var (i, sign) in signs.Index()) Assert.DoesNotContain(signs.Skip(i + 1), other => Overlap(sign, other));

        static string? PictureOf(Node sign) =>
            sign.Find<Image>().Select(static image => image.Picture?.Name).First(static name => name?.StartsWith("signs/", StringComparison.Ordinal) == true);

        static bool Overlap(Node one, Node other)
        {
            var (apart, size) = (Vector2.Abs(one.Position - other.Position), new Vector2(192, 212) * (one.Scale + other.Scale) / 2);
            return apart.X < size.X && apart.Y < size.Y;
        }
    }

    [Fact]
    public void Fast_scratching_leaves_no_gaps()
    {
        var foil = new Foil();
        foil.Scratch(new Vector2(-380, 0), new Vector2(380, 0));
        for (var x = -380; x <= 340; x += 20) Assert.InRange(foil.FreeIn(new Box(x, -20, 40, 40)), 0.95f, 1);
        Assert.Equal(0, foil.FreeIn(new Box(-400, 120, 800, 180)));
    }

    private void Give() => Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.CLASSIC_SCRATCH_COIN}},"amount":1}""");
}
