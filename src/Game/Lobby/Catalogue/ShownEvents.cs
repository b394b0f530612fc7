using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Storage;

namespace Quillfern.Game.Lobby.Catalogue;

/// <summary>
/// Remembers for which event, or for which opening, each table was last on top of the lobby. This is only saved when the player presses
/// something: an event may begin while nobody is there, and the game then often restarts as soon as the player is back.
/// </summary>
internal sealed class ShownEvents : PlayerManager<ShownEvents>
{
    private const string EVENT_SHOWN = "EVENT_TABLE_SHOWN_";

    private readonly Dictionary<string, long> m_Unsaved = [];

    /// <summary>Records an event. Returns false if it is already known.</summary>
    /// <param name="number">The event's number, or the time at which a table of limited time has opened.</param>
    public bool TryAdd(Tournament table, long number)
    {
        var key = EVENT_SHOWN + table.Uid;
        if (m_Unsaved.GetValueOrDefault(key, SaveAndLoadProxy.Instance.LoadLong(key)) == number) return false;
        m_Unsaved[key] = number;
        return true;
    }

    protected override void OnCreate() => HearAny(Pressable.AnyPressed, Save);

    private void Save()
    {
        foreach (var (key, number) in m_Unsaved) SaveAndLoadProxy.Instance.SaveLong(key, number);
        m_Unsaved.Clear();
    }
}
