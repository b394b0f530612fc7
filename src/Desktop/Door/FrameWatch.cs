using System.Text.Json.Nodes;
using Quillfern.Desktop.Drawing;
using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Door;

/// <summary>Collects frame times until /health reads them, and every error that is logged.</summary>
internal sealed class FrameWatch : IDisposable
{
    private const int MOST_FRAMES = 100_000;

    private readonly List<double> m_Milliseconds = new(MOST_FRAMES);
    private readonly List<string> m_Errors = [];
    private long m_Allocated;

    public FrameWatch() => Log.Written.Add(Record);

    public void Add(StageView view)
    {
        if (m_Milliseconds.Count == MOST_FRAMES) return;
        m_Milliseconds.Add(view.Worked.TotalMilliseconds);
        m_Allocated += view.Allocated;
    }

    public JsonObject Collect(string scene)
    {
        m_Milliseconds.Sort();
        var count = m_Milliseconds.Count;
        JsonArray errors;
        lock (m_Errors) errors = [.. m_Errors.Select(static error => JsonValue.Create(error))];
        var health = new JsonObject
        {
            ["frames"] = count,
            ["frameMilliseconds"] = new JsonObject { ["median"] = At(0.5), ["p99"] = At(0.99), ["worst"] = At(1) },
            ["allocatedBytesPerFrame"] = count == 0 ? 0 : m_Allocated / count,
            ["memoryBytes"] = GC.GetTotalMemory(forceFullCollection: true),
            ["scene"] = scene,
            ["errors"] = errors,
        };
        m_Milliseconds.Clear();
        m_Allocated = 0;
        return health;

        double At(double part) => count == 0 ? 0 : Math.Round(m_Milliseconds[(int)((count - 1) * part)], 3);
    }

    public void Dispose() => Log.Written.Remove(Record);

    private void Record(LogLine line)
    {
        if (line.Level != LogLevel.Error) return;
        lock (m_Errors) m_Errors.Add(line.ToString());
    }
}
