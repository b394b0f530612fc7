using System.Text.Json.Nodes;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Blackjack;

/// <summary>A simulated guest at a blackjack table, who uses real connections to the server.</summary>
internal sealed class BlackjackGuest(ServerFixture server, HttpPlayer player, int gameId) : IDisposable
{
    private const string ZONE = "Blackjackzone";

    public TablePlayer Table { get; private set; } = new(server.Address, player, ZONE);

    public int GameId => gameId;

    /// <summary>
    /// Makes a guest and reserves a seat for them, at the table of <paramref name="beside"/> or, if that is null, at a new table. New
    /// tables are private by default.
    /// </summary>
    /// <param name="seconds">The time for each bet and turn at a new table.</param>
    public static async Task<BlackjackGuest> Come(
        ServerFixture server, int seat, BlackjackGuest? beside = null, bool isPrivate = true, int seconds = 60)
    {
        if (beside is null) await server.Switch($$"""{"switch":"table","saloonId":4001,"userDecisionTime":{{seconds}}}""");
        var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"seat","userId":{{player.Id}},"seatIndex":{{seat}}}""");
        var join = beside is null
            ? new JsonObject { ["locationId"] = 4001, ["id"] = "", ["buyin"] = 10_000, ["privacyLevel"] = isPrivate ? 1 : 0 }
            : new JsonObject { ["id"] = $"{beside.GameId}", ["buyin"] = 10_000 };
        return new(server, player, int.Parse((await player.Ask("blackjack/play-game-qf", join)).Text("id")));
    }

    public async Task<BlackjackRoomData> Sit(bool topsOff = false)
    {
        await Table.Enter(gameId);
        await Table.Ask(TableRequest.READY_TO_PLAY, new ReadyToPlay { AutoTopoff = topsOff });
        return SocketRecord.Read<BlackjackRoomData>((await Table.Wait(TableCommands.INIT_ROOM)).Payload);
    }

    /// <summary>Closes the guest's connection and joins the table over a new one.</summary>
    public Task<BlackjackRoomData> Return()
    {
        Table.Dispose();
        Table = new(server.Address, player, ZONE);
        return Sit();
    }

    public Task Act(string action, int hand = -1, long chips = 0) =>
        Table.Ask(BlackjackRequest.PROCESS_ACTION, new BlackjackActionRequest { Action = action, HandId = hand, BetAmount = chips });

    public async Task Bet(long chips)
    {
        await Table.Wait(BlackjackCommands.ON_ASK_BET);
        await Act(BlackjackUserDecision.BET, chips: chips);
    }

    public async Task<T> Next<T>(string command) where T : SocketRecord, new() => SocketRecord.Read<T>((await Table.Wait(command)).Payload);

    public async Task<long> Bank() => (await player.Ask("heartbeat/heartbeat")).Member("bank").Long("chips");

    public void Dispose()
    {
        Table.Dispose();
        player.Dispose();
    }
}
