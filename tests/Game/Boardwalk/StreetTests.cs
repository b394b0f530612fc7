using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk;
using Quillfern.Game.Boardwalk.Collection;
using Quillfern.Game.Boardwalk.Packs;
using Quillfern.Game.Boardwalk.Prestige;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.CatchingUp;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Tests.Boardwalk;

public sealed class StreetTests : GameTest
{
    private BoardView Street => Stage.Root.Find<BoardView>().Single();

    /// <summary>
    /// However the street was scrolled, the tile that arrives in its middle is lifted, a press there puts it back and lifts it again, and a
    /// press on the tile beside it scrolls there and lifts that one instead.
    /// </summary>
    [Theory]
    [InlineData(1024, 768)]
    [InlineData(1000, 1400)]
    [InlineData(2560, 1080)]
    public void The_tile_that_is_seen_takes_the_press(int width, int height)
    {
        StartGame();
        SignIn();
        Click("BoardButton");
        Wait(1.5f);
        Stage.Resize(width, height);
        Wait(0.5f);
        var sky = Stage.Root.Find<Image>().Single(static image => image.Picture == Stage.Current.Host.Pictures["scenes/harbour_sky"]);
        Assert.True(sky.Box.Size.X * sky.WorldScale >= Stage.Screen.Canvas.X);
        var start = Street.CentreTile;
        for (var i = 0; i < 40; i++) Click("BoardRight");
        Wait(2);
        Assert.Equal((start + 40) % 36, Street.CentreTile);
        Fling(new Vector2(width * 0.7f, height * 0.78f), -width / 60f);
        Wait(3);
        var rolled = Street.CentreTile;
        Assert.NotEqual((start + 40) % 36, rolled);

        Assert.Equal(rolled, Street.Lifted);
        Press(rolled);
        Assert.Equal(-1, Street.Lifted);
        Press(rolled);
        Assert.Equal(rolled, Street.Lifted);
        Press((rolled + 1) % 36);
        Wait(1);
        Assert.Equal(((rolled + 1) % 36, (rolled + 1) % 36), (Street.Lifted, Street.CentreTile));
        var back = Stage.Root.Find("BackToToken")!;
        Assert.True(Stage.Root.Box.Contains(back.ToWorld(back.Box.Corner)));
        Click("BackToToken");
        Wait(2);
        Assert.Equal(start, Street.CentreTile);
    }

    /// <summary>Boards of other servers can have fewer tiles than our own.</summary>
    [Theory]
    [InlineData(13)]
    [InlineData(20)]
    public void Each_tile_of_a_short_street_keeps_its_shape(int tiles)
    {
        var others = string.Join(",", Enumerable.Range(tiles, 36 - tiles).Reverse().Select(static tile => $"\"/boardwalkData/tiles/{tile}\""));
        Server.Switch($$"""{"switch":"answer","path":"config/get-game-data","remove":[{{others}}]}""");
        StartGame();
        SignIn();
        Click("BoardButton");
        Wait(1.5f);
        Assert.Equal(tiles, BoardwalkManager.Instance.BoardwalkData!.Tiles.Count);
        foreach (var tile in Enumerable.Range(0, tiles))
        {
            Vector2[] corners = [Street.Seen(tile, -1, 1), Street.Seen(tile, 1, 1), Street.Seen(tile, 1, -1), Street.Seen(tile, -1, -1)];
            for (var i = 0; i < 4; i++)
            {
                var (side, next) = (corners[(i + 1) % 4] - corners[i], corners[(i + 2) % 4] - corners[(i + 1) % 4]);
                Assert.True(side.X * next.Y < side.Y * next.X, $"Corner {i} of tile {tile} is on the wrong side.");
            }
        }
    }

