using System.Numerics;
using Quillfern.Engine;
using Quillfern.Game.Items;

namespace Quillfern.Game.Rings;

/// <summary>The ring that somebody wears, beside his face. Nothing where he wears none.</summary>
public sealed class WornRing : Node
{
    private readonly float m_Size;
    private (int Ring, long Won) m_Shown = (-1, 0);

    public WornRing(float size) => Size = new Vector2(m_Size = size);

    public void Show(int ring, long won)
    {
        if (m_Shown == (ring, won) && Children.Count > 0) return;
        m_Shown = (ring, won);
        Clear();
        if (won > 0 && ItemManager.Instance.GetItemData(ring) is { } item) Add(new RingView(item, won, m_Size, isLively: false));
    }
}

/// <summary>The player's own one, as it changes.</summary>
public sealed class OwnRing(float size) : Node
{
    private readonly WornRing m_Ring = new(size);

    protected override void OnStart() => Add(m_Ring);

    protected override void OnEnable()
    {
        RingManager.Instance.Changed += Follow;
        Follow();
    }

    protected override void OnDisable() => RingManager.Instance.Changed -= Follow;

    private void Follow() => m_Ring.Show(RingManager.Instance.Worn, RingManager.Instance.WornCount);
}
