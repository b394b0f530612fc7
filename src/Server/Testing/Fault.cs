using System.Text.Json;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;

namespace Quillfern.Server.Testing;

/// <summary>Something that goes wrong on purpose, as often as a test has asked for it.</summary>
public sealed class Fault(JsonElement order, ServerClock clock)
{
    private readonly TaskCompletionSource m_Release = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly TimeSpan m_End = order.Has("seconds") ? clock.Uptime + TimeSpan.FromSeconds(order.Double("seconds")) : TimeSpan.MaxValue;

    public JsonElement Order => order;

    public string Kind => order.Text("switch");

    /// <summary>How many more times the fault happens, null for always.</summary>
    public int? TimesLeft { get; set; } = order.Has("times") ? order.Int("times") : null;

    /// <summary>Completes when the test releases the fault, or its time is over.</summary>
    public Task Released => m_End == TimeSpan.MaxValue ? m_Release.Task : Task.WhenAny(m_Release.Task, clock.Pause(m_End - clock.Uptime));

    public void Release() => m_Release.TrySetResult();

    /// <param name="name">
    /// The path of an HTTP request, or the command of a socket message. An order without a name fits all of them.
    /// </param>
    public bool Fits(string kind, bool isHttp, string name, int player)
    {
        var (own, other) = isHttp ? ("path", "command") : ("command", "path");
        return Kind == kind && TimesLeft != 0 && clock.Uptime < m_End && !order.Has(other)
            && order.Text("where", isHttp ? "http" : "socket") == (isHttp ? "http" : "socket")
            && order.Text(own, name) == name && order.Int("userId", player) == player;
    }
}