    [Fact]
    public void The_board_scrolls_to_a_new_house_and_a_press_on_the_piece_opens_the_collection_of_pieces()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.CARDS}},"amount":1}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.CARDS) == 1, "the card", 10);
        Click("BoardButton");
        Wait(1.5f);
        _ = BoardwalkManager.Instance.UpgradeTile(BoardwalkManager.Instance.BoardwalkData!.Tiles[1]);
        Street.GoTo(18);
        Until(() => !Street.IsFree, "the house on its way", 10);
        Until(() => Street.IsFree, "the house", 20);
        Assert.Equal(1, Street.CentreTile);
        Wait(1);
        Click("BackToToken");
        Wait(2);
        ClickAt(Stage.Screen.ToPixels(Street.ToWorld(Street.Seen(Street.TokenTile, 0, -0.42f) + new Vector2(0, 50))));
        Until(PopupManager.Instance.IsPopupOpen<CollectionPopup>, "the pieces", 3);
    }

    /// <summary>Our own server never pays chips for a number of houses.</summary>
    [Fact]
    public void Chips_for_a_number_of_houses_are_shown_as_chips_even_if_they_come_as_a_pack()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.CARDS}},"amount":1}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.CARDS) == 1, "the card", 10);
        var pack = ItemManager.Instance.GetItemData(ItemIds.CHIP_PACKS + 2)!;
        Server.Switch($$"""
            {"switch":"answer","path":"boardwalk/upgrade-tile","times":1,"set":{"/rewards":[{"type":"item","value":{{pack.ItemId}},"amount":1}]} }
            """);
        Click("BoardButton");
        Wait(1.5f);
        _ = BoardwalkManager.Instance.UpgradeTile(BoardwalkManager.Instance.BoardwalkData!.Tiles[1]);
        Until(() => PopupManager.Instance.Top is RewardPopup, "the reward", 20);
        Until(() => Shows($"+{Amounts.Written(pack.Amount)}"), "its amount", 5);
    }

    [Fact]
    public void A_new_house_is_not_seen_before_it_falls_even_if_the_game_has_to_ask_for_the_cards_that_are_left()
    {
        Server.Switch("""{"switch":"break","how":"missing","key":"bank"}""");
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.CARDS}},"amount":1}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.CARDS) == 1, "the card", 10);
        Click("BoardButton");
        Wait(1.5f);
        _ = BoardwalkManager.Instance.UpgradeTile(BoardwalkManager.Instance.BoardwalkData!.Tiles[1]);
        Until(() =>
        {
            if (Street.Falling.Tile < 0) Assert.Empty(Street.LookOf(1).Figures);
            return Street.Falling.Tile == 1;
        }, "the house in the sky", 20);
        Assert.Single(Street.LookOf(1).Figures);
    }

    [Theory]
    [InlineData(true, ItemIds.JADE_DICE)]
    [InlineData(false, ItemIds.JADE_DICE)]
    [InlineData(true, null)]
    public void A_new_house_is_shown_to_its_end_even_if_the_player_wants_to_roll_dice_meanwhile(bool isHouseFirst, int? deluxe)
    {
        // The game asks for the dice after the log-in. If that fails, it asks again when the player chooses some.
        Server.Switch("""{"switch":"error","path":"boardwalk/get-paid-roll-configs","messageCode":402,"times":1}""");
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.CARDS}},"amount":1}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.CARDS) == 1, "the card", 10);
        Click("BoardButton");
        Wait(1.5f);
        if (isHouseFirst) Build();
        if (deluxe is { } die) BoardwalkEvents.OnDiceChosen.Raise(die);
        else _ = BoardwalkManager.Instance.DoDiceRoll();
        if (!isHouseFirst) Build();
        Until(() => !Street.IsFree, "the house on its way", 10);
        Wait(1);
        Assert.Equal((false, false, null), (Street.IsFree, BoardwalkManager.Instance.DoingDiceRoll, Street.Factors));
        Until(() => Street.IsFree, "the house", 20);

        static void Build() => _ = BoardwalkManager.Instance.UpgradeTile(BoardwalkManager.Instance.BoardwalkData!.Tiles[1]);
    }

    /// <summary>Players start on the first tile. On the seventh, they find letters in bottles. There is no text about the first station only.</summary>
    [Theory]
    [InlineData(0, "BW_GO", "Pass the ")]
    [InlineData(0, "BW_STATION_1", "Pass the ")]
    [InlineData(0, "BW_ROLL_AGAIN", "Land here and you roll again.")]
    [InlineData(6, "BW_CHANCE", "A letter in a bottle: ")]
    [InlineData(6, "BW_TREASURE_CHEST", "Chips, board money or a card pack: ")]
    public void A_tile_is_explained_by_the_text_that_belongs_to_its_name(int tile, string name, string text)
    {
        Server.Switch($$"""{"switch":"answer","path":"config/get-game-data","set":{"/boardwalkData/tiles/{{tile}}/languageKeyName":"{{name}}"} }""");
        StartGame();
        SignIn();
        BoardwalkPopup.Open(BoardwalkManager.Instance.BoardwalkData!.Tiles[tile]);
        Until(() => Shows(text), "the text", 10);
    }

    [Theory]
    [InlineData(408, "TILE_UPGRADED_FAILED_NOT_ENOUGH_HM")]
    [InlineData(500, null)]
    public void A_refused_house_says_why_where_that_is_known(int code, string? key)
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.CARDS}},"amount":1}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.CARDS) == 1, "the card", 10);
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"gold":0}""");
        Server.Switch($$"""{"switch":"answer","path":"boardwalk/upgrade-tile","times":1,"set":{"/message/messageCode":{{code}} } }""");
        _ = BoardwalkManager.Instance.UpgradeTile(BoardwalkManager.Instance.BoardwalkData!.Tiles[1]);
        Until(() => Shows("Nothing was built"), "the refusal", 10);
        Assert.Equal(key is null ? null : LanguageManager.GetTranslation(key), Stage.Root.Find<PopupPanel>().Single().Find<Label>()
            .SingleOrDefault(static label => label is { Name: "Message", IsActiveInTree: true })?.Shown);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_roll_that_is_asked_for_before_a_house_has_come_waits_and_begins_only_without_the_house(bool isRefused)
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.CARDS}},"amount":1}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.CARDS) == 1, "the card", 10);
        BoardwalkPopup.Open(BoardwalkManager.Instance.BoardwalkData!.Tiles[1]);
        if (isRefused) Server.Switch("""{"switch":"answer","path":"boardwalk/upgrade-tile","times":1,"results":[]}""");
        Server.Switch("""{"switch":"hold","path":"boardwalk/upgrade-tile","times":1}""");
        Click("BuildButton");
        Click("RollButton");
        Wait(0.5f);
        Assert.Equal(2, Stage.Root.Find<Button>().Count(static button => button is { Name: "BuildButton" or "RollButton", IsWaiting: true }));
        Server.Switch("""{"switch":"release","path":"boardwalk/upgrade-tile"}""");
        Until(() => BoardwalkManager.Instance.DoingDiceRoll == isRefused && !BoardwalkManager.Instance.IsUpgradingBoardwalkTile, "what comes next", 5);
        Wait(1);
        Assert.Equal(isRefused, BoardwalkManager.Instance.DoingDiceRoll);
    }

    [Fact, AlsoOtherServer]
    public void Of_two_houses_the_new_one_falls_and_its_reward_is_shown_even_if_the_player_leaves()
    {
        StartGame();
        SignIn();
        // The fifth house of the board brings a reward.
        Server.Switch($$"""{"switch":"board","userId":{{User.UserID}},"levels":{"2":1,"4":3} }""");
        StartGame();
        UntilLobby();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.CARDS}},"amount":2}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.CARDS) == 2, "the cards", 10);
        Click("BoardButton");
        Wait(1.5f);
        var street = BoardwalkManager.Instance.BoardwalkData!.Tiles[1];
        _ = BoardwalkManager.Instance.UpgradeTile(street);
        Until(() => street.Level == 2, "the house", 10);
        Assert.Single(Street.LookOf(1).Figures);
        Until(() => Street.Falling is { Tile: 1, Height: > 0 }, "its fall", 5);
        var look = Street.LookOf(1);
        Assert.Equal(Stage.Host.Pictures["board/house_blue"], look.Figures[look.Newest].Picture);
        // The board also closes like this when it is the player's turn at a table.
        PopupManager.Instance.Hide<BoardwalkPopup>();
        Until(() => Shows("A milestone on your board"), "the reward", 10);
    }

    [Fact]
    public void Escape_closes_the_board_even_while_a_street_is_lifted()
    {
        StartGame();
        SignIn();
        Click("BoardButton");
        Wait(1.5f);
        Press(Street.CentreTile);
        Assert.Equal(Street.CentreTile, Street.Lifted);
        Key(Engine.Input.Key.Escape);
        Assert.False(PopupManager.Instance.IsPopupOpen<BoardwalkPopup>());
    }

    [Fact]
    public void A_newcomer_builds_their_first_house_with_nothing_but_the_gift_for_their_first_throw()
    {
        StartGame();
        SignIn();
        Click("BoardButton");
        Click("RollButton");
        Until(() => BoardwalkManager.Instance.DoingDiceRoll, "the throw", 5);
        Until(() => !BoardwalkManager.Instance.DoingDiceRoll, "its end", 60);
        Until(() => Shows("New cards! Open them here."), "the way to the packs", 10);
        for (var i = 0; i < 3; i++)
        {
            if (i == 0)
            {
                Click("PacksButton");
                Click("UseButton");
            }
            else Click("OpenMoreButton");
            Until(() => PopupManager.Instance.IsPopupOpen<CardPackOpeningPopup>()
                && Stage.Root.Find<PackOverview>().All(static old => !old.IsActiveInTree), "the pack", 5);
            Until(() => Reachable("CloseButton") is not null, "its cards", 60);
        }
        // The button leads to the board at once, although the packs were opened from Belongings.
        Click("BuildHousesButton");
        Until(() => PopupManager.Instance.Top is BoardwalkPopup, "the board", 5);
        var board = BoardwalkManager.Instance.BoardwalkData!;
        var street = board.Streets.First(street => Street.LookOf(street.Index).CanBuild);
        Until(() => Street.Lifted == street.Index, "the street", 5);
        var money = Wallet.Instance.ShownBoardMoney;
        Click("BuildButton");
        Until(() => street.Level == 1, "the house", 5);
        Assert.Equal((1, money - street.Levels[0].UpgradePrice), (board.UpgradeProgress, UserManager.Instance.Information.HalvestraMoney));
        Until(() => Street.IsFree, "the board", 10);
        Assert.Single(Street.LookOf(street.Index).Figures);
        Assert.Equal(0, Server.Ask(game => game.Features.Get<Server.Items.ItemsFeature>()!.AmountOf((int)User.UserID, ItemIds.RIGGED_CARD_PACK)));
    }

    [Fact]
    public void The_price_of_a_lifted_street_changes_as_soon_as_the_player_can_pay_it()
    {
        StartGame();
        SignIn();
        var player = (int)User.UserID;
        Server.Switch($$"""{"switch":"give","userId":{{player}},"itemId":{{ItemIds.CARDS}},"amount":1}""");
        Assert.True(Server.Ask(game => game.Purse.TryTake(player, Prize.BoardMoney(game.Accounts.Get(player).Gold))));
        CatchUpManager.Instance.Ask();
        Click("BoardButton");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.CARDS) == 1 && User.HalvestraMoney == 0, "a card and no money", 30);
        Until(() => Reachable("BoardRight") is not null, "the board", 10);
        Click("BoardRight");
        Until(() => Street.Lifted == 1, "the first street", 5);
        var missing = Price.Look;
        Server.Switch($$"""{"switch":"give","userId":{{player}},"type":"gold","value":50}""");
        CatchUpManager.Instance.Ask();
        Until(() => Price.Look != missing, "a price that can be paid", 30);
    }

    private Label Price => (Label)Stage.Root.Find("Money")!;

    [Fact, AlsoOtherServer]
    public void A_finished_board_makes_room_for_the_next_one_and_gives_its_chest_once()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"board","userId":{{User.UserID}},"allLevels":5,"position":9}""");
        StartGame();
        UntilLobby();
        Click("BoardButton");
        Click("BoardProgress");
        Click("PrestigeButton");
        Click("YesButton");
        var board = BoardwalkManager.Instance.BoardwalkData!;
        Until(() => board.BoardwalkLevel == 2, "the next board", 5);
        // While the show is playing, Escape does nothing.
        Key(Engine.Input.Key.Escape);
        Assert.IsType<BoardwalkPopup>(PopupManager.Instance.Top);
        var place = new Vector2(0, -300);
        Until(() => PopupManager.Instance.Top is BoardwalkPopup && Stage.At(place) is Blocker && !Stage.Pointer.IsTooSoon(place), "the show", 5);
        var begun = Stage.Time.Scaled;
        ClickAt(Stage.Screen.ToPixels(place));
        Until(() => Shows("For a finished board"), "the chest, which nobody misses by leaving early", 5);
        // Without the player's click, the show would take two seconds.
        Assert.InRange(Stage.Time.Scaled - begun, 0, 1);
        Until(() => Street.IsFree && Street.CentreTile == 0, "the end of the show", 15);
        Assert.Contains(Stage.Root.Find<Image>(), static image => image.Picture == Stage.Current.Host.Pictures["scenes/harbour_shore_2"]);
        Assert.Equal((0, 0), (board.UpgradeProgress, board.CurrentIndex));
        Assert.Equal(1, InventoryManager.Instance.GetInventoryAmount(ItemIds.BOARD_CHESTS));
        _ = BoardwalkManager.Instance.PrestigeBoard();
        Until(() => PopupManager.Instance.IsPopupOpen<MessagePopup>(), "the refusal", 5);
        Assert.Equal(2, board.BoardwalkLevel);
    }

    [Fact]
    public void The_next_board_waits_until_a_roll_has_been_shown()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"board","userId":{{User.UserID}},"allLevels":5,"nextDiceRoll":0}""");
        Server.Switch($$"""{"switch":"dice","userId":{{User.UserID}},"rolls":[[1,2]]}""");
        StartGame();
        UntilLobby();
        Server.Switch("""{"switch":"hold","path":"boardwalk/throw-dice","times":1}""");
        Click("BoardButton");
        Click("RollButton");
        var progress = Stage.Root.Find("BoardProgress")!;
        ClickAt(Stage.Screen.ToPixels(progress.ToWorld(progress.Box.Centre)));
        Wait(1);
        Assert.False(PopupManager.Instance.IsPopupOpen<PrestigePopup>());
        Server.Switch("""{"switch":"release","path":"boardwalk/throw-dice"}""");
        Until(() => Street.IsFree, "the end of the roll", 60);
        Click("CloseButton");
        Click("BoardProgress");
        Until(PopupManager.Instance.IsPopupOpen<PrestigePopup>, "the boards", 5);
    }

    [Fact]
    public void The_next_board_begins_by_day_even_if_deluxe_dice_were_on_their_way()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"board","userId":{{User.UserID}},"allLevels":5}""");
        // The game asks for the dice after the log-in. If that fails, it asks again when the player chooses some.
        Server.Switch("""{"switch":"error","path":"boardwalk/get-paid-roll-configs","messageCode":402,"times":1}""");
        StartGame();
        UntilLobby();
        Server.Switch("""{"switch":"hold","path":"boardwalk/get-paid-roll-configs","times":1}""");
        Click("BoardButton");
        Until(() => Reachable("RollButton") is not null, "the board", 10);
        BoardwalkEvents.OnDiceChosen.Raise(ItemIds.JADE_DICE);
        Click("BoardProgress");
        Until(() => Reachable("PrestigeButton") is not null, "the boards", 5);
        Server.Switch("""{"switch":"release","path":"boardwalk/get-paid-roll-configs"}""");
        Until(() => Street.Factors is not null, "the night behind them", 10);
        Click("PrestigeButton");
        Click("YesButton");
        Until(() => BoardwalkManager.Instance.BoardwalkData!.BoardwalkLevel == 2, "the next board", 5);
        Until(() => Street.IsFree, "the end of the show", 10);
        Assert.Null(Street.Factors);
        Until(() => Reachable("RollButton") is not null, "the free roll", 10);
    }

    [Fact]
    public void A_player_who_leaves_before_the_next_board_has_come_is_told_of_the_chest_elsewhere()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"board","userId":{{User.UserID}},"allLevels":5}""");
        StartGame();
        UntilLobby();
        // The board has been closed, so the test sends the request of its button itself.
        _ = BoardwalkManager.Instance.PrestigeBoard();
        Until(() => Shows("For a finished board"), "the chest", 10);
        Until(() => InventoryManager.Instance.GetShownAmount(ItemIds.BOARD_CHESTS) == 1, "the chest in the cupboard", 20);
    }

    [Fact]
    public void Missions_ask_for_no_houses_after_the_last_house_is_built()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"board","userId":{{User.UserID}},"prestige":10,"allLevels":5,"levels":{"2":4} }""");
        StartGame();
        UntilLobby();
        var street = BoardwalkManager.Instance.BoardwalkData!.Streets.Single(static street => !street.IsMaxLevel);
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{street.ItemID}},"amount":{{street.Current!.CardsRequired}}}""");
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"type":"gold","value":{{street.Current.UpgradePrice}}}""");
        Until(() => BoardwalkManager.Instance.UpgradableStreet == street, "all that the last house needs", 30);
        Assert.True(AsksForHouses);
        _ = BoardwalkManager.Instance.UpgradeTile(street);
        Until(() => !AsksForHouses, "other missions", 10);
    }

    [Fact]
    public void The_last_house_opens_the_way_to_the_next_board()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"board","userId":{{User.UserID}},"allLevels":5,"levels":{"2":4} }""");
        StartGame();
        UntilLobby();
        var street = BoardwalkManager.Instance.BoardwalkData!.Streets.Single(static street => !street.IsMaxLevel);
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{street.ItemID}},"amount":{{street.Current!.CardsRequired}}}""");
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"type":"gold","value":{{street.Current.UpgradePrice}}}""");
        Until(() => BoardwalkManager.Instance.UpgradableStreet == street, "all that the last house needs", 30);
        Click("BoardButton");
        Wait(2);
        _ = BoardwalkManager.Instance.UpgradeTile(street);
        Until(() => Reachable("PrestigeButton") is not null, "the sheet of boards", 30);
        Click("PrestigeButton");
        Until(() => ShowsKey("PRESTIGE_CONFIRMATION_MESSAGE"), "what it costs at first", 5);
    }

    private static bool AsksForHouses => MissionCollectionManager.Instance.Controllers.Any(static list =>
        list.Missions.Any(static mission => mission.Keyword == MissionKeywords.UPGRADE_STREETS));

    [Fact]
    public void A_player_who_lacks_cards_is_led_to_missions_and_told_what_they_bring()
    {
        StartGame();
        SignIn();
        _ = BoardwalkManager.Instance.UpgradeTile(BoardwalkManager.Instance.BoardwalkData!.Streets.First());
        Until(() => ShowsKey("NOT_ENOUGH_CARDS_TITLE"), "what is missing", 10);
        Click("OkButton");
        Until(() => PopupManager.Instance.Top is TipPopup, "Mr Halvestra", 10);
        Wait(1);
        Key(Engine.Input.Key.Space);
        Until(() => Shows("My chests hold cards!"), "his words", 3);
    }

    private void Press(int tile) => Post(Street.ToWorld(Street.Seen(tile, 0.6f, -0.7f)));

    private void Post(Vector2 place)
    {
        foreach (var kind in (ReadOnlySpan<InputKind>)[InputKind.Move, InputKind.Down, InputKind.Up])
        {
            Stage.Pointer.Post(new InputEvent(kind, Stage.Screen.ToPixels(place)) { Button = 1 });
            Stage.Step();
        }
        Wait(0.5f);
    }

    private void Fling(Vector2 from, float step)
    {
        Stage.Pointer.Post(new InputEvent(InputKind.Move, from));
        Stage.Pointer.Post(new InputEvent(InputKind.Down, from) { Button = 1 });
        for (var i = 1; i <= 12; i++)
        {
            Stage.Pointer.Post(new InputEvent(InputKind.Move, from + new Vector2(step * i, 0)));
            Stage.Step();
        }
        Stage.Pointer.Post(new InputEvent(InputKind.Up, from + new Vector2(step * 12, 0)) { Button = 1 });
        Stage.Step();
    }
}
