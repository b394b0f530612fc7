namespace Quillfern.Server.Villagers;

/// <summary>What the villagers have seen a player do.</summary>
public sealed class Reputation
{
    /// <summary>How often the player goes all in before the flop.</summary>
    public Habit Pushes { get; } = new(1.2);

    /// <summary>How often the player raises before the flop.</summary>
    public Habit Raises { get; } = new(0.3);

    /// <summary>How often the player calls a bet.</summary>
    public Habit Stays { get; } = new(0.25);

    /// <summary>How often the player bets or raises after the flop.</summary>
    public Habit Bets { get; } = new(0.25);
}

/// <summary>The reputations of the players. All villagers share them at all tables, until the server restarts.</summary>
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
