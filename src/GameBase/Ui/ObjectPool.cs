using Quillfern.Engine;

namespace Quillfern.GameBase.Ui;

/// <summary>A node that an <see cref="ObjectPool{T}"/> uses again instead of creating a new one.</summary>
public interface IGamePoolable
{
    bool InUse { get; set; }

    /// <summary>Called when the node is handed out. Sets <see cref="InUse"/> and prepares the node.</summary>
    void InitPoolable();

    /// <summary>Called when the node is returned. Clears the node and <see cref="InUse"/>.</summary>
    void ResetPoolable();
}

/// <summary>
/// Reuses nodes for views that come and go. Nodes are inactive when they are handed out: the caller places and activates them. When the
/// hard limit is reached, the pool takes back nodes that are still in use, in the order in which they were created, without telling their
/// users.
/// </summary>
public sealed class ObjectPool<T>(Node parent, Func<T> pooledObject, bool allowGrowth = true, int? hardGrowthLimit = null)
    where T : Node, IGamePoolable
{
    private readonly List<T> m_Pool = [];
    private int m_OldestReturnIndex;

    public IReadOnlyList<T> Pool => m_Pool;
    public int AmountOfActiveObjects => m_Pool.Count(static node => node.InUse);

    /// <summary>Creates nodes in advance.</summary>
    public ObjectPool<T> Prewarm(int count)
    {
        while (m_Pool.Count < count) Make();
        return this;
    }

    public T GetObjectFromPool()
    {
        var node = m_Pool.Find(static node => !node.InUse && !node.IsDestroyed) ?? Reclaim();
        if (node is null && !allowGrowth)
            throw new InvalidOperationException(
                $"The Object Pool cannot provide or instantiate a new {typeof(T).Name} as growth has been disabled for this pool "
                + "and all existing objects are in use.");
        node ??= Make();
        node.InitPoolable();
        return node;
    }

    public void Return(T target)
    {
        target.Active = false;
        target.ResetPoolable();
    }

    public void ReturnAllToPool()
    {
        m_Pool.RemoveAll(static node => node.IsDestroyed);
        foreach (var node in m_Pool) Return(node);
    }

    private T? Reclaim()
    {
        if (hardGrowthLimit != m_Pool.Count || m_Pool.Count == 0) return null;
        if (m_OldestReturnIndex >= m_Pool.Count) m_OldestReturnIndex = 0;
        var node = m_Pool[m_OldestReturnIndex++];
        Return(node);
        return node;
    }

    private T Make()
    {
        var node = pooledObject();
        node.Name += $"_{m_Pool.Count}";
        node.Active = false;
        parent.Add(node);
        m_Pool.Add(node);
        return node;
    }
}
