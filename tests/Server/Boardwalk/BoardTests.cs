using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;
using Quillfern.Server.Boardwalk;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Boardwalk;

public sealed class BoardTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_newcomer_throws_gets_their_gift_and_builds_a_house_with_nothing_else()
    {
        using var player = await server.NewGuest();
        var before = await Ledger(player);
        var thrown = await Throw(player);
        Assert.Single(thrown.Rolls);
        Assert.Equal(ThrowDiceAction.FirstRoll, thrown.Rolls[0].Actions[^1].Action);
        Assert.False((await Throw(player)).Success);

        var after = await Ledger(player);
        Assert.Equal(before.Int("gold") + 100, after.Int("gold"));
        Assert.Equal(before.Int("chips") + thrown.Rolls[0].Actions.Where(static action => action.Action == ThrowDiceAction.ReceiveChips)
            .Sum(static action => action.Value), after.Int("chips"));
        for (var i = 0; i < 3; i++)
        {
            var opened =
                HttpRecord.Read<CardPackOpened>(await player.Ask("item/open-card-pack", new() { ["itemId"] = ItemIds.RIGGED_CARD_PACK, ["amountToOpen"] = 1 }));
            Assert.Equal((true, 4), (opened.Success, opened.Rewards.Sum(static card => card.Amount)));
        }
        Assert.False(HttpRecord.Read<CardPackOpened>(
            await player.Ask("item/open-card-pack", new() { ["itemId"] = ItemIds.RIGGED_CARD_PACK, ["amountToOpen"] = 1 })).Success);

        var cards = (await Ledger(player)).Member("items");
        var tiles = (await player.Ask("config/get-game-data")).Member("boardwalkData").Objects("tiles").Select(HttpRecord.Read<BoardwalkTileData>);
        var street = tiles.First(tile => cards.Int($"{tile.ItemID}") > 0);
        Assert.Equal((true, 1), await Build(player, street.ID) is var built ? (built.Success, built.TileLevel) : default);
        Assert.Equal(after.Int("gold") - street.Levels[0].UpgradePrice, (await Ledger(player)).Int("gold"));
    }

    [Fact]
    public async Task The_last_house_of_all_still_counts_for_a_mission()
    {
        using var player = await server.NewGuest();
        await Set(player, "\"prestige\":10,\"allLevels\":5,\"levels\":{\"2\":4}");
        var mission = await Houses(player);
        await server.Switch($$"""{"switch":"progress","userId":{{player.Id}},"missionId":{{mission.MissionId}},"value":{{mission.Target - 1}}}""");
        var street = (await player.Ask("config/get-game-data")).Member("boardwalkData").Objects("tiles").Select(HttpRecord.Read<BoardwalkTileData>)
            .Single(static tile => tile.ID == 2);
        await server.Ask(game =>
        {
            game.Purse.Give(player.Id, Prize.Item(street.ItemID, street.Levels[4].CardsRequired), Prize.BoardMoney(street.Levels[4].UpgradePrice));
            return true;
        });
        Assert.True((await Build(player, street.ID)).Success);
        Assert.True((await Houses(player)).IsClaimable);
    }

    [Fact]
    public async Task After_the_last_house_cards_are_worth_chips_and_no_mission_asks_for_another_one()
    {
        using var player = await server.NewGuest();
        await Set(player, "\"prestige\":10,\"allLevels\":5,\"levels\":{\"2\":4}");
        Assert.Contains(MissionKeywords.UPGRADE_STREETS, await Missions(player));
        await Set(player, "\"allLevels\":5");
        Assert.DoesNotContain(MissionKeywords.UPGRADE_STREETS, await Missions(player));
        Assert.Contains(MissionKeywords.ROLL_DICE, await Missions(player));

        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.GOLDEN_CARD_PACK}},"amount":1}""");
        var before = await Ledger(player);
        var opened =
            HttpRecord.Read<CardPackOpened>(await player.Ask("item/open-card-pack", new() { ["itemId"] = ItemIds.GOLDEN_CARD_PACK, ["amountToOpen"] = 1 }));
        Assert.Empty(opened.Rewards);
        Assert.True(opened.ChipsForSpare > 0);
        Assert.Equal(before.Int("chips") + 5 * opened.ChipsForSpare, (await Ledger(player)).Int("chips"));
    }

    [Fact]
    public async Task Throws_wait_for_their_time_and_the_seventh_brings_a_chest()
    {
        using var player = await server.NewGuest();
        await Set(player, "\"position\":32,\"numRolls\":6,\"nextDiceRoll\":0");
        await server.Switch($$"""{"switch":"dice","userId":{{player.Id}},"rolls":[[4,4],[1,2]]}""");
        var before = await Ledger(player);
        var thrown = await Throw(player);
        Assert.Equal((7, ThrowDiceAction.JackpotRoll), (thrown.RollNumber, thrown.Rolls[1].Actions[^1].Action));
        var after = await Ledger(player);
        Assert.Equal(before.Int("chips") + 6_250, after.Int("chips"));
        Assert.Equal((1, 1), (after.Member("items").Int($"{ItemIds.CLASSIC_CARD_PACK}"), after.Member("items").Int($"{ItemIds.ROLL_CHEST}")));

        var refused = await Throw(player);
        Assert.Equal((false, thrown.RollCooldown), (refused.Success, refused.RollCooldown));
        Assert.Equal(after.Int("chips"), (await Ledger(player)).Int("chips"));
        await Set(player, "\"nextDiceRoll\":0");
        Assert.Equal(1, (await Throw(player)).RollNumber);
    }

    [Theory]
    [InlineData(1, 0, 50, BoardRefusal.TOO_FEW_CARDS)]
    [InlineData(1, 3, 1, BoardRefusal.TOO_LITTLE_MONEY)]
    [InlineData(5, 9, 50, BoardRefusal.TOP_LEVEL)]
    public async Task A_refused_house_costs_nothing(int level, int cards, int money, int code)
    {
        using var player = await server.NewGuest();
        await Set(player, $$"""
            "levels":{"8":{{level}}}
            """);
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.CARDS + 3}},"amount":{{cards}}}""");
        await server.Ask(game => game.Purse.TryTake(player.Id, Prize.BoardMoney(game.Purse.Of(player.Id).BoardMoney - money)));
        var before = await Ledger(player);
        Assert.Equal(code, (await Build(player, 8)).Message?.MessageCode);
        Assert.Equal($"{before}", $"{await Ledger(player)}");
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(10, true)]
    public async Task The_last_house_opens_the_next_board_or_pays_on_the_last_one(int number, bool isLast)
    {
        using var player = await server.NewGuest();
        await Set(player, $$"""
            "prestige":{{number}},"allLevels":5,"levels":{"36":4}
            """);
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.CARDS + 19}},"amount":7}""");
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"type":"gold","value":1000}""");
        Assert.False(await Rise(player));
        await player.Ask(new Protocol.Items.UseItem().Path, new() { ["itemIds"] = new System.Text.Json.Nodes.JsonArray(ItemIds.TOKENS + 1) });
        var chest = Prize.Item(ItemIds.BOARD_CHESTS + number - 1);
        Assert.Equal(isLast ? [chest.Value] : [], (await Build(player, 36)).Rewards.Select(static prize => prize.Value));
        Assert.Equal(!isLast, await Rise(player));
        Assert.False(await Rise(player));
        Assert.Equal(ItemIds.TOKENS + 1, (await player.Ask("user/get-profile")).Member("profile").Member("user").Member("looks").Int("tokenId"));
        var ledger = await Ledger(player);
        Assert.Equal(1, ledger.Member("items").Int($"{chest.Value}"));
        Assert.Equal(isLast ? (10, 100) : (2, 0), (ledger.Member("board").Int("number"), ledger.Member("board").Int("upgrades")));
    }

    [Fact]
    public void On_the_next_board_the_player_keeps_everything_except_houses_and_position()
    {
        var next = new Board(3) { Position = 30, ThrownAt = 70, Throws = 8, Place = 4, Edition = 2, Token = 9 }.Next();
        Assert.Equal((4, 0, 0), (next.Number, next.Position, next.Upgrades));
        Assert.Equal((70, 8, 4, 2, 9), (next.ThrownAt, next.Throws, next.Place, next.Edition, next.Token));
    }

    [Fact]
    public async Task Each_firefly_week_brings_one_moonstone_die_and_only_then_more_are_sold()
    {
        const int THREE = 2231;
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":3}""");
        Assert.Equal((0, false), (await LogIn(), await IsSold()));
        for (var week = 1; week <= 3; week++)
        {
            await server.Switch("""{"switch":"event","kind":"fireflies","startsIn":0,"seconds":600}""");
            Assert.Equal((week, week, true), (await LogIn(), await LogIn(), await IsSold()));
            // The clock was ahead in the second week.
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{(week == 2 ? -86_400 : 86_400)}}}""");
        }
        Assert.False(await IsSold());

        async Task<int> LogIn()
        {
            await player.Ask("config/get-game-data");
            return (await Ledger(player)).Member("items").Int($"{ItemIds.MOONSTONE_DICE}");
        }

        async Task<bool> IsSold() => (await player.Ask(new LogPayment
        {
            State = PaymentState.INITIATED,
            PackageId = THREE,
            Sku = $"com.orvanesoft.quillfern.paidroll{THREE}",
            Reference = $"{Guid.NewGuid()}",
        })).Status;
    }

    [Fact]
    public async Task A_die_buys_a_throw_that_pays_by_factors_and_the_jackpot_on_the_start()
    {
        using var player = await server.NewGuest();
        Assert.False((await ThrowDie(player)).Success);
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.JADE_DICE}},"amount":3}""");
        Assert.Equal([-1, -1, -1, -1], await Places());
        // The die names its kind. What the merchant's packs can win follows from the same jackpot.
        var kind = (await player.Ask(new GetItems { FetchItemList = true })).ItemList!.Single(static item => item.ItemId == ItemIds.JADE_DICE).PaidRollConfigId;
        var jackpot = Assert.Single((await player.Ask(new GetPaidRollConfigs { Configs = [kind] })).ConfigList).JackpotAmount;
        Assert.Equal(42_000, jackpot);
        Assert.Equal(3 * jackpot, (await player.Ask("config/get-game-data")).Objects("boardwalkPaidRollShop").First().Long("winUptoAmount"));
        await server.Switch($$"""{"switch":"dice","userId":{{player.Id}},"rolls":[[6,6],[6,6],[5,6],[1,2]]}""");
        // The roll leads along the ring to the tile before the start, a street.
        await ThrowDie(player);
        var before = await Ledger(player);
        await server.Switch($$"""{"switch":"dice","userId":{{player.Id}},"rolls":[[1,0]]}""");
        var won = await ThrowDie(player);
        Assert.Equal((jackpot, 0), (won.TotalWonAmount, won.Rolls[0].TileIndex));
        // The jade piece is back on the start, tile 0. The other three kinds of dice were never rolled.
        Assert.Equal([0, -1, -1, -1], await Places());
        var after = await Ledger(player);
        Assert.Equal(before.Int("chips") + jackpot, after.Int("chips"));
        Assert.Equal((1, 0), (after.Member("items").Int($"{ItemIds.JADE_DICE}"), after.Member("board").Int("position")));
        var missions = HttpRecord.Read<DailyMissionsResult>(await player.Ask("daily-mission/get-list")).Missions;
        Assert.True(missions.Single(static mission => mission.Keyword == MissionKeywords.ROLL_DICE).IsClaimable);

        async Task<IEnumerable<int>> Places() =>
            (await player.Ask("config/get-game-data")).Objects("boardwalkPaidDiceRollStatus").Select(static dice => dice.Int("position"));
    }

    [Theory]
    [InlineData("light_blue", 3_000, 1_500)]
    [InlineData("", 6_000, 750)]
    public async Task A_party_doubles_its_tiles_alone_and_shortens_the_pause(string colour, int station, int street)
    {
        using var player = await server.NewGuest();
        await Set(player, "\"position\":32,\"nextDiceRoll\":0");
        for (var i = 0; i < 4; i++)
        {
            // After each of the player's first rolls, the pause is only a minute, which a party can't shorten.
            Assert.True((await Throw(player)).Success);
            await Set(player, "\"position\":32,\"nextDiceRoll\":0");
        }
        await Party(600, colour);
        await server.Switch($$"""{"switch":"dice","userId":{{player.Id}},"rolls":[[4,4],[1,2]]}""");
        var thrown = await Throw(player);
        var paid = thrown.Rolls.SelectMany(static roll => roll.Actions).Where(static action => action.Action == ThrowDiceAction.ReceiveChips);
        Assert.Equal([2_500, station, street], paid.Select(static action => action.Value));
        Assert.Equal(15 * 60, thrown.RollCooldown - thrown.LastDiceRollTimestamp);
        Assert.False((await Throw(player)).Success);
        await server.Switch("""{"switch":"clock","forwardSeconds":300}""");
        Assert.True((await Throw(player)).Success);
    }

    [Fact]
    public async Task The_first_deluxe_dice_are_a_gift_from_their_level_on_and_only_once()
    {
        using var player = await server.NewGuest();
        var mission = HttpRecord.Read<Mission>((await player.Ask("config/get-game-data")).Member("boardwalkConfig").Member("boardwalkMission"));
        Assert.Equal(MissionClaimed.LEVEL_TOO_LOW, (await Claim()).Message);
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"type":"xp","value":100000}""");
        Assert.Equal((true, 3), await Claim() is var claimed ? (claimed.Success, claimed.Rewards.Count) : default);
        Assert.Equal(MissionClaimed.ALREADY_CLAIMED, (await Claim()).Message);
        Assert.Equal(3, (await Ledger(player)).Member("items").Int($"{ItemIds.JADE_DICE}"));

        async Task<MissionClaimed> Claim() => HttpRecord.Read<MissionClaimed>(await player.Ask("mission/claim", new() { ["missionId"] = mission.MissionId }));
    }

    private async Task<JsonElement> Ledger(HttpPlayer player) =>
        JsonText.Parse((await server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}""")).ToJsonString());

    /// <summary>Sets the state of the player's board. No rolling party runs, whatever day it is.</summary>
    private async Task<JsonObject> Set(HttpPlayer player, string state)
    {
        await Party(0, "");
        return await server.Switch($$"""{"switch":"board","userId":{{player.Id}},{{state}}}""");
    }

    private Task<JsonObject> Party(int seconds, string colour) => server.Switch($$"""
        {"switch":"event","kind":"boardwalkRollingParty","startsIn":0,"seconds":{{seconds}},"streetColor":"{{colour}}"}
        """);

    private static async Task<BoardwalkThrowDiceResultData> Throw(HttpPlayer player) =>
        HttpRecord.Read<BoardwalkThrowDiceResultData>(await player.Ask("boardwalk/throw-dice"));
    private static async Task<BoardwalkPaidRollResponseData> ThrowDie(HttpPlayer player) =>
        HttpRecord.Read<BoardwalkPaidRollResponseData>(await player.Ask("boardwalk/throw-paid-dice", new() { ["itemId"] = ItemIds.JADE_DICE }));
    private static async Task<TileUpgraded> Build(HttpPlayer player, int tile) =>
        HttpRecord.Read<TileUpgraded>(await player.Ask("boardwalk/upgrade-tile", new() { ["tileId"] = tile }));
    private static async Task<bool> Rise(HttpPlayer player) => HttpRecord.Read<BoardUpgraded>(await player.Ask("boardwalk/upgrade-board")).Success;

    private static async Task<Mission> Houses(HttpPlayer player) =>
        (await Weekly(player)).Single(static mission => mission.Keyword == MissionKeywords.UPGRADE_STREETS);
    private static async Task<IEnumerable<string>> Missions(HttpPlayer player) => (await Weekly(player)).Select(static mission => mission.Keyword);
    private static async Task<IReadOnlyList<Mission>> Weekly(HttpPlayer player) =>
        HttpRecord.Read<WeeklyMissionsResult>(await player.Ask("weekly-mission/get-list")).Missions;
}
