using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Shared.Players;

/// <summary>A player's connection to one table.</summary>
public sealed class TablePlayer(string address, HttpPlayer player, string zone = "Pokerzone") : LinePlayer(address, player, zone)
{
    public int GameId { get; private set; }

    public int Seat { get; private set; } = -1;

    /// <summary>The last turn that a test has waited for.</summary>
    public PokerTurnStartData Turn { get; set; } = new();

    /// <summary>Logs in and joins the table's room.</summary>
    public async Task Enter(int gameId)
    {
        GameId = gameId;
        await LogIn();
        await Ask(TableRequest.JOIN_ROOM, new JoinRoomRequest { RoomId = $"{gameId}" });
        await Wait(TableCommands.ON_ROOM_JOINED);
    }

    /// <summary>Logs in and sits down at a poker table.</summary>
    public async Task<PokerRoomData> Sit(int gameId, bool topsOff = false)
    {
        await Enter(gameId);
        await Ask(TableRequest.READY_TO_SIT, new ReadyToSit { AutoTopoff = topsOff });
        var room = SocketRecord.Read<PokerRoomData>((await Wait(TableCommands.INIT_ROOM)).Payload);
        Seat = room.seatIndex;
        await Ask(TableRequest.REQUEST_SEAT, new SeatRequest());
        await Ping();
        return room;
    }

    public Task Act(PokerPlayer.Action action, long value = 0) => Ask(TableRequest.MOVE, new MoveRequest { Action = action, Value = value });

    /// <summary>Checks and calls until a hand is over.</summary>
    /// <param name="thinking">Milliseconds before each move.</param>
    public async Task<PokerDevideWinningsData> CallToTheEnd(int thinking = 0)
    {
        while (true)
        {
            var message = await NextCall();
            if (message.Command == TableCommands.ON_DEVIDE_WINNINGS) return SocketRecord.Read<PokerDevideWinningsData>(message.Payload);
            if (message.Command != TableCommands.ON_TURN_START || message.Payload.Int("index") != Seat) continue;
            if (thinking > 0) await Task.Delay(thinking);
            await Act(PokerPlayer.Action.CALL);
        }
    }

    /// <summary>Returns the code of the next error.</summary>
    public async Task<int> Error() => JsonText.Parse(SocketRecord.Read<ErrorNotice>((await Wait(TableCommands.ON_ERROR)).Payload).Json).Int("code");
}
