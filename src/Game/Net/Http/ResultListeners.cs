using System.Text.Json;
using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Net.Http;

/// <summary>Who takes the results that come beside the one that was asked for, such as the progress of missions.</summary>
internal sealed class ResultListeners
{
    private readonly Dictionary<string, Action<JsonElement>> m_All = [];

    public void Add<T>(Action<T> take) where T : HttpResult, new()
    {
        var name = new T().Name;
        m_All[name] = m_All.GetValueOrDefault(name) + (result => take(HttpRecord.Read<T>(result)));
    }

    public void Clear() => m_All.Clear();

    public void Tell(JsonElement result)
    {
        if (!m_All.TryGetValue(result.Text("cmd"), out var takers)) return;
        foreach (var take in Delegate.EnumerateInvocationList(takers))
        {
            try
            {
                take(result);
            }
            catch (Exception fault)
            {
                Log.Error($"The result {result.Text("cmd")} is taken by nobody.", fault);
            }
        }
    }
}
