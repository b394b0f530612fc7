using System.Collections.Concurrent;
using System.Text.Json;
using Quillfern.Engine;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Net.Http;

/// <summary>Who takes the results that come beside the one that was asked for, such as the progress of missions.</summary>
internal sealed class ResultListeners
{
    private readonly ConcurrentDictionary<string, Listeners> m_All = [];

    public void Add<T>(Action<T> take) where T : HttpResult, new() =>
        ((Listeners<T>)m_All.GetOrAdd(new T().Name, static _ => new Listeners<T>())).Taken += take;

    public void Clear() => m_All.Clear();

    /// <summary>Reads a result away from the game thread. On it, the returned action hands it over. Null when nobody wants it.</summary>
    public Action? Read(JsonElement result) => m_All.GetValueOrDefault(result.Text("cmd"))?.Read(result);

    private abstract class Listeners
    {
        public abstract Action Read(JsonElement result);
    }

    private sealed class Listeners<T> : Listeners where T : HttpResult, new()
    {
        public event Action<T>? Taken;

        public override Action Read(JsonElement result)
        {
            var record = HttpRecord.Read<T>(result);
            return () => Taken.Raise(record);
        }
    }
}
