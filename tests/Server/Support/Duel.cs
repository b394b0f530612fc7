using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Server.Tests.Support;

/// <summary>Players at one table, two in most tests.</summary>
public sealed class Duel(TablePlayer[] players) : IDisposable
{
    public TablePlayer[] Players => players;

    /// <summary>Waits for the next turn at a table of two, and returns the player in turn and the other one.</summary>
    public async Task<(TablePlayer Actor, TablePlayer Other)> NextTurn()
    {
        var turn = SocketRecord.Read<PokerTurnStartData>((await players[0].Wait(TableCommands.ON_TURN_START)).Payload);
        await players[1].Wait(TableCommands.ON_TURN_START, payload => payload.Int("index") == turn.ServerSeatIndex);
        var actor = players.Single(player => player.Seat == turn.ServerSeatIndex);
        actor.Turn = turn;
        return (actor, players.Single(player => player != actor));
    }

    /// <summary>Lets all players call until the next hand is over.</summary>
    public Task PlayHand() => Task.WhenAll(players.Select(player => player.CallToTheEnd()));

    public void Dispose()
    {
        foreach (var player in players)
        {
            player.Dispose();
            player.Player.Dispose();
        }
    }
}
