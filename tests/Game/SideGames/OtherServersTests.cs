using Quillfern.Engine;
using Quillfern.Game.Boardwalk;
using Quillfern.Game.Boardwalk.Collection;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.Items;
using Quillfern.Game.Tower;
using Quillfern.Game.Wheels;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Tests.SideGames;

/// <summary>Tests the board, the wheels and the tower with answers that other servers may give, but ours never does.</summary>
public sealed class OtherServersTests : GameTest
{
    [Theory]
    [InlineData("-1", false)]
    [InlineData("soon", false)]
    [InlineData("0", true)]
    public void Developers_have_the_tower_as_soon_as_the_server_has_a_percentage_for_it(string percentage, bool isThere)
    {
        Server.Switch($$"""{"switch":"answer","path":"config/get-config","set":{"/dataPairList/TOWER_GAME_RELEASE_PERCENTAGE":"{{percentage}}"} }""");
        StartGame();
        SignIn();
        Assert.False(TowerManager.IsAvailable);
        User.Developer = true;
        Assert.Equal(isThere, TowerManager.IsAvailable);
    }

    [Fact]
    public void Mr_Halvestra_hands_over_no_token_whose_mission_is_marked_as_none()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":3}""");
        Server.Switch("""{"switch":"answer","path":"config/get-game-data","times":1,"set":{"/spinningWheelMission/missionId":-1} }""");
        StartGame();
        UntilLobby();
        Assert.False(SpinningWheelIntroduction.Instance.IsAvailable);
        StartGame();
        UntilLobby();
        Assert.True(SpinningWheelIntroduction.Instance.IsAvailable);
    }

    [Fact]
    public void Deluxe_dice_that_the_server_does_not_describe_have_no_button_and_no_piece_on_the_street()
    {
        Server.Switch("""{"switch":"answer","path":"boardwalk/get-paid-roll-configs","set":{"/configList/0/boardwalkPaidRollConfigId":99} }""");
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.JADE_DICE}},"amount":1}""");
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.AMBER_DICE}},"amount":1}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.AMBER_DICE) == 1, "the dice", 10);
        (BoardwalkManager.Instance.BoardwalkData!.PaidRollPlaces[1], BoardwalkManager.Instance.BoardwalkData.PaidRollPlaces[2]) = (3, 5);
        Click("BoardButton");
        Until(() => Reachable("Deluxe_amber") is not null, "the other dice", 10);
        Assert.Null(Stage.Root.Find("Deluxe_jade"));
        Assert.Equal([ItemIds.AMBER_DICE], Stage.Root.Find<BoardView>().Single().Markers.Select(static marker => marker.Item));
    }

    [Fact]
    public void A_board_whose_tiles_are_numbered_otherwise_can_be_played_and_finished()
    {
        Server.Switch("""{"switch":"answer","path":"config/get-game-data","set":{"/boardwalkData/tiles/0/order":100} }""");
        StartGame();
        SignIn();
        Click("BoardButton");
        Click("BoardRight");
        Wait(2);
        var board = BoardwalkManager.Instance.BoardwalkData!;
        Assert.Equal(BoardwalkTileType.Go, board.Tiles[^1].Type);
        foreach (var street in board.Streets) street.SetLevel(99);
        Assert.True(board.IsFinished);
    }

    [Fact]
    public void A_climb_goes_on_at_its_floor_even_if_the_server_has_forgotten_the_cards_that_led_there()
    {
        Server.Switch("""
            {"switch":"answer","path":"tower/get-config","remove":["/config/userState/previousRowTileIndexes"],
            "set":{"/config/userState/hasActiveRound":true,"/config/userState/towerGameDifficultyId":1,"/config/userState/betAmount":200,
            "/config/userState/currentRowIndex":2} }
            """);
        StartGame();
        SignIn();
        Until(static () => TowerManager.Instance.CurrentRound is { Row: 2, Payout: > 200 }, "the climb", 10);
    }

    [Theory]
    [InlineData(0, "chips")]
    [InlineData(1, "board money")]
    public void A_piece_says_in_which_currency_it_is_sold(int currency, string name)
    {
        StartGame();
        SignIn();
        var piece = ItemCollection.OfUser(AppearanceTypes.TOKEN).Items.First(static piece => !InventoryManager.Instance.IsItemOwned(piece.ItemId));
        (piece.ShopActive, piece.ShopPriceValue, piece.ShopPriceType, piece.TagNames) = (true, 1_234, currency, []);
        PopupManager.Instance.Show(new CollectionToSee());
        Click(piece.LanguageKeyName);
        Until(() => Shows($"1,234 {name}."), "the price", 5);
    }
}
