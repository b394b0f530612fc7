/*
 * Seats a group of players at one table of a running server and lets them play until a token ends
 * it. Sit has to finish before Play, which starts one loop for each seated player. The loops run
 * at the same time and answer the table's messages, and they share the lists of times and errors,
 * so they lock them to add. Read the results after Play has completed, when nothing writes to them
 * any more.
 */
using System.Diagnostics;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Shared.Players;

namespace Quillfern.Load;

/// <summary>The simulated players of one table. They decide without thinking time.</summary>
internal sealed class Crowd(ServerProcess server)
{
    private readonly List<TablePlayer> m_Players = [];

    public IEnumerable<TablePlayer> Players => m_Players;

    /// <summary>Milliseconds between the moment a player sends a move and the table's message about it.</summary>
    public List<double> Times { get; } = [];

    public List<string> Errors { get; } = [];

    public int Hands { get; private set; }

    public async Task Sit(int count)
    {
        var game = 0;
        // One after the other, since the first player asks for a table by its location and the
        // rest need the id from that answer to join the same one.
        for (var i = 0; i < count; i++)
        {
            var player = server.NewPlayer();
            await player.LogIn();
            var answer = await player.Ask("poker/play-game", game == 0
                ? new() { ["locationId"] = 1001, ["buyin"] = 20_000, ["privacyLevel"] = 1 }
                : new() { ["id"] = $"{game}", ["buyin"] = 20_000 });
            game = answer.Int("id");
            var table = new TablePlayer(server.Address, player);
            await table.Sit(game, topsOff: true);
            m_Players.Add(table);
        }
    }

    /// <summary>
    /// The player's id is the seed, so a player with the same id draws the same random numbers in
    /// another run.
    /// </summary>
    public Task Play(CancellationToken end) => Task.WhenAll(m_Players.Select(player => Play(player, new Random(player.Player.Id), end)));

    private async Task Play(TablePlayer player, Random random, CancellationToken end)
    {
        // When the last own move was sent, or 0 if none awaits its message. Resetting it keeps a
        // later move message from being timed against an old start.
        var sent = 0L;
        try
        {
            // The token is only looked at between messages, so a loop ends after the message it is
            // waiting for.
            while (!end.IsCancellationRequested)
            {
                var message = await player.NextCall();
                // Nobody needs this list of received messages, and it would fill the memory.
                player.Received.Clear();
                if (message.Command == TableCommands.ON_ERROR) throw new InvalidDataException(message.Payload.ToJson());
                // Only the first player counts, or a hand would count once for each player who
                // receives the message.
                if (message.Command == TableCommands.ON_DEVIDE_WINNINGS && player == m_Players[0]) Hands++;
                if (message.Payload.Int("index", -1) != player.Seat) continue;
                if (message.Command == TableCommands.ON_MOVE && sent != 0)
                {
                    lock (Times) Times.Add(Stopwatch.GetElapsedTime(sent).TotalMilliseconds);
                    sent = 0;
                }
                if (message.Command != TableCommands.ON_TURN_START) continue;
                sent = Stopwatch.GetTimestamp();
                await Act(player, SocketRecord.Read<PokerTurnStartData>(message.Payload), random);
            }
        }
        catch (Exception fault)
        {
            // A fault ends this player's loop but not the others, and Play still completes
            // normally. Program finds it in Errors.
            lock (Errors) Errors.Add($"Player {player.Player.Id}: {fault.Message}");
        }
    }

    /// <summary>Mostly calls, and sometimes makes a small raise or folds.</summary>
    private static Task Act(TablePlayer player, PokerTurnStartData turn, Random random) => random.Next(10) switch
    {
        0 when turn.MaxRaise >= turn.MinRaise && turn.MinRaise < turn.ChipsAmount / 4 => player.Act(PokerPlayer.Action.RAISE, turn.MinRaise),
        1 when turn.CallAmount > 0 => player.Act(PokerPlayer.Action.FOLD),
        _ => player.Act(PokerPlayer.Action.CALL),
    };
}
