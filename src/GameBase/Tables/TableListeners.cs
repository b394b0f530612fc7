/*
 * Keeps handlers by command name in two maps; a dispatch runs one map's handlers immediately and
 * passes the other's to the table's queue, behind the steps waiting there.
 */
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Sockets;

namespace Quillfern.GameBase.Tables;

/// <summary>The handlers for commands that arrive at tables but aren't handled by the table's own game.</summary>
internal sealed class TableListeners
{
    private readonly Dictionary<string, Action<BaseGame, SocketObject>> m_WhenShown = [], m_AtOnce = [];

    /// <inheritdoc cref="GamesController.Listen"/>
    public void Add<T>(string command, Action<BaseGame, T> take, bool atOnce) where T : SocketRecord, new()
    {
        var takers = atOnce ? m_AtOnce : m_WhenShown;
        // A second handler for a command is appended, since adding a delegate to null gives just
        // that delegate.
        takers[command] = takers.GetValueOrDefault(command) + ((game, payload) => take(game, SocketRecord.Read<T>(payload.WithLooseNumbers())));
    }

    public void Clear()
    {
        m_WhenShown.Clear();
        m_AtOnce.Clear();
    }

    public void Dispatch(BaseGame game, string command, SocketObject payload)
    {
        // Both are looked up first, so an at-once handler that calls Add or Clear doesn't change
        // this dispatch.
        var (now, later) = (m_AtOnce.GetValueOrDefault(command), m_WhenShown.GetValueOrDefault(command));
        if (now is null && later is null) Log.Debug($"The table command {command} is unknown.");
        now?.Raise(game, payload);
        // Runs immediately if the queue is idle or closed.
        if (later is not null) game.Table.Queue.WhenShown(() => later.Raise(game, payload));
    }
}
