namespace Quillfern.Server.Core;

/// <summary>
/// What happens again only after a while, for each key alone. That is forgotten when the server ends; <see cref="Rations"/> remember longer.
/// </summary>
internal sealed class Pauses<TKey>(ServerClock clock, long seconds) where TKey : notnull
{
    private readonly Dictionary<TKey, long> m_Last = [];

    public bool AreOver(TKey key) => !m_Last.TryGetValue(key, out var last) || clock.HasCome(clock.Due(last, seconds));

    /// <summary>False while the pause lasts; otherwise it begins now.</summary>
    public bool TryBegin(TKey key)
    {
        if (!AreOver(key)) return false;
        m_Last[key] = clock.Seconds;
        return true;
    }
}
