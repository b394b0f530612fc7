using System.Net.Sockets;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Shared.Players;

/// <summary>Simulated players at a table whose server is killed at any moment. Their chips are counted afterwards.</summary>
public sealed class KilledTable : IDisposable
{
    private const int PLAYERS = 3;
    private const long BUY_IN = 20_000;
    private const long ALL = 50_000;

    private readonly ServerProcess m_Server = new();
    private readonly List<HttpPlayer> m_Players = [];
    private int m_Game;

    /// <summary>Lets the players play for this time, then kills the server.</summary>
    /// <returns>Whether the server was killed during a hand.</returns>
    /// <exception cref="InvalidDataException">
    /// After the kill, a player's chips differ from those before the unfinished hand, or the chips of all players together have changed.
    /// </exception>
    public async Task<bool> Play(TimeSpan time)
    {
        var handsBefore = m_Players.ToDictionary(player => player.Id, player => m_Server.Stored(player.Id).Hands);
        await m_Server.Start();
        await m_Server.Switch("""{"switch":"bots","perTable":0,"pauses":false}""");
        while (m_Players.Count < PLAYERS) m_Players.Add(m_Server.NewPlayer());
        var tables = new List<TablePlayer>();
        foreach (var player in m_Players) tables.Add(await Sit(player));

        var playing = Task.WhenAll(tables.Select(PlayOn));
        await Task.Delay(time);
        m_Server.Kill();
        await playing;
        return Check([.. tables.Select(table => (table, handsBefore.GetValueOrDefault(table.Player.Id)))]);
    }

    public void Dispose()
    {
        m_Server.Dispose();
        foreach (var player in m_Players) player.Dispose();
    }

    private async Task<TablePlayer> Sit(HttpPlayer player)
    {
        if (player.Id == 0) await player.LogIn();
        var game = await player.Ask("poker/play-game", m_Game == 0
            ? new() { ["locationId"] = 1001, ["buyin"] = BUY_IN }
            : new() { ["id"] = $"{m_Game}", ["buyin"] = BUY_IN });
        m_Game = game.Int("id");
        var table = new TablePlayer(m_Server.Address, player);
        await table.Sit(m_Game);
        return table;
    }

    private static async Task PlayOn(TablePlayer table)
    {
        using (table)
            try
            {
                while (true) await table.CallToTheEnd(thinking: 3);
            }
            catch (Exception fault) when (fault is EndOfStreamException or SocketException) { }
    }

    private bool Check((TablePlayer Table, long HandsBefore)[] players)
    {
        var sum = 0L;
        var inHand = false;
        foreach (var (table, handsBefore) in players)
        {
            var (chips, hands) = m_Server.Stored(table.Player.Id);
            sum += chips;
            // The player's stack before each hand in which they got cards.
            long[] stacks = [.. table.Received.Where(message => message.Command == TableCommands.ON_NEWHAND_STARTED)
                .Select(message => SocketRecord.Read<PokerNewHandData>(message.Payload).playerData[table.Seat].chips).Where(stack => stack > 0)];
            var finished = hands - handsBefore;
            if (finished >= stacks.Length) continue;
            inHand = true;
            if (chips != ALL - BUY_IN + stacks[finished])
                throw new InvalidDataException($"Player {table.Player.Id} has {chips} chips; before the hand it was {ALL - BUY_IN + stacks[finished]}.");
        }
        return sum == ALL * PLAYERS ? inHand : throw new InvalidDataException($"All have {sum} chips together.");
    }
}
