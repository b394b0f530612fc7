using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Tables;

/// <summary>Who takes the commands of open tables that are none of their game.</summary>
internal sealed class TableListeners
{
    private readonly Dictionary<string, Action<BaseGame, SocketObject>> m_All = [];
    private readonly HashSet<string> m_AtOnce = [];

    /// <inheritdoc cref="GamesController.Listen"/>
    public void Add<T>(string command, Action<BaseGame, T> take, bool atOnce) where T : SocketRecord, new()
    {
        m_All[command] = m_All.GetValueOrDefault(command) + ((game, payload) => take(game, SocketRecord.Read<T>(payload)));
        if (atOnce) m_AtOnce.Add(command);
    }

    public void Clear() => m_All.Clear();

    public void Tell(BaseGame game, string command, SocketObject payload)
    {
        if (!m_All.TryGetValue(command, out var takers)) Log.Debug($"Nobody knows the table command {command}.");
        else if (m_AtOnce.Contains(command)) takers.Raise(game, payload);
        else game.Table.Queue.WhenShown(() => takers.Raise(game, payload));
    }
}
