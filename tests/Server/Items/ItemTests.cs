using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Items;

public sealed class ItemTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task Things_are_given_and_taken_as_a_whole_and_some_are_owned_once()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.GOLDEN_CHEST}},"amount":3}""");
        var (before, after) = await server.Ask(game =>
        {
            var before = game.Purse.Of(player.Id);
            game.Purse.Give(player.Id, Prize.Item(ItemIds.RINGS, 2), Prize.Item(ItemIds.RINGS), Prize.Item(ItemIds.AVATARS));
            Assert.False(game.Purse.TryTake(player.Id, Prize.Item(ItemIds.GOLDEN_CHEST, 2), Prize.Item(ItemIds.VAULT_KEY)));
            Assert.True(game.Purse.TryTake(player.Id, Prize.Item(ItemIds.GOLDEN_CHEST, 2)));
            Assert.Throws<ArgumentException>(() => game.Purse.Give(player.Id, Prize.Chips(1), Prize.Item(77)));
            return (before, game.Purse.Of(player.Id));
        });
        Assert.Equal(before.Chips, after.Chips);
        Assert.True(after.Number > before.Number);
        var told = HttpRecord.Read<ItemsTold>(await player.Ask("item/get-items", new() { ["fetchItemList"] = false }));
        Assert.Equal([(ItemIds.GOLDEN_CHEST, 1), (ItemIds.RINGS, 1)], told.Inventory!.Select(static row => (row.ItemId, row.Amount)));
        Assert.Equal((null, after.Number), (told.ItemList, told.Number));
        Assert.Equal($$"""{"{{ItemIds.GOLDEN_CHEST}}":1,"{{ItemIds.RINGS}}":1}""",
            (await server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}"""))["items"]!.ToJsonString());
    }
}
