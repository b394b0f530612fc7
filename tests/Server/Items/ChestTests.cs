using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Items;

public sealed class ChestTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    private static readonly int[] m_RareFaces = [ItemIds.AVATARS + 16, ItemIds.AVATARS + 19, ItemIds.AVATARS + 21];

    [Theory]
    [InlineData(1, 50_000, 1)]
    [InlineData(8, 3_000_000, 10)]
    public async Task A_chest_pays_the_announced_chips_and_prefers_portraits_that_the_player_does_not_own(int level, long bank, int times)
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":{{level}},"chips":{{bank}}}""");
        Assert.Equal(8_000 * times, await ShownTo(player));
        Assert.Null((await Open(player)).Rewards);
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.DIAMOND_CHEST}},"amount":5}""");
        var before = await server.Ask(game => game.Purse.Of(player.Id));

        var faces = new List<long>();
        var chips = 0L;
        for (var left = 4; left >= 0; left--)
        {
            var rewards = (await Open(player)).Rewards!;
            Assert.Equal([Prize.CHIPS, Prize.BOARD_MONEY], rewards.Take(2).Select(static reward => reward.Type));
            chips += rewards.Where(static reward => reward.Type == Prize.CHIPS).Sum(static reward => reward.Value);
            if (rewards[2].Type == Prize.ITEM) faces.Add(rewards[2].Value);
            Assert.Equal(left, (await OwnedBy(player)).GetValueOrDefault(ItemIds.DIAMOND_CHEST));
        }
        Assert.Equal(m_RareFaces, faces.Order().Select(static face => (int)face));
        // Five times the chest's own chips, and twice the chips that replace a portrait.
        Assert.Equal((5 * 8_000 + 2 * 10_000) * times, chips);
        Assert.Equal(before.Chips + chips, (await server.Ask(game => game.Purse.Of(player.Id))).Chips);
        Assert.All(m_RareFaces, face => Assert.Contains(face, OwnedBy(player).Result.Keys));
        // The catalogue now lists these chips, too.
        Assert.Equal(10_000 * times, (await ShownIn(player))[2].Value);
    }

    [Fact]
    public async Task A_chest_pays_what_was_shown_even_if_the_player_becomes_richer_and_the_server_restarts()
    {
        using var player = await server.NewGuest();
        await player.Ask(new GetGameData().Path);
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.DIAMOND_CHEST}}}""");
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":8,"chips":3000000}""");
        await server.Restart();
        Assert.Equal(8_000, await ShownTo(player));
        Assert.Equal(8_000, (await Open(player)).Rewards![0].Value);
    }

    [Fact]
    public async Task Chests_are_worth_no_less_for_a_player_who_logs_in_while_they_sit_at_a_table()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":8,"chips":2000000}""");
        using var table = new TablePlayer(server.Address, player);
        await table.Sit((await player.Ask("poker/play-game", new() { ["locationId"] = 1001, ["buyin"] = 50_000 })).Int("id"));
        Assert.Equal(1_950_000, (await server.Ask(game => game.Purse.Of(player.Id))).Chips);
        await player.Ask(new GetGameData().Path);
        Assert.Equal(80_000, await ShownTo(player));
    }

    [Fact]
    public async Task A_lucky_chest_holds_three_different_prizes_and_its_chips_grow_with_the_players_bank()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":8,"chips":3000000}""");
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.LUCKY_CHESTS}},"amount":20}""");
        var chips = new HashSet<long>();
        for (var i = 0; i < 20; i++)
        {
            var rewards = (await Open(player, ItemIds.LUCKY_CHESTS)).Rewards!;
            Assert.Equal(3, rewards.Select(static reward => (reward.Type, reward.Value)).Distinct().Count());
            chips.UnionWith(rewards.Where(static reward => reward.Type == Prize.CHIPS).Select(static reward => reward.Value));
        }
        Assert.Equal([40_000], chips);
    }

    [Fact]
    public async Task The_piece_in_a_clubs_chest_comes_once_and_nothing_replaces_it()
    {
        const int GOLDEN = ItemIds.CLUB_CHESTS + 12;
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{GOLDEN}},"amount":2}""");
        var (first, second) = (await Unpack(), await Unpack());
        Assert.Contains((Prize.ITEM, ItemIds.DRUM, 1), first);
        Assert.Equal(first.Where(static reward => reward != (Prize.ITEM, ItemIds.DRUM, 1)), second);

        async Task<(string, long, int)[]> Unpack() =>
            [.. (await Open(player, GOLDEN)).Rewards!.Select(static reward => (reward.Type, reward.Value, reward.Amount))];
    }

    /// <summary>Returns how many chips the catalogue shows in a diamond chest.</summary>
    private static async Task<long> ShownTo(HttpPlayer player) => (await ShownIn(player))[0].Value;

    /// <summary>Returns what the catalogue shows in a diamond chest.</summary>
    private static async Task<IReadOnlyList<Prize>> ShownIn(HttpPlayer player) => (await player.Ask(new GetItems { FetchItemList = true })).ItemList!
        .Single(static item => item.ItemId == ItemIds.DIAMOND_CHEST).ChestRewards;

    private static async Task<ChestOpened> Open(HttpPlayer player, int chest = ItemIds.DIAMOND_CHEST) =>
        HttpRecord.Read<ChestOpened>(await player.Ask("item/open-chest", new() { ["itemId"] = chest }));

    private static async Task<Dictionary<int, long>> OwnedBy(HttpPlayer player) =>
        HttpRecord.Read<ItemsResult>(await player.Ask("item/get-items")).Inventory!.ToDictionary(static row => row.ItemId, static row => row.Amount);
}
