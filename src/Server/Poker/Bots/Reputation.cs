namespace Quillfern.Server.Poker.Bots;

/// <summary>What the village has seen somebody do.</summary>
public sealed class Reputation
{
    /// <summary>Goes all in before the flop.</summary>
    public Habit Pushes { get; } = new(1.2);

    /// <summary>Raises before the flop.</summary>
    public Habit Raises { get; } = new(0.3);

    /// <summary>Pays to see more.</summary>
    public Habit Stays { get; } = new(0.25);

    /// <summary>Bets or raises after the flop.</summary>
    public Habit Bets { get; } = new(0.25);
}

/// <summary>Word gets round: what one villager has seen of somebody, all of them know this evening, at whatever table he sits down.</summary>
public sealed class Gossip
{
    private const int MOST = 500;

    private readonly Dictionary<int, Reputation> m_Known = [];
    private readonly Queue<int> m_Order = [];

    public Reputation Of(int player)
    {
        if (m_Known.TryGetValue(player, out var known)) return known;
        if (m_Order.Count == MOST) m_Known.Remove(m_Order.Dequeue());
        m_Order.Enqueue(player);
        return m_Known[player] = new();
    }
}
