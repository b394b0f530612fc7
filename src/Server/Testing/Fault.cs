using System.Text.Json;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;

namespace Quillfern.Server.Testing;

/// <summary>Something that goes wrong on purpose, as often as a test has asked for it.</summary>
public sealed class Fault(JsonElement order)
{
    private readonly TaskCompletionSource m_Release = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly TimeSpan m_End = order.Has("seconds") ? Uptime.Now + TimeSpan.FromSeconds(order.Double("seconds")) : TimeSpan.MaxValue;

    public JsonElement Order => order;

    public string Kind => order.Text("switch");

    /// <summary>Null for always.</summary>
    public int? TimesLeft { get; set; } = order.Has("times") ? order.Int("times") : null;

    /// <summary>Ends when the test lets go, or when the time is over.</summary>
    public Task Released => m_End == TimeSpan.MaxValue ? m_Release.Task : Task.WhenAny(m_Release.Task, Task.Delay(m_End - Uptime.Now));

    public void Release() => m_Release.TrySetResult();

    /// <param name="name">A path of HTTP or a command of a table. What the order doesn't name fits always.</param>
    public bool Fits(string kind, bool isHttp, string name, int player)
    {
        var (own, other) = isHttp ? ("path", "command") : ("command", "path");
        return Kind == kind && TimesLeft != 0 && Uptime.Now < m_End && !order.Has(other)
            && order.Text("where", isHttp ? "http" : "socket") == (isHttp ? "http" : "socket")
            && order.Text(own, name) == name && order.Int("userId", player) == player;
    }
}
