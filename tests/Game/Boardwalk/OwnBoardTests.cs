/*
 * Drives a running game through its buttons and popups, then compares the managers' data and the
 * labels on the stage with what the player should have. Server.Switch prepares accounts, gifts,
 * events and held requests, and PassTime moves the clock. Several tests call StartGame a second
 * time and go on with UntilLobby instead of SignIn, to see what a fresh start shows. Until covers
 * whatever needs time to arrive, while plain asserts check what must already be true.
 */
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk;
using Quillfern.Game.Boardwalk.Collection;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Tests.Boardwalk;

/// <summary>Tests the player's own board: its piece and its place, a party there, the first deluxe dice, and the collection.</summary>
public sealed class OwnBoardTests : GameTest
{
    /// <summary>
    /// Asks the manager anew on each use, so no test keeps board data from before a restart. The
    /// board must have been loaded, because a null here fails at the first member read.
    /// </summary>
    private static BoardwalkData Board => BoardwalkManager.Instance.BoardwalkData!;

    [Fact, AlsoOtherServer]
    public void The_player_can_choose_only_owned_pieces_for_the_board()
    {
        StartGame();
        SignIn();
        Click("BoardButton");
        Click("PieceButton");
        // The piece to choose has to differ from the one on the board. Otherwise the wait for it
        // further down would succeed at once and prove nothing.
        var other = Board.TokenID == ItemIds.TOKENS + 1 ? "TOKEN_BOAT" : "TOKEN_HAT";
        Click("TOKEN_TEAPOT");
        // A piece the player doesn't own can be looked at, but offers no button to select it.
        Assert.Null(Reachable("SelectButton"));
        Assert.Equal("50%", ((Label)Stage.Root.Find("CollectedPart")!).Shown);
        Click(other);
        Click("SelectButton");
        Until(() => ItemManager.Instance.GetItemData(Board.TokenID)?.LanguageKeyName == other, "the piece", 30);
        Assert.Equal(BoardwalkManager.Instance.Token, Stage.Root.Find<BoardView>().Single().Token);

        // The collection closes at once, and doesn't wait for the server.
        Click("PieceButton");
        Click("TOKEN_BOOT");
        // Holding the request keeps the server's answer back, so a popup that is closed half a
        // second later can't have waited for it. The release then lets the boot reach the board
        // data.
        Server.Switch("""{"switch":"hold","path":"item/use-item"}""");
        Click("SelectButton");
        Wait(0.5f);
        Assert.False(PopupManager.Instance.IsPopupOpen<CollectionPopup>());
        Server.Switch("""{"switch":"release","path":"item/use-item"}""");
        Until(() => ItemManager.Instance.GetItemData(Board.TokenID)?.LanguageKeyName == "TOKEN_BOOT", "the next piece", 30);
        Click("PieceButton");
        // Selects without picking anything first, which must close the collection as well.
        Click("SelectButton");
        Assert.False(PopupManager.Instance.IsPopupOpen<CollectionPopup>());
        Click("PieceButton");
        Click(other);
        Click("SelectButton");
        Until(() => ItemManager.Instance.GetItemData(Board.TokenID)?.LanguageKeyName == other, "the piece", 30);
        // A fresh start shows that the choice outlives the running game and wasn't changed in its
        // memory alone.
        StartGame();
        UntilLobby();
        Assert.Equal(other, ItemManager.Instance.GetItemData(Board.TokenID)?.LanguageKeyName);
    }

    [Fact]
    public void The_board_can_be_moved_to_the_mountains_where_all_has_other_names()
    {
        StartGame();
        SignIn();
        Click("MenuButton");
        Click("gear");
        Click("BOARD_PLACE");
        Click("snowpeak");
        Click("SelectButton");
        Until(() => Board.Edition.Language.LanguageLabel == "snowpeak", "the mountains", 30);
        StartGame();
        UntilLobby();
        Click("BoardButton");
        Wait(1);
        // The view is fetched after the restart, and Single also fails if two boards are on the
        // stage at the same time.
        var street = Stage.Root.Find<BoardView>().Single();
        // Tiles that have no name of their own on the mountain board keep their usual name.
        Assert.Equal(["Base Camp", "Goat Track", "Second Wind"], new[] { 0, 1, 9 }.Select(tile => street.LookOf(tile).Name.Value));
        Assert.Equal("A sledge carries you along the street.", Board.Edition.NameOf("BW_CARD_MOVE_TILE_1").Value);
        Assert.Contains(Stage.Root.Find<Image>(), static image => image.Picture == Stage.Current.Host.Pictures["scenes/snowpeak_shore_1"]);
    }

