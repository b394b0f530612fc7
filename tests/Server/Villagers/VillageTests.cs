using Quillfern.Players;
using Quillfern.Server.Tests.Support;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tests.Villagers;

public class VillageTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public void Everybody_can_be_told_apart()
    {
        Assert.Distinct(Villager.All.Select(villager => villager.Name));
        Assert.All(Villager.All.GroupBy(villager => villager.SaloonId), home => Assert.Distinct(home.Select(villager => villager.Avatar)));
        Assert.All(Villager.All, villager => Assert.Same(villager, Villager.Find(villager.Id)));
        Assert.Null(Villager.Find(1001));
    }

    [Fact]
    public async Task A_player_at_several_tables_meets_nobody_twice()
    {
        await server.Switch("""{"switch":"table","saloonId":1001,"seatCount":6}""");
        await server.Switch("""{"switch":"bots","perTable":4}""");
        using var player = await server.NewGuest();
        var met = new List<Villager>();
        for (var i = 0; i < 4; i++)
        {
            using var table = new TablePlayer(server.Address, player);
            var game = await player.Ask("poker/play-game", new() { ["locationId"] = 1001, ["buyin"] = 5000, ["privacyLevel"] = 0 });
            var room = await table.Sit(game.GetProperty("id").GetInt32());
            Assert.Distinct(room.playerData.Select(data => data.UserAvatarURL));
            met.AddRange(room.playerData.Select(data => Villager.Find(data.UserID)).OfType<Villager>());
        }
        Assert.Equal(16, met.Distinct().Count());
        Assert.Distinct(met.Select(villager => villager.Picture));
    }
}
