using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Rings;
using Quillfern.Server.Tests.Support;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tests.Rings;

public class RingTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    private const int DAY = 86_400;

    [Fact]
    public async Task Everybody_sees_the_ring_that_a_player_has_won_and_put_on()
    {
        var player = await server.NewGuest();
        Assert.False(await Wear(player, ItemIds.RINGS + 2));
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.RINGS + 2}},"amount":3}""");
        Assert.True(await Wear(player, ItemIds.RINGS + 2));

        var seen = (await (await server.NewGuest()).Ask("user/get-profile", new() { ["queriedUserId"] = player.Id })).Member("profile");
        Assert.Equal(ItemIds.RINGS + 2, seen.Member("user").Member("looks").Int("ringId"));
        Assert.Equal(3, seen.Objects("inventory").Single(static own => own.Int("itemId") == ItemIds.RINGS + 2).Int("amount"));

        using var seat = new TablePlayer(server.Address, player);
        var join = await player.Ask("poker/play-game", new() { ["locationId"] = 1001, ["buyin"] = 10_000, ["privacyLevel"] = 1 });
        var seated = (await seat.Sit(join.Int("id"))).playerData.Single(one => one.UserID == player.Id);
        Assert.Equal((ItemIds.RINGS + 2, 3), (seated.UserRingID, seated.UserRingCount));
    }

    [Fact]
    public async Task A_player_whose_line_was_away_is_told_the_rings_of_their_table()
    {
        using var table = new Duel(await server.Seat([0, 1]));
        var (player, other) = (table.Players[0].Player, table.Players[1].Player);
        await server.Switch($$"""{"switch":"give","userId":{{other.Id}},"itemId":{{ItemIds.RINGS + 2}},"amount":3}""");
        Assert.True(await Wear(other, ItemIds.RINGS + 2));
        using var line = new SocialPlayer(server.Address, player);
        await line.Join();
        await player.Ask(new CatchUp());
        var told = SocketRecord.Read<AppearanceUpdateData>(
            (await line.Wait(ItemCommands.ON_APPEARANCE_CHANGED, static payload => payload.Contains("ringId"))).Payload);
        Assert.Equal((other.Id, ItemIds.RINGS + 2, 3), (told.UserId, told.RingId, told.RingAmount));
        Assert.NotEmpty(told.AvatarUrl);
    }

    [Fact]
    public void Villagers_win_rings_now_and_then_and_lose_none()
    {
        for (var day = 0; day < 60; day++)
            Assert.All(Villager.All, villager => Assert.InRange(Week(villager, day), 0, 10));
        // In a week, the best villagers win enough rings to be worth overtaking, but not too many to be overtaken.
        Assert.InRange(Villager.All.Max(static villager => Week(villager, 30)), 2, 5);

        static long Week(Villager villager, int day) => RingsAt(villager, day + 7) - RingsAt(villager, day);
        static long RingsAt(Villager villager, int day) => VillagerRings.Of(villager, VillagerLife.BEGINNING + day * DAY).Sum(static own => own.Won);
    }

    private static async Task<bool> Wear(HttpPlayer player, int ring) =>
        (await player.Ask(new UseItem().Path, new() { ["itemIds"] = new System.Text.Json.Nodes.JsonArray(ring) })).Bool("result");
}
