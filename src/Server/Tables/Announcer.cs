using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Core;
using Quillfern.Server.Sockets;

namespace Quillfern.Server.Tables;

/// <summary>
/// Sends messages to everybody at a table, no faster than the clients can show them. A player who joins later gets the current state of the
/// table instead of the messages that are still waiting.
/// </summary>
public sealed class Announcer(int room, Func<IEnumerable<Seat>> seats, Pace pace, ServerClock clock)
{
    private const double PAUSE = 0.25;

    private readonly Queue<(List<(TableLine Line, Outgoing Message)> Messages, TimeSpan Pause, bool IsGain)> m_Waiting = [];
    private Task m_Sending = Task.CompletedTask;
    private TimeSpan m_FreeAt;

    /// <summary>Creates a message of a table. Its payload names the table, since clients ignore it otherwise.</summary>
    public static Outgoing Message(int room, string command, SocketRecord record, object? subject = null)
    {
        var payload = record.ToSocketObject();
        payload[TableCommands.SOURCE_ROOM] = $"{room}";
        return new(new ExtensionMessage(command, payload, room)) { Subject = subject };
    }

    /// <summary>Waits until all messages have been sent. The pause after the last one may still be running.</summary>
    public async Task Finish()
    {
        while (!m_Sending.IsCompleted) await m_Sending;
    }

    /// <summary>Waits until all messages have been sent and the pause after the last one is over.</summary>
    public async Task Rest()
    {
        await Finish();
        await UntilFree();
    }

    /// <param name="pause">Seconds before the next message, null for the usual pause.</param>
    public void Send(string command, SocketRecord record, double? pause = null, object? subject = null)
    {
        var message = Message(room, command, record, subject);
        Add(_ => message, pause);
    }

    /// <summary>Sends a message immediately, ahead of the messages that are waiting.</summary>
    public void SendAtOnce(string command, SocketRecord record)
    {
        var message = Message(room, command, record);
        foreach (var seat in seats()) seat.Line?.SendWhenReady(message);
    }

    /// <summary>Sends each player a message of their own, or none if <paramref name="record"/> returns null.</summary>
    public void SendToEach(string command, Func<Seat, SocketRecord?> record, double? pause = null, object? subject = null) =>
        Add(seat => record(seat) is { } own ? Message(room, command, own, subject) : null, pause);

    /// <summary>
    /// Answers a player's request in front of everybody. What the table still has to tell about the hand comes first. But the answer doesn't
    /// wait for the pause after the last message, nor for what the hand has brought.
    /// </summary>
    /// <param name="record">Returns the answer for a player, or null for none.</param>
    public void Answer(string command, Func<Seat, SocketRecord?> record)
    {
        if (m_Waiting.Any(static waiting => !waiting.IsGain))
        {
            SendToEach(command, record, pause: 0);
            return;
        }
        foreach (var seat in seats())
            if (record(seat) is { } own) seat.Line?.SendWhenReady(Message(room, command, own));
    }

    /// <summary>Sends the messages that features have added to a hand.</summary>
    public void Send(PlayedHand played)
    {
        foreach (var (player, command, message) in played.Messages)
            Add(seat => player is null || seat.PlayerId == player ? Message(room, command, message) : null, 0, isGain: true);
    }

    /// <summary>
    /// Immediately sends a player who leaves the messages about what the hand has brought them. The others get such messages after the
    /// winners have been shown.
    /// </summary>
    public void TellGains(TableLine line)
    {
        foreach (var (messages, _, _) in m_Waiting.Where(static waiting => waiting.IsGain))
        {
            foreach (var (_, message) in messages.Where(one => one.Line == line)) line.SendWhenReady(message);
            messages.RemoveAll(one => one.Line == line);
        }
    }

    private void Add(Func<Seat, Outgoing?> message, double? pause, bool isGain = false)
    {
        var messages = (from seat in seats()
                        let line = seat.Line
                        where line is not null
                        let own = message(seat)
                        where own is not null
                        select (line, own)).ToList();
        if (messages.Count == 0) return;
        m_Waiting.Enqueue((messages, TimeSpan.FromSeconds(pause ?? PAUSE), isGain));
        if (m_Sending.IsCompleted) m_Sending = SendAll();
    }

    private async Task SendAll()
    {
        while (m_Waiting.Count > 0)
        {
            await UntilFree();
            var next = m_Waiting.Dequeue();
            foreach (var (line, message) in next.Messages) line.SendWhenReady(message);
            m_FreeAt = clock.Uptime + next.Pause;
        }
    }

    private async Task UntilFree()
    {
        if (pace.HasPauses)
        {
            if (m_FreeAt - clock.Uptime is var wait && wait > TimeSpan.Zero) await clock.Pause(wait);
            return;
        }
        // Without pauses, messages may come faster than some clients can read them. So this waits for slow clients.
        while (seats().Any(static seat => seat.Line is { IsBehind: true })) await clock.Pause(TimeSpan.FromMilliseconds(1));
    }
}
