using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Accounts;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Items;

public sealed class ItemTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task Prizes_are_given_completely_or_not_at_all_and_some_items_are_owned_only_once()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.GOLDEN_CHEST}},"amount":3}""");
        var (before, after) = await server.Ask(game =>
        {
            var before = game.Purse.Of(player.Id);
            game.Purse.Give(player.Id, Prize.Item(ItemIds.TOKENS + 8, 2), Prize.Item(ItemIds.TOKENS + 8), Prize.Item(ItemIds.AVATARS));
            Assert.False(game.Purse.TryTake(player.Id, Prize.Item(ItemIds.GOLDEN_CHEST, 2), Prize.Item(ItemIds.VAULT_KEY)));
            Assert.True(game.Purse.TryTake(player.Id, Prize.Item(ItemIds.GOLDEN_CHEST, 2)));
            Assert.Throws<ArgumentException>(() => game.Purse.Give(player.Id, Prize.Chips(1), Prize.Item(77)));
            return (before, game.Purse.Of(player.Id));
        });
        Assert.Equal(before.Chips, after.Chips);
        Assert.True(after.Number > before.Number);
        var told = HttpRecord.Read<ItemsResult>(await player.Ask("item/get-items", new() { ["fetchItemList"] = false }));
        Assert.Equal([(ItemIds.TOKENS + 8, 1), (ItemIds.GOLDEN_CHEST, 1)], told.Inventory!.Select(static row => (row.ItemId, row.Amount)));
        Assert.Equal((null, after.Number), (told.ItemList, told.Number));
        Assert.Equal($$"""{"{{ItemIds.TOKENS + 8}}":1,"{{ItemIds.GOLDEN_CHEST}}":1}""",
            (await server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}"""))["items"]!.ToJsonString());
    }

    [Theory]
    [InlineData(ItemIds.SHORT_TEXTS + 8, 30, 1)]
    [InlineData(ItemIds.STICKERS, 8, 2)]
    public async Task A_player_who_buys_twice_pays_twice_only_for_what_is_used_up(int item, long price, int sold)
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"gold":100}""");
        Assert.False((await player.Ask(new BuyItem { ItemId = item, Price = (int)price - 1 })).IsDone, "The price isn't the one that the player has seen.");
        for (var i = 0; i < 2; i++) Assert.Equal(i < sold, (await player.Ask(new BuyItem { ItemId = item, Price = (int)price })).IsDone);
        Assert.Equal(100 - sold * price, (await server.Ask(game => game.Purse.Of(player.Id))).BoardMoney);
    }

    [Fact]
    public async Task What_is_sold_for_chips_costs_no_board_money()
    {
        using var player = await server.NewGuest();
        var before = await server.Ask(game => game.Purse.Of(player.Id));
        Assert.True((await player.Ask(new BuyItem { ItemId = ItemIds.SHORT_TEXTS + 9 })).IsDone);
        var after = await server.Ask(game => game.Purse.Of(player.Id));
        Assert.Equal((before.Chips - 10_000, before.BoardMoney), (after.Chips, after.BoardMoney));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(-700, false)]
    [InlineData(60, false)]
    public async Task Some_things_are_sold_only_in_firefly_week(int startsIn, bool isSold)
    {
        const int FIREFLIES = ItemIds.STICKERS + 8;
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"event","kind":"fireflies","startsIn":{{startsIn}},"seconds":600}""");
        var item = (await player.Ask(new GetItems { FetchItemList = true })).ItemList!.Single(static item => item.ItemId == FIREFLIES);
        Assert.Equal(isSold, item.IsVisibleAt(server.Now.ToUnixTimeSeconds()));
        Assert.Equal(isSold, (await player.Ask(new BuyItem { ItemId = FIREFLIES })).IsDone);
    }

    [Fact]
    public async Task Other_players_see_a_new_portrait_at_once_and_only_owned_portraits_can_be_chosen()
    {
        var tables = await server.Seat([0, 1]);
        using var line = new SocialPlayer(server.Address, tables[1].Player);
        await line.Join();
        Assert.False(await Wear(tables[0].Player, ItemIds.AVATARS + 16));
        Assert.True(await Wear(tables[0].Player, ItemIds.AVATARS + 23));
        var told = await line.Wait<AppearanceUpdateData>(ItemCommands.ON_APPEARANCE_CHANGED);
        Assert.Equal((tables[0].Player.Id, "art/avatars/avatar_24_otter"), (told.UserId, told.AvatarUrl));

        using var late = new TablePlayer(server.Address, await server.NewGuest());
        var join = await late.Player.Ask("poker/play-game", new() { ["id"] = $"{tables[0].GameId}", ["buyin"] = 10_000 });
        var room = await late.Sit(join.Int("id"));
        Assert.Equal(told.AvatarUrl, room.playerData.Single(player => player.UserID == told.UserId).UserAvatarURL);
        foreach (var table in tables) table.Dispose();
    }

    [Fact]
    public async Task Others_at_a_table_see_a_new_level_only_after_the_hand_that_has_brought_it()
    {
        using var table = new Duel(await server.Seat([0, 1]));
        var (player, other) = (table.Players[0].Player, table.Players[1].Player);
        using var line = new SocialPlayer(server.Address, other);
        await line.Join();
        await server.Switch("""{"switch":"bots","perTable":0,"pauses":true}""");
        // Both are all-in before the flop, so the last cards come with long pauses.
        await server.Switch($$"""{"switch":"hand","gameId":{{table.Players[0].GameId}},"stacks":[100,100]}""");
        await table.PlayHand();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"xp":{{Levels.XpNeeded(1) - 1}}}""");
        var told = line.Wait<AppearanceUpdateData>(ItemCommands.ON_APPEARANCE_CHANGED);
        var hand = table.PlayHand();
        Assert.Equal((player.Id, 2), ((await told).UserId, (await told).Level));
        // The result was sent a second earlier.
        await line.Ping();
        Assert.True(hand.IsCompleted);
        await server.Switch("""{"switch":"bots","perTable":0,"delay":0,"pauses":false}""");
    }

    private static async Task<bool> Wear(HttpPlayer player, int avatar) =>
        HttpRecord.Read<AvatarSelected>(await player.Ask("user/select-avatar", new() { ["itemId"] = avatar })).Success;
}
