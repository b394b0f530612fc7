namespace Quillfern.Server.Core;

/// <summary>
/// Lets things happen again only after a pause, separately for each key. Pauses are forgotten when the server ends; <see cref="Rations"/>
/// are stored.
/// </summary>
internal sealed class Pauses<TKey>(ServerClock clock, long seconds) where TKey : notnull
{
    private readonly Dictionary<TKey, long> m_Last = [];

    public bool AreOver(TKey key) => !m_Last.TryGetValue(key, out var last) || clock.HasCome(clock.Due(last, seconds));

    /// <summary>Begins a new pause. Returns false if the last one isn't over.</summary>
    public bool TryBegin(TKey key)
    {
        if (!AreOver(key)) return false;
        m_Last[key] = clock.Seconds;
        return true;
    }
}
