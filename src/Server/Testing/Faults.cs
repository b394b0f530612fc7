using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;

namespace Quillfern.Server.Testing;

/// <summary>All faults that tests have ordered. Used by many threads.</summary>
public sealed class Faults(ServerClock clock)
{
    private readonly Lock m_Lock = new();
    private readonly List<Fault> m_Faults = [];

    public bool HasAny { get; private set; }

    /// <summary>
    /// Sees each result of a command before it is sent, and may change it. An emptied result isn't sent. Null unless a test needs that.
    /// </summary>
    public Action<JsonObject>? EditResult { get; set; }

    /// <summary>Sees each command over sockets, with its name, and returns what is sent instead. Null unless a test needs that.</summary>
    public Func<string, SocketObject, SocketObject>? EditMessage { get; set; }

    public TimeSpan Uptime => clock.Uptime;

    /// <summary>Waits until this moment of the server's uptime.</summary>
    public Task Until(TimeSpan moment) => clock.Pause(moment > clock.Uptime ? moment - clock.Uptime : TimeSpan.Zero);

    public void Add(JsonElement order)
    {
        lock (m_Lock)
        {
            m_Faults.Add(new(order, clock));
            HasAny = true;
        }
    }

    /// <summary>Sends the answers or messages that are held back for a path or command.</summary>
    public void Release(JsonElement order) => Remove(fault =>
        fault.Kind == "hold" && fault.Order.Text("path") == order.Text("path") && fault.Order.Text("command") == order.Text("command"));

    public void Reset() => Remove(_ => true);

    /// <summary>Returns the fault that has to happen now, and counts it as done. Null for none.</summary>
    public Fault? NextFault(string kind, bool isHttp, string name, int player)
    {
        lock (m_Lock)
        {
            var fault = m_Faults.Find(fault => fault.Fits(kind, isHttp, name, player));
            if (fault is { TimesLeft: > 0 }) fault.TimesLeft--;
            return fault;
        }
    }

    private void Remove(Predicate<Fault> fits)
    {
        lock (m_Lock)
        {
            foreach (var fault in m_Faults.FindAll(fits)) fault.Release();
            m_Faults.RemoveAll(fits);
            HasAny = m_Faults.Count > 0;
        }
    }
}