    [Fact]
    public void During_a_party_its_streets_show_what_they_pay_and_the_first_deluxe_dice_wait_on_the_board()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"event","kind":"boardwalkRollingParty","startsIn":0,"seconds":600,"streetColor":"light_blue"}""");
        // The experience is given before the second start, so that the game comes up with both the
        // party and the level the deluxe dice need.
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"type":"xp","value":100000}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("BoardButton");
        Until(() => Stage.Root.Find("PartyTime") is { IsActiveInTree: true }, "the party", 30);
        var street = Stage.Root.Find<BoardView>().Single();
        // Tiles are asked in the order 5, 1, so the expected texts stand in that order too: tile 5
        // pays 1.5K, three times the 500 of tile 1.
        Assert.Equal(["1.5K", "500"], new[] { 5, 1 }.Select(tile => street.LookOf(tile).Pays));
        // The same button does two things in turn: the first click brings the gift of three dice,
        // and the one after the pause opens the night board with its roll button.
        Click("Deluxe_jade");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.JADE_DICE) == 3, "the gift", 30);
        // The next click leads to the night board.
        Wait(3);
        Click("Deluxe_jade");
        Until(() => Reachable("DeluxeRollButton") is not null, "the night", 30);
    }

    [Fact]
    public void A_party_shortens_the_pause_only_if_the_dice_are_ready_before_it_ends()
    {
        Server.Switch("""{"switch":"event","kind":"boardwalkRollingParty","startsIn":0,"seconds":1200,"streetColor":"red"}""");
        StartGame();
        SignIn();
        // The pauses after a player's first three rolls are short even without a party.
        for (var i = 0; i < 3; i++)
        {
            Roll();
            // Roll asserts that the dice are ready, so these 65 seconds must outlast each short
            // pause. Three rounds use up about 195 of the party's 1200 seconds.
            PassTime(65);
        }
        Roll();
        // About 1005 seconds of the party are left here, so a pause of at most 300 ends well
        // before it does, and the short one applies.
        Assert.InRange(BoardwalkManager.Instance.TimeUntilClaim, 240, 300);
        // After 195 and 720 seconds, about 285 of the 1200 remain. A pause of 300 would end after
        // the party, so the next roll gets the long one of up to 900 seconds.
        PassTime(720);
        Roll();
        Assert.InRange(BoardwalkManager.Instance.TimeUntilClaim, 840, 900);

        void Roll()
        {
            Assert.True(BoardwalkManager.Instance.CanRollDice);
            // The roll is started without being awaited. Until waits for its completion, for ten
            // seconds at most, before the caller reads the pause.
            var roll = BoardwalkManager.Instance.DoDiceRoll();
            Until(() => roll.IsCompleted, "the roll", 10);
        }
    }

    [Fact]
    public void Deluxe_dice_are_introduced_at_each_start_until_Mr_Halvestra_has_handed_over_the_first_ones()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"type":"xp","value":600}""");
        IsShownDeluxeDice = true;
        // Two starts are needed to show that having seen the introduction once doesn't end it.
        // Only after the dice are handed over below must a further start stay without it.
        for (var start = 0; start < 2; start++)
        {
            StartGame();
            UntilLobby();
            Assert.True(IsTold());
        }
        // The dice are in Belongings already, and Belongings leads to the board.
        PopupManager.Instance.Show(new Belongings(ItemManager.Instance.GetItemData(ItemIds.JADE_DICE)));
        Until(() => Shows("You have 3"), "the dice in the cupboard", 10);
        Click("UseButton");
        Until(() => ShowsKey("BOARDWALK_PAID_ROLL_FREE_ITEM"), "the gift", 30);
        Click("FirstButton");
        Until(() => Shows("3× Jade dice"), "all three dice at once", 10);
        // Compares the shown amount, not the inventory amount read in other tests, since this is
        // about what the player sees once the gift is handed over.
        Until(() => InventoryManager.Instance.GetShownAmount(ItemIds.JADE_DICE) == 3, "the dice", 30);

        StartGame();
        UntilLobby();
        Assert.False(IsTold());
    }

    [Fact]
    public void A_player_who_reaches_the_level_on_the_board_finds_their_first_deluxe_dice_there_at_once()
    {
        StartGame();
        SignIn();
        Click("BoardButton");
        Until(() => Reachable("Deluxe_jade") is not null && Shows("Level 3"), "the lock", 10);
        // Raises the experience in the running game, with the board open and no restart, because
        // the lock has to give way to the gift on the spot.
        User.SetExperience(User.GetExperience() + 600);
        Until(() => Shows("Three jade dice for you!"), "the gift", 10);
    }

    /// <summary>Closes popups until none has opened for five seconds. Returns whether one of them introduced deluxe dice.</summary>
    private bool IsTold()
    {
        var (isTold, quiet) = (false, 0f);
        // Without popups, ten polls of half a second end the loop. An empty poll's continue still
        // runs the increment, while each popup sets the count back, so a chain of popups is
        // followed to its end.
        for (; quiet < 5; quiet += 0.5f)
        {
            Wait(0.5f);
            if (PopupManager.Instance.Top is not { } top) continue;
            // The result is gathered with |=, so an introduction found early isn't forgotten when
            // another popup follows it.
            isTold |= top is PaidDiceRollIntroductionPopup;
            top.Dismiss();
            quiet = 0;
        }
        return isTold;
    }

    [Theory, AlsoOtherServer]
    [InlineData(AppearanceTypes.EMOTICON)]
    [InlineData(ItemTags.CHAT_STICKER)]
    public void Missing_items_can_be_bought_from_the_collection(string kind)
    {
        StartGame();
        SignIn();
        PutNewsAway();
        PopupManager.Instance.Show(new CollectionToSee(kind));
        // Picks the first item of the kind that the inventory lacks. First throws if the player
        // owns them all, so the test needs an account with a gap.
        var missing = ItemCollection.OfUser(kind).Items.First(static item => !InventoryManager.Instance.IsItemOwned(item.ItemId));
        var money = User.HalvestraMoney;
        Click(missing.LanguageKeyName);
        Click("GetButton");
        Click("BuyItemButton");
        // Waits for both the item and the missing button, since the open collection must also
        // notice that there is nothing left to get.
        Until(() => InventoryManager.Instance.IsItemOwned(missing.ItemId) && Reachable("GetButton") is null, "what was bought", 10);
        Assert.Equal(money - missing.ShopPriceValue, User.HalvestraMoney);
    }

    [Fact]
    public void The_menu_opens_the_last_page_of_the_collection_until_the_inventory_has_changed()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        PopupManager.Instance.Show(new CollectionToSee(ItemTags.CHAT_STICKER));
        OpenFromMenu();
        Assert.NotNull(Stage.Root.Find($"Shelves {ItemTags.CHAT_STICKER}"));
        // An item that has nothing to do with stickers is enough to make the menu forget the last
        // page and open the pieces again.
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.SPIN_TOKEN}},"amount":1}""");
        Until(static () => InventoryManager.Instance.GetInventoryAmount(ItemIds.SPIN_TOKEN) == 1, "the new item", 10);
        OpenFromMenu();
        Assert.NotNull(Stage.Root.Find($"Shelves {AppearanceTypes.TOKEN}"));

        void OpenFromMenu()
        {
            // The collection is closed first, or the wait at the end would find the old popup
            // still open.
            PopupManager.Instance.Hide<CollectionPopup>();
            Click("MenuButton");
            Click("crown");
            Until(static () => PopupManager.Instance.IsPopupOpen<CollectionPopup>(), "the collection", 10);
        }
    }

    [Fact]
    public void An_item_that_is_sold_no_longer_leaves_the_open_collection_when_the_player_wants_to_buy_it()
    {
        Server.Switch("""{"switch":"event","kind":"fireflies","startsIn":0,"seconds":600}""");
        StartGame();
        SignIn();
        PutNewsAway();
        PopupManager.Instance.Show(new CollectionToSee(ItemTags.CHAT_STICKER));
        Click("STICKER_FIREFLIES");
        // The event lasts 600 seconds, so after 7200 it is long over while the collection still
        // shows the sticker picked during it.
        PassTime(7_200);
        Click("GetButton");
        Click("BuyItemButton");
        Until(() => Shows("Something went wrong"), "the refusal", 10);
        Click("OkButton");
        Until(() => Reachable("STICKER_FIREFLIES") is null, "the other stickers", 10);
        Assert.DoesNotContain(Stage.Root.Find<Label>(), static label => label.Name == "Picked" && label.Shown == "Fireflies");
    }

    [Fact]
    public void A_price_that_has_changed_is_shown_before_the_player_pays_it()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        var (sticker, money) = (ItemManager.Instance.GetItemData(ItemIds.STICKERS)!, User.HalvestraMoney);
        var price = sticker.ShopPriceValue;
        // As if the server had changed its prices since the log-in.
        sticker.ShopPriceValue = price - 1;
        PopupManager.Instance.Show(new CollectionToSee(ItemTags.CHAT_STICKER));
        Click(sticker.LanguageKeyName);
        Click("GetButton");
        Click("BuyItemButton");
        Until(() => Shows("Something went wrong"), "the refusal", 10);
        Click("OkButton");
        // Fetches the item again instead of reading the variable, so the check holds even if the
        // refreshed data comes as a new object.
        Until(() => ItemManager.Instance.GetItemData(ItemIds.STICKERS)!.ShopPriceValue == price, "the new price", 10);
        // The refusal must cost nothing. The second purchase then takes exactly the server's price
        // from the same starting amount.
        Assert.Equal(money, User.HalvestraMoney);
        Click("GetButton");
        Click("BuyItemButton");
        Until(() => User.HalvestraMoney == money - price, "the purchase", 10);
    }

    [Theory]
    [InlineData("TOKEN_TEAPOT", "TO_THE_BOARD")]
    [InlineData("TOKEN_BELL", "OPEN_MISSIONS")]
    [InlineData("TOKEN_DRUM", "JOIN_A_COMMUNITY")]
    [InlineData("TOKEN_UMBRELLA", "BUY")]
    public void Missing_pieces_lead_to_where_they_come_from(string piece, string words)
    {
        StartGame();
        SignIn();
        PutNewsAway();
        PopupManager.Instance.Show(new CollectionToSee());
        Click(piece);
        Assert.Contains(Stage.Root.Find("GetButton")!.Find<Label>(), label => label.Shown == LanguageManager.GetTranslation(words));
        Click("GetButton");
        // A piece for sale is offered within the collection, so its buy button is awaited. The
        // others must bring a different popup to the top, and the pattern also rejects null, so
        // merely closing the collection doesn't count.
        if (words == "BUY") Until(() => Reachable("BuyItemButton") is not null, "the offer", 10);
        else Until(static () => PopupManager.Instance.Top is { } top and not CollectionPopup, "the way there", 10);
    }

    [Fact]
    public void Players_with_too_few_chips_for_an_emoticon_are_offered_chips()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":5000}""");
        // The account was changed on the server while the game ran, so the game is started again
        // before the collection is opened with 5000 chips.
        StartGame();
        UntilLobby();
        PutNewsAway();
        PopupManager.Instance.Show(new CollectionToSee(AppearanceTypes.EMOTICON));
        Click("EMOTICON_COOL");
        Click("GetButton");
        Click("BuyItemButton");
        Until(() => Shows("Not enough chips"), "the merchant", 10);
        Assert.True(PopupManager.Instance.IsPopupOpen<OutOfCurrencyPopup>());
    }
}
