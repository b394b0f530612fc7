namespace Quillfern.Protocol.Sockets;

/// <summary>A player's buddies, as the server has described them.</summary>
public sealed class BuddyList
{
    private readonly Dictionary<string, Buddy> m_Buddies = [];

    public Buddy? Find(string name) => m_Buddies.GetValueOrDefault(name);

    /// <summary>Returns the buddy with this <see cref="Buddy.Id"/>. Null if nobody has it now.</summary>
    public Buddy? Find(int id) => m_Buddies.Values.FirstOrDefault(buddy => buddy.Id == id);

    /// <summary>Applies a message of the server. Messages about anything else change nothing.</summary>
    /// <returns>All buddies who were added, changed or removed.</returns>
    public IReadOnlyList<Buddy> Apply(SystemMessage message)
    {
        var payload = message.Payload;
        switch (message.Action)
        {
            case SystemAction.BuddyList:
                Buddy[] all = [.. (payload.Array("bl") ?? []).Select(Buddy.Read)];
                Buddy[] gone = [.. m_Buddies.Values.ExceptBy(all.Select(static buddy => buddy.Name), static buddy => buddy.Name)];
                m_Buddies.Clear();
                return [.. gone, .. all.Select(Set)];
            case SystemAction.BuddyAdded:
                return [Set(Buddy.Read(payload["bn"]))];
            case SystemAction.BuddyRemoved:
                return m_Buddies.Remove(payload.Text("bn"), out var removed) ? [removed] : [];
            case SystemAction.BuddyVariables when Find(payload.Text("bn")) is { } buddy:
                return [Set(buddy.With(payload.Array("bv") ?? []))];
            case SystemAction.BuddyOnline when Find(payload.Text("bn")) is { } buddy:
                var id = payload.Byte("o") == 0 ? payload.Int("bi") : Buddy.OFFLINE;
                return id == buddy.Id ? [] : [Set(buddy.With(id))];
            default:
                return [];
        }
    }

    private Buddy Set(Buddy buddy) => m_Buddies[buddy.Name] = buddy;
}
