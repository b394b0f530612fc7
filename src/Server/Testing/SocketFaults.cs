using System.Collections.Concurrent;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Sockets;

namespace Quillfern.Server.Testing;

/// <summary>Changes, delays or withholds messages that the server sends over sockets, as tests have ordered.</summary>
public sealed class SocketFaults(Faults faults) : IOutgoingFilter
{
    private const int LOW_BYTE_OF_SIZE = 2;

    private readonly ConcurrentDictionary<Connection, int> m_Cuts = [];

    public bool IsActive => faults.HasAny || faults.EditMessage is not null || !m_Cuts.IsEmpty;

    /// <summary>Closes a connection after this many bytes of its next message. Null closes it immediately.</summary>
    public void Cut(Connection connection, int? afterBytes)
    {
        if (afterBytes is { } count) m_Cuts[connection] = count;
        else connection.Cut();
    }

    public async Task Pass(Connection to, Outgoing message, TimeSpan since, Func<ReadOnlyMemory<byte>, Task> send)
    {
        var name = message.Message switch
        {
            ExtensionMessage call => call.Command,
            BuddyMessage said => said.Text,
            SystemMessage system => $"{system.Action}",
            _ => "",
        };
        if (faults.EditMessage is { } edit && message.Message is ExtensionMessage usual)
            message = new(usual with { Payload = edit(name, usual.Payload) }) { Subject = message.Subject };

        Fault? NextFault(string kind) => faults.NextFault(kind, false, name, to.PlayerId);

        if (NextFault("silent") is { } silence) await silence.Released;
        if (NextFault("delay") is { } delay) await faults.Until(since + TimeSpan.FromMilliseconds(delay.Order.Int("milliseconds")));
        if (message.Message is SystemMessage { Action: SystemAction.Login } && NextFault("refuse") is not null) await Refuse(to, send);
        else if (m_Cuts.TryRemove(to, out var count))
        {
            await send(message.Frame.AsMemory(0, Math.Min(count, message.Frame.Length)));
            to.Cut();
        }
        else if (NextFault("hold") is { } hold) _ = SendLater(to, message, hold);
        else await send(NextFault("break") is { } fault ? Break(message, fault.Order.Text("how"), fault.Order.Text("key")) : message.Frame);
    }

    private static async Task Refuse(Connection to, Func<ReadOnlyMemory<byte>, Task> send)
    {
        var refusal = new LoginAnswer { Refusal = LoginRefusal.Token }.ToSocketObject();
        await send(Frame.Write(new SystemMessage(SystemAction.Login, refusal).ToSocketObject()));
        to.Close();
    }

    private static async Task SendLater(Connection to, Outgoing message, Fault hold)
    {
        await hold.Released;
        to.Send(message);
    }

    private static byte[] Break(Outgoing message, string how, string key)
    {
        if (how != "length") return Frame.Write(Spoil(message.Message.ToSocketObject(), key, how == "missing"));
        var frame = Frame.Write(message.Message.ToSocketObject());
        frame[LOW_BYTE_OF_SIZE]++;
        return frame;
    }

    /// <summary>Returns a copy in which a key is missing or has a type that nobody expects, in nested objects as well.</summary>
    private static SocketObject Spoil(SocketObject from, string key, bool isMissing)
    {
        var copy = new SocketObject();
        foreach (var (name, value) in from)
            if (name != key) copy[name] = value.Type == WireType.Object ? Spoil(value.Get<SocketObject>(), key, isMissing) : value;
            else if (!isMissing) copy[name] = new[] { 1.5f };
        return copy;
    }
}
