using System.Collections.Concurrent;
using System.Text.Json;
using Quillfern.Engine;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Net.Http;

/// <summary>The handlers of results that no command has asked for, such as the progress of missions.</summary>
internal sealed class ResultListeners
{
    private readonly ConcurrentDictionary<string, Listeners> m_All = [];

    public void Add<T>(Action<T> take) where T : HttpResult, new() =>
        ((Listeners<T>)m_All.GetOrAdd(new T().Name, static _ => new Listeners<T>())).Taken += take;

    public void Clear() => m_All.Clear();

    /// <summary>Whether results with this name have listeners.</summary>
    public bool Has(string name) => m_All.ContainsKey(name);

    /// <summary>
    /// Reads a result outside the game thread. Returns an action that calls the listeners, and that has to run on the game thread. Null if
    /// the result has no listeners.
    /// </summary>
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
