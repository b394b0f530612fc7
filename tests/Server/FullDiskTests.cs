using Microsoft.Extensions.Logging.Abstractions;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Storage;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests;

public sealed class FullDiskTests
{
    private const int FULL = 842;

    [SmallDiskFact]
    public void A_copy_that_does_not_fit_on_the_disk_leaves_nothing_there()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-copy-");
        using (var disk = new SmallDisk(folder.FullName))
        {
            var file = new DatabaseFile(Path.Combine(folder.FullName, "server.db"), NullLogger.Instance);
            using var database = file.Open();
            file.BackUp(database);
            disk.Fill();
            file.BackUp(database);
            Assert.Empty(folder.GetFiles("*.new*"));
        }
        folder.Delete();
    }

    [SmallDiskFact]
    public async Task A_table_whose_hand_can_not_be_stored_comes_back_when_there_is_room()
    {
        using var server = new ServerProcess();
        using var disk = new SmallDisk(server.Folder);
        await server.Start();
        await server.Switch("""{"switch":"bots","perTable":0,"pauses":false}""");
        var duel = new List<TablePlayer>();
        for (var i = 0; i < 2; i++)
        {
            var player = server.NewPlayer();
            await player.LogIn();
            var game = await player.Ask("poker/play-game", new() { ["locationId"] = 1001, ["buyin"] = 10_000 });
            duel.Add(new(server.Address, player));
            await duel[i].Sit(game.Int("id"));
        }
        using var table = new Duel([.. duel]);
        var (actor, other) = await table.NextTurn();
        await actor.Act(PokerPlayer.Action.RAISE, 1000);
        await actor.Ask(TableRequest.LEAVE);
        // The players are told only after the hand has been stored.
        await actor.Wait(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT);
        await other.Wait(TableCommands.ON_SHOW_OR_HIDE_CARDS);

        disk.Fill();
        await other.Ask(TableRequest.SHOW_OR_HIDE, new ShowOrHideRequest());
        Assert.Equal(FULL, await other.Error());
        Assert.Equal(FULL, (await other.Player.LogIn()).Int("messageCode"));

        disk.MakeRoom();
        await Task.Delay(1000);
        await other.Player.LogIn();
        using var again = new TablePlayer(server.Address, other.Player);
        Assert.Equal([(other.Player.Id, 10_000)], (await again.Sit(other.GameId)).playerData.Select(static seat => (seat.UserID, seat.UserChips)));
        Assert.Equal(50_000, (await actor.Player.Ask("heartbeat/heartbeat")).Member("bank").Int("chips"));
    }
}
