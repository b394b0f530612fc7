using System.Text.Json.Nodes;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Cups;

/// <summary>A player at a cup's table, with villagers on all other seats. No hand begins before the test says so.</summary>
internal sealed class CupTable(ServerFixture server, HttpPlayer player, TablePlayer line) : IDisposable
{
    public HttpPlayer Player => player;

    public TablePlayer Line { get; private set; } = line;

    /// <summary>The experience that the player has gained for their final place in the cup.</summary>
    public int PlaceXp => Line.Received
        .Where(static message => message.Command == TableCommands.ON_XP_GAINED)
        .Select(static message => SocketRecord.Read<XpData>(message.Payload))
        .Single(static gain => gain.xpForPlacement).xpAdded;

    public static async Task<CupTable> Begin(ServerFixture server, int saloon = 2001, long buyIn = 10_000, int? ticket = null)
    {
        var table = await Sit(server, saloon, buyIn, ticket);
        await table.Line.Wait(TournamentCommands.ON_ENTRY_FEE);
        return table;
    }

    /// <param name="ticket">An item that the player gets instead of chips; null for chips.</param>
    public static async Task<CupTable> Sit(ServerFixture server, int saloon = 2001, long buyIn = 10_000, int? ticket = null)
    {
        await server.Switch("""{"switch":"bots","perTable":8,"break":true}""");
        var player = await server.NewGuest();
        // No cup brings enough experience to complete this level, so no new level changes the player's chips.
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":28}""");
        if (ticket is not null)
        {
            await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":0}""");
            await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ticket}}}""");
        }
        await server.Switch($$"""{"switch":"seat","userId":{{player.Id}},"seatIndex":0}""");
        var table = new CupTable(server, player, new(server.Address, player));
        await table.Line.Sit(await table.Ask(new() { ["locationId"] = saloon, ["buyin"] = buyIn }));
        return table;
    }

    /// <summary>Asks for a seat and returns the table's number.</summary>
    public async Task<int> Ask(JsonObject join) => (await player.Ask("poker/play-game", join)).Int("id");

    public async Task<long> Chips() => (await server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}"""))["chips"]!.GetValue<long>();

    /// <summary>
    /// Lets everybody go all in at once: the player with a pair of kings, the next seat with a pair of aces, or of deuces if the player
    /// wins.
    /// </summary>
    public async Task PlayOneHand(long[] stacks, bool wins)
    {
        var moves = string.Join(',', stacks.Index().Skip(1).Select(static seat => $"[{seat.Index},4,{seat.Item - (seat.Index == 1 ? 100 : 0)}]"));
        // Cards are dealt from the seat after the button, which is the last seat.
        string[] cards =
        [
            .. ((string[])["Kc", wins ? "2c" : "Ac", "3c", "4c", "5c", "6c", "3s", "4s", "5s"]).Take(stacks.Length),
            .. ((string[])["Kd", wins ? "2d" : "Ad", "8d", "9d", "Td", "3d", "4h", "5h", "2h"]).Take(stacks.Length), "7h 7s Jh Qs 6h",
        ];
        await server.Switch($$"""
            {"switch":"hand","gameId":{{Line.GameId}},"button":{{stacks.Length - 1}},"stacks":[{{string.Join(',', stacks)}}],
             "cards":"{{string.Join(' ', cards)}}","moves":[{{moves}}]}
            """);
        await server.Switch("""{"switch":"bots","break":false}""");
    }

    /// <summary>Goes all in in every hand until the player gets the result.</summary>
    public async Task<TournamentResultBaseData> PlayToTheEnd()
    {
        while (true)
        {
            var message = await Line.NextCall();
            if (message.Command == TournamentCommands.ON_SIT_N_GO_RESULT) return SocketRecord.Read<SitNGoResultData>(message.Payload);
            if (message.Command == TournamentCommands.ON_SPIN_AND_PLAY_RESULT) return SocketRecord.Read<SpinAndPlaySpinData>(message.Payload);
            if (message.Command == TableCommands.ON_TURN_START && message.Payload.Int("index") == Line.Seat)
                await Line.Act(PokerPlayer.Action.RAISE, SocketRecord.Read<PokerTurnStartData>(message.Payload).ChipsAmount);
        }
    }

    /// <summary>Reconnects the player.</summary>
    public async Task<PokerRoomData> ComeBack()
    {
        var game = Line.GameId;
        Line.Dispose();
        Line = new(server.Address, player);
        return await Line.Sit(await Ask(new() { ["id"] = $"{game}", ["buyin"] = -1 }));
    }

    public void Dispose()
    {
        Line.Dispose();
        player.Dispose();
    }
}
