using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Cups;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Tables;

/// <summary>A hand brings points and experience only to players who aren't marked as away when it is dealt.</summary>
public class HandsThatCountTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task Hands_dealt_to_players_who_are_away_bring_them_nothing_until_they_are_back()
    {
        // The other test of this class fills tables with villagers.
        await server.Switch("""{"switch":"bots","perTable":0}""");
        using var table = new Duel(await server.Seat([0, 1], seconds: 1));
        var (sleeper, other) = await table.NextTurn();
        await other.Wait(TableCommands.ON_PLAYER_AWAY);
        // The player was still there when this hand was dealt.
        await PlayAlone(other);
        var before = (await Gains(sleeper.Player), await Experience(sleeper.Player));
        Assert.Equal(1, before.Item1.Hands);
        for (var hands = 0; hands < 2; hands++) await PlayAlone(other);
        Assert.Equal(before, (await Gains(sleeper.Player), await Experience(sleeper.Player)));

        await sleeper.Ask(TableRequest.IM_BACK);
        await sleeper.Wait(TableCommands.ON_PLAYER_IS_BACK);
        // The player may have come back too late for the first of these hands.
        for (var hands = 0; hands < 2; hands++) await table.PlayHand();
        Assert.InRange((await Gains(sleeper.Player)).Hands, 2, 3);
    }

    [Fact]
    public async Task A_cup_that_is_played_out_without_its_player_brings_them_no_rank_and_no_mission()
    {
        using var table = await CupTable.Begin(server);
        var (player, game) = (table.Player, table.Line.GameId);
        var before = await Gains(player);
        table.Line.Dispose();
        await server.WaitForLog($"Player {player.Id} is gone from table");
        await server.Switch("""{"switch":"bots","break":false}""");
        await server.Switch("""{"switch":"clock","forwardSeconds":181}""");
        for (var left = 3000; left > 0 && await server.Ask(all => all.Floor.Find(game)?.Seats.Humans.Any() == true); left--) await server.Pause(0.01);
        Assert.False(await server.Ask(all => all.Floor.Find(game)?.Seats.Humans.Any() == true));
        Assert.Equal(before, await Gains(player));
    }

    /// <summary>Plays on until the hand is over, even if the other player misses their turns.</summary>
    private static async Task PlayAlone(TablePlayer player)
    {
        while (await player.NextCall() is var told && told.Command != TableCommands.ON_DEVIDE_WINNINGS)
        {
            if (told.Payload.Int("index", -1) != player.Seat) continue;
            if (told.Command == TableCommands.ON_TURN_START) await player.Act(PokerPlayer.Action.CALL);
            else if (told.Command == TableCommands.ON_SHOW_OR_HIDE_CARDS) await player.Ask(TableRequest.SHOW_OR_HIDE, new ShowOrHideRequest());
        }
    }

    /// <summary>Returns the player's league data, their vault, the progress of their missions, and the hands that their profile has counted.</summary>
    private async Task<(string League, long Vault, string Missions, int Hands)> Gains(HttpPlayer player)
    {
        var ledger = await server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}""");
        var missions = HttpRecord.Read<WeeklyMissionsResult>(await player.Ask("weekly-mission/get-list")).Missions;
        return (ledger["league"]!.ToJsonString(), ledger["vault"]!.GetValue<long>(), string.Join(' ', missions.Select(static mission => mission.Progress)),
            (await player.Ask("config/get-game-data")).Member("pokerStats").Int("totalHandsPlayed"));
    }

    private async Task<long> Experience(HttpPlayer player) => (await server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}"""))["xp"]!.GetValue<long>();
}
