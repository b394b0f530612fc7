/*
 * Runs the whole game against a test server and looks at the stage or at the managers' data.
 * Server.Switch sends JSON orders to that server: the "answer" orders, which change fields of a
 * reply, come before StartGame so that the game loads the changed values. The "give" and "dice"
 * orders name a player and therefore need SignIn first. Pictures of items are changed on the
 * client's own item data after signing in.
 */
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk;
using Quillfern.Game.Boardwalk.Prestige;
using Quillfern.Game.Items;
using Quillfern.Game.ScratchCards;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Tests.Boardwalk;

/// <summary>
/// Tests servers whose boards, dice and coins have other looks than the game has drawings of. Asking for a missing drawing logs an error,
/// which fails the test.
/// </summary>
public sealed class UnknownLookTests : GameTest
{
    [Fact]
    public void A_board_after_the_tenth_looks_like_the_tenth()
    {
        // The level stays 12 in BoardwalkData and only the picture falls back to "board/level_10",
        // so the test checks both.
        Server.Switch("""{"switch":"answer","path":"config/get-game-data","set":{"/user/boardwalk/boardwalkLevel":12} }""");
        StartGame();
        SignIn();
        Click("BoardButton");
        Until(() => Reachable("RollButton") is not null, "the board", 30);
        Assert.Equal(12, BoardwalkManager.Instance.BoardwalkData!.BoardwalkLevel);
        PopupManager.Instance.Show<PrestigePopup>();
        Wait(1);
        Assert.Contains(Stage.Root.Find("PrestigePopup")!.Find<Image>(), static image => image.Picture?.Name == "board/level_10");
    }

    [Fact]
    public void Dice_of_an_unknown_material_are_rolled_with_other_drawings_and_keep_their_name()
    {
        // The first four configs all get the unknown material, and the item's picture address
        // below names it too, so neither source leads to a known drawing.
        Server.Switch("""
            {"switch":"answer","path":"boardwalk/get-paid-roll-configs",
             "set":{"/configList/0/diceType":"opal","/configList/1/diceType":"opal","/configList/2/diceType":"opal","/configList/3/diceType":"opal"} }
            """);
        StartGame();
        SignIn();
        ItemManager.Instance.GetItemData(ItemIds.AMBER_DICE)!.ImageUrl = "https://example.org/opal.png";
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.AMBER_DICE}},"amount":1}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.AMBER_DICE) == 1, "the die", 30);
        Server.Switch($$"""{"switch":"dice","userId":{{User.UserID}},"rolls":[[1,2]]}""");
        Click("BoardButton");
        Until(() => Shows("Amber dice"), "the whole name, as there is no short one", 30);
        BoardwalkPopup.Open(ItemIds.AMBER_DICE);
        Until(() => Stage.Root.Find<Label>().Any(static label => label is { IsActiveInTree: true, Shown: "Jackpot" }), "the jackpot without a material", 20);
        Click("DeluxeRollButton");
        // DoingDiceRoll is false before the click takes effect, so the start is awaited first;
        // waiting for the end alone could succeed before any roll.
        Until(() => BoardwalkManager.Instance.DoingDiceRoll, "the roll", 30);
        Until(() => !BoardwalkManager.Instance.DoingDiceRoll, "its end", 120);
    }

    [Fact]
    public void The_last_reward_of_a_board_is_for_its_last_house_whatever_its_number_is()
    {
        // The keys 10 and 12 are numbers of upgrades. The first is kept as it is, while the last
        // becomes TotalUpgrades, so prize 2002 stands at the end of the board even if that is not
        // 12.
        Server.Switch(
            """
            {"switch":"answer","path":"config/get-game-data","set":{"/boardwalkPrestigeRewardsConfig/0/levels":{
             "10":{"rewards":[{"type":"item","value":2001,"amount":1}]},"12":{"rewards":[{"type":"item","value":2002,"amount":1}]} } } }
            """);
        StartGame();
        SignIn();
        var board = BoardwalkManager.Instance.BoardwalkData!;
        Assert.Equal([(10, 2001), (board.TotalUpgrades, 2002)], board.Marks.Select(static mark => (mark.Upgrades, (int)mark.Prize.Value)));
    }

    [Fact]
    public void A_board_has_no_row_of_rolls_that_is_too_long_to_be_drawn()
    {
        // This is the largest int, so a row with one place for each roll could not be built, and
        // adding one to the number would overflow.
        Server.Switch("""{"switch":"answer","path":"config/get-game-data","set":{"/boardwalkConfig/jackpotRollNum":2147483647} }""");
        StartGame();
        SignIn();
        Assert.False(BoardwalkManager.Instance.BoardwalkData!.HasRollRow);
    }

    [Fact]
    public void Deluxe_dice_and_scratch_cards_look_as_their_kind_says_wherever_their_pictures_come_from()
    {
        // Only the config names jade, as the picture address set below ends in a bare number. Two
        // visible images must still use "dice/jade".
        Server.Switch("""{"switch":"answer","path":"boardwalk/get-paid-roll-configs","set":{"/configList/1/diceType":"jade"} }""");
        StartGame();
        SignIn();
        ItemManager.Instance.GetItemData(ItemIds.AMBER_DICE)!.ImageUrl = "https://example.org/pictures/901";
        Click("BoardButton");
        Until(() => Reachable("RollButton") is not null, "the board", 30);
        Assert.Equal(2, Stage.Root.Find<Image>().Count(static image => image is { IsActiveInTree: true, Picture.Name: "dice/jade" }));

        var coin = ItemManager.Instance.GetItemData(ItemIds.RUBY_SCRATCH_COIN)!;
        coin.ImageUrl = "https://example.org/pictures/902";
        Assert.Equal("ruby", ScratchCardManager.LookOf(coin));
    }

    [Fact]
    public void A_card_for_an_unknown_coin_looks_like_the_usual_one()
    {
        StartGame();
        SignIn();
        // With the tags emptied and a picture that names an unknown look, nothing here points to a
        // known card, so "scratch/card_classic" has to be the fallback.
        var coin = ItemManager.Instance.GetItemData(ItemIds.CLASSIC_SCRATCH_COIN)!;
        (coin.ImageUrl, coin.TagNames) = ("art/scratch/coin_opal", []);
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{coin.ItemId}},"amount":1}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(coin.ItemId) > 0, "the coin", 30);
        // The result is dropped because the test waits for the card on the stage instead.
        _ = ScratchCardManager.Instance.Use(coin);
        Until(() => Stage.Root.Find<Image>().Any(static image => image.Picture?.Name == "scratch/card_classic"), "the card", 20);
    }
}
