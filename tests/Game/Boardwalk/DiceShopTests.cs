using System.Numerics;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Tests.Boardwalk;

public sealed class DiceShopTests : GameTest
{
    [Fact]
    public void A_player_without_deluxe_dice_can_look_at_the_night_board_and_buy_some_there()
    {
        OpenBoard();
        Click("Deluxe_amber");
        Click("BoardRight");
        var street = Stage.Root.Find<BoardView>().Single();
        Until(() => street.Centre == 1, "the next street", 5);
        ClickAt(Stage.Screen.ToPixels(street.ToWorld(street.Seen(1, 0.6f, -0.7f))));
        Wait(0.5f);
        Assert.Equal(-1, street.Lifted);
        Click("BackToToken");
        Until(() => street is { Centre: 0, Hop: 0 }, "the piece, which falls although the player has moved the street", 5);
        Click("DeluxeRollButton");
        // The stall stays open for further purchases. After it, the night is ready for the dice that were bought last.
        Click("Buy2211");
        Click("PayButton");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.AMBER_DICE) == 3, "three dice", 40);
        Click("Drawer_ruby");
        Click("Buy2221");
        Click("PayButton");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.RUBY_DICE) == 3, "three more", 40);
        Click("CloseButton");
        Until(() => Shows("Ruby jackpot"), "the night with the new dice", 20);
        // The merchant can also lead to the night board of another kind of dice.
        BoardwalkPopup.Open(ItemIds.AMBER_DICE);
        Until(() => Shows("Amber jackpot") && !Shows("Ruby jackpot"), "their night", 10);
        Key(Engine.Input.Key.Escape);
        Until(() => Reachable("RollButton") is not null && street.Factors is null, "the evening", 10);
    }

    [Fact]
    public void By_night_the_merchant_sells_the_dice_that_the_player_is_rolling()
    {
        OpenBoard();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.AMBER_DICE}},"amount":1}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.AMBER_DICE) == 1, "the die", 10);
        Click("Deluxe_amber");
        Click("NightDealsButton");
        Until(() => Reachable("Buy2211") is not null, "packs of these dice", 10);
        PopupManager.Instance.Hide<DiceShopPopup>();
        Click("DeluxeRollButton");
        Until(() => Reachable("NightDealsButton") is null, "the roll", 10);
    }

    [Fact]
    public void Dice_are_sold_even_if_other_things_are_in_their_pack()
    {
        var pack = new PackageData
        {
            PackageId = 2211,
            Sku = "paidroll2211",
            DollarPrice = "2.99",
            Items = [new() { ItemId = ItemIds.CLASSIC_CARD_PACK }, new() { ItemId = ItemIds.AMBER_DICE, Amount = 3 }],
        };
        Server.Switch($$"""{"switch":"answer","path":"config/get-game-data","set":{"/packageList":[{{pack.ToJson().ToJsonString()}}]} }""");
        OpenBoard();
        Click("Deluxe_amber");
        Click("DeluxeRollButton");
        Until(() => Reachable("Buy2211") is not null && Shows("3 dice"), "the pack", 10);
    }

    [Fact]
    public void The_board_also_awaits_the_pictures_of_its_buttons_and_mills()
    {
        OpenBoard();
        Assert.Superset(new HashSet<string> { "dice/amber", "board/card_pack", "board/windmill_sails", "board/watermill_wheel" }, Host.Prepared);
    }

    [Fact]
    public void New_dice_are_heard_only_when_they_reach_their_button()
    {
        OpenBoard();
        Click("Deluxe_jade");
        Until(() =>
        {
            // The dice of the gift come one by one.
            var hasLanded = InventoryManager.Instance.GetShownAmount(ItemIds.JADE_DICE) > 0;
            Assert.True(hasLanded || !SoundManager.Instance.IsPlaying(SoundNames.CHIPS_INCREASE));
            return hasLanded;
        }, "the first die of the gift", 30);
        Until(static () => SoundManager.Instance.IsPlaying(SoundNames.CHIPS_INCREASE), "the sound", 1);
    }

    [Fact]
    public void Dice_of_limited_time_are_announced_once()
    {
        Server.Switch("""{"switch":"event","kind":"fireflies","startsIn":0,"seconds":6000}""");
        OpenBoard();
        Click("Deluxe_jade");
        Until(() => InventoryManager.Instance.GetShownAmount(ItemIds.JADE_DICE) == 3, "the gift", 30);
        // Beginners are told first how to roll such dice.
        BoardwalkManager.Instance.BoardwalkData!.PaidRollPlaces[1] = 0;
        PopupManager.Instance.HideAllPopups(closeAll: true);
        // There are no hints on a board that opens for a roll by night.
        BoardwalkPopup.Open(ItemIds.JADE_DICE);
        Until(() => Reachable("DeluxeRollButton") is not null, "the night", 10);
        foreach (var isTold in (bool[])[true, false])
        {
            PopupManager.Instance.HideAllPopups(closeAll: true);
            Click("BoardButton");
            Until(() => Reachable("Deluxe_moonstone") is not null, "the dice", 10);
            Wait(2);
            Assert.Equal(isTold, Shows("Moonstone dice!"));
        }
    }

    [Fact]
    public void The_board_opens_as_usual_after_it_was_closed_on_the_way_to_deluxe_dice()
    {
        StartGame();
        SignIn();
        PopupManager.Instance.Show(new Belongings());
        Wait(1);
        // While the inventory fades out, the board hasn't appeared yet.
        BoardwalkPopup.Open(ItemIds.RUBY_DICE);
        PopupManager.Instance.Hide<BoardwalkPopup>();
        Click("BoardButton");
        Wait(2);
        Assert.Null(Stage.Root.Find<BoardView>().Single().Factors);
    }

    [Fact]
    public void A_players_deluxe_dice_are_hidden_while_the_server_offers_none()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.JADE_DICE}},"amount":5}""");
        // While the player waits for the next free roll, the lobby names their deluxe dice.
        _ = BoardwalkManager.Instance.DoDiceRoll();
        Until(() => BoardwalkManager.Instance.TimeUntilClaim > 0, "the roll", 5);
        StartGame();
        UntilLobby();
        Until(() => Shows("5 dice"), "the dice in the lobby", 5);
        Server.Switch("""{"switch":"answer","path":"config/get-config","set":{"/dataPairList/BOARDWALK_PAID_ROLL_AVAILABLE":"false"} }""");
        StartGame();
        UntilLobby();
        Assert.Equal(5, InventoryManager.Instance.GetInventoryAmount(ItemIds.JADE_DICE));
        Assert.False(Shows("5 dice"));
        Assert.DoesNotContain(InventoryManager.Instance.DisplayItemList, static group => group.Items[0].Type == ItemTypes.PAID_ROLL);
        Click("BoardButton");
        Until(() => Reachable("PacksButton") is not null, "the board", 10);
        Assert.Null(Reachable("Deluxe_jade"));
    }

    [Fact]
    public void A_player_with_deluxe_dice_can_buy_more_from_the_list_of_deals()
    {
        OpenBoard();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.AMBER_DICE}},"amount":1}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.AMBER_DICE) == 1, "the die", 10);
        Click("DealsButton");
        Click("Drawer_amber");
        Click("Buy2211");
        Click("PayButton");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.AMBER_DICE) == 4, "more dice", 40);
    }

    [Fact]
    public void A_player_who_builds_without_dice_can_hurry_their_house_and_is_shown_where_to_get_some()
    {
        OpenBoard();
        Click("Deluxe_jade");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.JADE_DICE) == 3, "the gift", 30);
        Server.Ask(game => game.Purse.TryTake((int)User.UserID, Prize.Item(ItemIds.JADE_DICE, 3)));
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.CARDS}},"amount":1}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("BoardButton");
        Until(() => Reachable("RollButton") is not null, "the board", 10);
        var street = Stage.Root.Find<BoardView>().Single();
        _ = BoardwalkManager.Instance.UpgradeTile(BoardwalkManager.Instance.BoardwalkData!.Tiles[1]);
        var place = new Vector2(0, -300);
        Until(() => !street.IsFree && Stage.At(place) is Blocker && !Stage.Pointer.IsTooSoon(place), "the house on its way", 10);
        var begun = Stage.Time.Scaled;
        ClickAt(Stage.Screen.ToPixels(place));
        Until(() => street.IsFree, "the house", 5);
        // Without the player's click, building the house would take more than two seconds.
        Assert.InRange(Stage.Time.Scaled - begun, 0, 1.5);
        Until(() => Shows("By night your houses"), "the tip", 2);
        Wait(1);
        var tip = Stage.Root.Find<Label>()
            .Single(static label => label.IsActiveInTree && label.Shown.StartsWith("By night your houses", StringComparison.Ordinal));
        ClickAt(Stage.Screen.ToPixels(tip.ToWorld(tip.Box.Centre)));
        Until(PopupManager.Instance.IsPopupOpen<DiceShopPopup>, "the merchant", 10);
    }

    [Fact]
    public void A_player_whose_last_die_ends_half_way_is_offered_more_then_and_whenever_they_want_to_throw_but_not_after_their_very_first_walk()
    {
        OpenBoard();
        WalkByNight();
        Wait(2);
        Assert.False(PopupManager.Instance.IsPopupOpen<DiceShopPopup>());
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.AMBER_DICE}},"amount":1}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.AMBER_DICE) == 1, "another die", 10);
        // Some tiles have cards that wait for the player.
        Server.Switch($$"""{"switch":"dice","userId":{{User.UserID}},"rolls":[[1,3]]}""");
        Click("DeluxeRollButton");
        Until(() => Reachable("Buy2211") is not null, "the merchant after the throw", 90);
        Click("CloseButton");
        Until(() => Reachable("DeluxeRollButton") is not null, "the night without dice", 10);
        Click("DeluxeRollButton");
        Click("Buy2211");
        Click("PayButton");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.AMBER_DICE) == 3, "new dice", 40);
        Click("CloseButton");
        Until(() => ((Button)Stage.Root.Find("DeluxeRollButton")!).Text.ToString() == "Roll again", "the next throw", 10);
    }

    [Fact]
    public void A_player_who_has_thrown_their_last_die_elsewhere_is_told_so_and_can_buy_more()
    {
        OpenBoard();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.AMBER_DICE}},"amount":1}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.AMBER_DICE) == 1, "the die", 10);
        Click("Deluxe_amber");
        Until(() => Reachable("DeluxeRollButton") is not null, "the night", 30);
        // The game must not learn of the lost die before the press.
        Server.Switch("""{"switch":"answer","path":"item/get-items","times":1,"results":[]}""");
        Server.Ask(game => game.Purse.TryTake((int)User.UserID, Prize.Item(ItemIds.AMBER_DICE)));
        Click("DeluxeRollButton");
        Until(() => Shows("You have no dice of this kind left."), "the refusal", 20);
        Key(Engine.Input.Key.Escape);
        Click("DeluxeRollButton");
        Until(() => Reachable("Buy2211") is not null, "the merchant's dice", 10);
    }

    [Fact]
    public void Dice_can_be_bought_as_soon_as_the_merchant_is_back_who_was_away_when_the_game_started()
    {
        Server.Switch("""{"switch":"error","path":"store/products","status":503}""");
        OpenBoard();
        Click("Deluxe_amber");
        Click("DeluxeRollButton");
        Until(() => Shows("The cart is closed"), "the reason", 20);
        Click("OkButton");
        Server.Switch("""{"switch":"reset"}""");
        Click("DeluxeRollButton");
        Until(() => Reachable("Buy2211") is not null, "the merchant's dice", 20);
        Click("CloseButton");
        Click("LeaveDeluxe");
        Until(() => Reachable("DealsButton") is not null, "the way to his deals", 10);
    }

    [Theory]
    [InlineData(ItemIds.JADE_DICE, "You'll find deluxe dice in the chests")]
    [InlineData(ItemIds.MOONSTONE_DICE, "You have no dice of this kind left.")]
    public void A_player_who_may_not_buy_dice_hears_where_there_are_some_and_returns_to_the_usual_board(int die, string reason)
    {
        StartGame();
        SignIn();
        BoardwalkPopup.Open(die);
        Click("DeluxeRollButton");
        Until(() => Shows(reason), "the reason", 10);
        Click("OkButton");
        Until(() => Reachable("RollButton") is not null, "the evening", 10);
    }

    [Fact]
    public void The_piece_of_a_deluxe_die_stays_visible_on_the_board_and_leads_back_to_the_night_board()
    {
        OpenBoard();
        WalkByNight();
        // Moonstone dice aren't sold now, and the player has none. So the place of their piece isn't marked.
        BoardwalkManager.Instance.BoardwalkData!.PaidRollPlaces[4] = 5;
        Click("LeaveDeluxe");
        Until(() => Reachable("RollButton") is not null, "the evening", 10);
        var street = Stage.Root.Find<BoardView>().Single();
        var (tile, _, die) = Assert.Single(street.Markers);
        Assert.Equal((3, ItemIds.AMBER_DICE), (tile, die));
        street.MarkerPressed!(die);
        Until(() => Reachable("DeluxeRollButton") is not null, "the night again", 30);
    }

    [Fact]
    public void The_numbers_of_a_deluxe_roll_close_again_instead_of_disappearing()
    {
        OpenBoard();
        WalkByNight(() =>
        {
            var (plate, least) = (Stage.Root.Find("LastRoll")!, 1f);
            Until(() => plate is { Active: true, Scale.Y: 1 }, "the numbers", 60);
            Until(() =>
            {
                if (plate.Active) least = Math.Min(least, plate.Scale.Y);
                return !plate.Active;
            }, "their end", 60);
            Assert.InRange(least, 0, 0.2f);
        });
    }

    /// <summary>Seconds are counted from the moment at which the button says "Roll again".</summary>
    /// <param name="early">When a press and Escape come too early.</param>
    /// <param name="soon">When the next press counts.</param>
    [Theory]
    [InlineData(false, 0.25f, 0.45f)]
    [InlineData(true, 0.55f, 0.75f)]
    public void Roll_again_waits_longer_for_players_who_have_hurried_the_last_deluxe_roll(bool isHurried, float early, float soon)
    {
        OpenBoard();
        var roll = RollFirstOf(dice: 2);
        if (isHurried)
        {
            Until(() => Stage.Root.Find("LastRoll")!.Active, "the numbers", 60);
            ClickAt(Stage.Screen.ToPixels(Vector2.Zero));
        }
        Until(() => roll.Text.ToString() == "Roll again", "the end of the roll", 60);
        var end = Stage.Time.Real;
        PressAt(early);
        Key(Engine.Input.Key.Escape);
        Assert.Equal("Roll again", roll.Text.ToString());
        PressAt(soon);
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.AMBER_DICE) == 0, "the next roll", 2);

        void PressAt(float seconds)
        {
            Until(() => Stage.Time.Real >= end + seconds, "the press", 1);
            ClickAt(Stage.Screen.ToPixels(roll.ToWorld(roll.Box.Centre)));
        }
    }

    [Fact]
    public void New_deluxe_dice_are_announced_after_the_next_roll_if_the_board_was_opened_for_a_street()
    {
        OpenBoard();
        Click("Deluxe_jade");
        Until(() => ShowsKey("PAID_ROLL_RECEIVED_PAID_ROLL_TEXT"), "the dice from the gift", 20);
        Until(() => !ShowsKey("PAID_ROLL_RECEIVED_PAID_ROLL_TEXT"), "the end of that", 20);
        BoardwalkPopup.Open(BoardwalkManager.Instance.BoardwalkData!.Tiles[1]);
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.AMBER_DICE}},"amount":1}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.AMBER_DICE) == 1, "the die", 10);
        Wait(1);
        Assert.False(ShowsKey("PAID_ROLL_RECEIVED_PAID_ROLL_TEXT"));
        Click("RollButton");
        Until(() => ShowsKey("PAID_ROLL_RECEIVED_PAID_ROLL_TEXT"), "the way to them", 90);
    }

    [Fact]
    public void New_dice_are_not_announced_over_the_arrow_of_a_street_that_can_be_built()
    {
        OpenBoard();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.CARDS}},"amount":1}""");
        Until(() => Stage.Root.Find<BoardView>().Single().LookOf(1).CanBuild, "the arrow", 10);
        Click("Deluxe_jade");
        Until(() => InventoryManager.Instance.GetShownAmount(ItemIds.JADE_DICE) > 0, "the dice from the gift", 20);
        Wait(3);
        Assert.False(ShowsKey("PAID_ROLL_RECEIVED_PAID_ROLL_TEXT"));
        Click("BoardLeft");
        Click("BoardLeft");
        Until(() => ShowsKey("PAID_ROLL_RECEIVED_PAID_ROLL_TEXT"), "the way to them", 10);
    }

    /// <param name="sold">The only dice that the merchant sells. Null for all that he usually sells; then he offers those of jade.</param>
    [Theory]
    [InlineData(null)]
    [InlineData(ItemIds.AMBER_DICE)]
    public void After_a_free_roll_the_merchant_offers_dice_for_the_next_one(int? sold)
    {
        if (sold is { } dice)
        {
            var pack = new PackageData { PackageId = 2211, Sku = "paidroll2211", DollarPrice = "2.99", Items = [new() { ItemId = dice, Amount = 3 }] };
            Server.Switch($$"""{"switch":"answer","path":"config/get-game-data","set":{"/packageList":[{{pack.ToJson().ToJsonString()}}]} }""");
        }
        OpenBoard();
        Server.Switch($$"""{"switch":"board","userId":{{User.UserID}},"position":32,"nextDiceRoll":0}""");
        Server.Switch($$"""{"switch":"dice","userId":{{User.UserID}},"rolls":[[1,2]]}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("BoardButton");
        Click("RollButton");
        Until(() => Reachable("OkButton") is Button { Text: var text } && text.ToString() == "Buy a roll", "the offer", 90);
        Click("OkButton");
        Until(static () => PopupManager.Instance.IsPopupOpen<DiceShopPopup>(), "the merchant", 20);
    }

    [Fact]
    public void During_a_dice_sale_a_button_in_the_lobby_leads_to_the_dice()
    {
        Server.Switch("""{"switch":"event","kind":"boardwalkDiceSale","startsIn":0,"seconds":7200}""");
        OpenBoard();
        Assert.Null(Reachable("DiceSaleButton"));
        Key(Engine.Input.Key.Escape);
        Click("DiceSaleButton");
        Until(() => Reachable("Buy2241") is not null, "the merchant", 20);
        Assert.Null(Reachable("Buy2222"));
        Click("Buy2241");
        Click("PayButton");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.RUBY_DICE) == 10, "the dice", 40);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Click("DiceSaleButton");
        Until(() => Reachable("Buy2241") is not null, "the merchant again", 20);
        PassTime(7_200);
        Until(() => Reachable("Buy2222") is not null, "the usual price after the sale", 10);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Until(() => Stage.Root.Find("DiceSaleButton") is null, "the end of the sale", 10);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_player_who_gets_to_the_board_through_the_stall_hears_about_the_board_when_they_see_it(bool hasPictures)
    {
        Server.Switch("""{"switch":"event","kind":"boardwalkDiceSale","startsIn":0,"seconds":7200}""");
        OpenBoard();
        Key(Engine.Input.Key.Escape);
        SaveAndLoadProxy.Instance.SaveInt("TIP_BoardwalkIntro", 0);
        // On a first visit, the pictures of the board usually aren't ready yet.
        var pictures = new TaskCompletionSource();
        if (!hasPictures) Host.Preparing = pictures.Task;
        Click("DiceSaleButton");
        Wait(0.5f);
        pictures.SetResult();
        Until(() => Reachable("Buy2241") is not null, "the merchant", 20);
        Wait(1);
        Assert.False(PopupManager.Instance.IsPopupOpen<TipPopup>());
        Click("CloseButton");
        Until(static () => PopupManager.Instance.Top is TipPopup { Tip: TipId.BoardwalkIntro }, "the explanation", 5);
    }

    [Fact]
    public void A_button_in_the_lobby_leads_to_dice_of_limited_time_if_the_server_has_a_picture_for_it()
    {
        Server.Switch("""{"switch":"event","kind":"fireflies","startsIn":0,"seconds":6000}""");
        OpenBoard();
        Key(Engine.Input.Key.Escape);
        Wait(2);
        Assert.Null(Stage.Root.Find("DiceSaleButton"));
        Server.Switch("""
            {"switch":"answer","path":"boardwalk/get-paid-roll-configs","set":{"/configList/3/hubStoreButton":{"textureUrl":"art/dice/moonstone"}} }
            """);
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("DiceSaleButton");
        Until(static () => PopupManager.Instance.Top is DiceShopPopup, "the merchant", 20);
        Assert.True(Shows("Moonstone"));
    }

    /// <summary>Rolls the player's only die, which ends three tiles from the start.</summary>
    private void WalkByNight(Action? watch = null)
    {
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.AMBER_DICE}},"amount":1}""");
        Server.Switch($$"""{"switch":"dice","userId":{{User.UserID}},"rolls":[[1,2]]}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.AMBER_DICE) == 1, "the die", 10);
        Click("Deluxe_amber");
        Until(() => Reachable("DeluxeRollButton") is not null, "the night", 30);
        Click("DeluxeRollButton");
        watch?.Invoke();
        Until(() => !BoardwalkManager.Instance.DoingDiceRoll && Reachable("LeaveDeluxe") is not null, "the end of the walk", 90);
    }

    [Fact]
    public void A_press_that_hurries_a_deluxe_roll_does_not_open_the_collection_of_pieces()
    {
        OpenBoard();
        var roll = RollFirstOf(dice: 2);
        Until(() => Stage.Root.Find("LastRoll")!.Active, "the numbers", 60);
        PressPiece();
        Until(() => roll.Text.ToString() == "Roll again", "the end of the roll", 60);
        Wait(0.3f);
        PressPiece();
        Wait(0.5f);
        Assert.Equal("BoardwalkPopup", PopupManager.Instance.Top?.Name);

        void PressPiece() => ClickAt(Stage.Screen.ToPixels(new Vector2(5, -185)));
    }

    [Fact]
    public void A_press_meant_for_the_next_deluxe_roll_does_not_reach_the_offer_of_more_dice()
    {
        OpenBoard();
        // The player has rolled deluxe dice before, since nothing is offered after the very first roll.
        BoardwalkManager.Instance.BoardwalkData!.PaidRollPlaces[1] = 0;
        var roll = RollFirstOf(dice: 1);
        Until(() => roll.Text.ToString() == "Roll again", "the end of the roll", 60);
        Wait(0.55f);
        Assert.IsType<DiceShopPopup>(PopupManager.Instance.Top);
        ClickAt(Stage.Screen.ToPixels(roll.ToWorld(roll.Box.Centre)));
        Until(() => Reachable("Drawer_amber") is not null, "the offer", 5);
        Assert.NotNull(Reachable("Buy2211"));
    }

    /// <summary>Rolls the first of some amber dice, and returns the roll button.</summary>
    private Button RollFirstOf(int dice)
    {
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.AMBER_DICE}},"amount":{{dice}}}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.AMBER_DICE) == dice, "the dice", 10);
        Server.Switch($$"""{"switch":"dice","userId":{{User.UserID}},"rolls":[[1,2]]}""");
        Click("Deluxe_amber");
        Click("DeluxeRollButton");
        return (Button)Stage.Root.Find("DeluxeRollButton")!;
    }

    private void OpenBoard()
    {
        StartGame();
        SignIn();
        // The player needs a higher level for deluxe dice. At that level, the first jade dice are free.
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"type":"xp","value":100000}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("BoardButton");
        Until(() => Reachable("RollButton") is not null, "the board", 10);
    }
}
