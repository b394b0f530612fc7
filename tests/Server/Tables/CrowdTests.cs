using System.Net.Sockets;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Accounts;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Tables;

/// <summary>Players join, bet all they have, buy in again, log in again, leave and disappear, all at the same time.</summary>
public class CrowdTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    private const int PLAYERS = 8;
    private const int VISITS = 50;

    private readonly List<int> m_Games = [];

    [Fact]
    public async Task The_sum_of_all_chips_stays_the_same_whatever_players_do_at_the_same_time()
    {
        var players = await Task.WhenAll(Enumerable.Range(0, PLAYERS).Select(_ => server.NewGuest()));
        await Task.WhenAll(players.Select(player => Roam(player, new(player.Id)))).WaitAsync(TimeSpan.FromMinutes(5));

        var owned = 0L;
        foreach (var player in players) await GoHome(player);
        // The first round has waited until all messages had arrived, so the chips can be counted now.
        foreach (var player in players) owned += await GoHome(player);
        Assert.Equal(50_000 * PLAYERS, owned);
        Assert.DoesNotContain(" Error ", server.Log);
    }

    /// <summary>Waits until the player has lost all seats, and returns their chips without those that new levels have paid.</summary>
    private async Task<long> GoHome(HttpPlayer player)
    {
        for (var i = 0; i < 100; i++)
        {
            await server.Switch("""{"switch":"clock","forwardSeconds":200}""");
            var data = await player.Ask("config/get-game-data");
            if (data.Objects("userMultiPlayerRoomInfo").Any()) continue;
            var (level, chips) = (data.Member("user").Int("level"), data.Member("bank").Long("chips"));
            return chips - Levels.ChipsUpTo(level);
        }
        throw new TimeoutException($"Player {player.Id} still sits somewhere.");
    }

    private async Task Roam(HttpPlayer player, Random random)
    {
        while (true)
        {
            if (random.Next(10) == 0) await player.LogIn();
            int known;
            lock (m_Games)
            {
                if (m_Games.Count >= VISITS) return;
                known = m_Games.Count > 0 && random.Next(4) > 0 ? m_Games[^1] : 0;
            }
            var join = await player.Ask("poker/play-game", known > 0
                ? new() { ["id"] = $"{known}", ["buyin"] = 5000 }
                : new() { ["locationId"] = 1001, ["buyin"] = 5000, ["privacyLevel"] = 0 });
            if (join.Int("id") is not (> 0 and var game)) continue;
            lock (m_Games) m_Games.Add(game);
            using var table = new TablePlayer(server.Address, player);
            try
            {
                await Play(table, game, random).WaitAsync(TimeSpan.FromMilliseconds(random.Next(100, 1000)), CancellationToken.None);
            }
            catch (Exception fault) when (fault is TimeoutException or EndOfStreamException or SocketException) { }
        }
    }

    private static async Task Play(TablePlayer table, int game, Random random)
    {
        await table.Sit(game, topsOff: random.Next(2) == 0);
        for (var left = random.Next(80); ; left--)
        {
            if (left == 0)
                foreach (var again in (bool[])[true, false])
                {
                    await table.Ask(TableRequest.LEAVE);
                    if (again) await table.Ask(TableRequest.REBUY, new RebuyRequest { Buyin = 5000 });
                }
            var message = await table.NextCall();
            if (message.Command == TableCommands.ON_REBUY_STATUS)
                for (var i = 0; i < 2; i++) await table.Ask(TableRequest.REBUY, new RebuyRequest { Buyin = 5000 });
            if (message.Command != TableCommands.ON_TURN_START || message.Payload.Int("index") != table.Seat) continue;
            await (random.Next(3) == 0 ? table.Act(PokerPlayer.Action.RAISE, message.Payload.Long("chipAmount")) : table.Act(PokerPlayer.Action.CALL));
        }
    }
}
