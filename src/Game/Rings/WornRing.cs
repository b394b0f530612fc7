using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Events;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Rings;

/// <summary>The ring that a player wears, beside their portrait. Empty if they wear none.</summary>
public sealed class WornRing : Node
{
    private readonly float m_Size;
    private readonly long m_UserId;
    private (int Ring, long Won) m_Shown = (-1, 0);

    /// <param name="userId">
    /// The player whose ring this is. The node updates itself when that player puts on another ring. 0 if only <see cref="Show"/> changes it.
    /// </param>
    public WornRing(float size, long userId = 0)
    {
        Size = new Vector2(m_Size = size);
        m_UserId = userId;
    }

    public void Show(int ring, long won)
    {
        if (m_Shown == (ring, won) && Children.Count > 0) return;
        m_Shown = (ring, won);
        Clear();
        if (won > 0 && ItemManager.Instance.GetItemData(ring) is { } item) Add(new RingView(item, won, m_Size, showsCount: false));
    }

    protected override void OnCreate() => Hear(UserEvents.OnRingIdChanged, Apply);

    private void Apply(AppearanceUpdateData data)
    {
        if (data.UserId != m_UserId || m_Shown == (data.RingId, data.RingAmount)) return;
        Show(data.RingId, data.RingAmount);
        Scale = new Vector2(0.6f);
        this.TweenScale(1, 0.33f, Ease.OutBack).Replacing();
    }
}

/// <summary>The ring that the logged-in player wears. The node updates itself.</summary>
public sealed class OwnRing(float size) : Node
{
    private readonly WornRing m_Ring = new(size);
    private int m_Worn;

    protected override void OnStart() => Add(m_Ring);

    protected override void OnEnable()
    {
        Hear(RingManager.Instance.Changed, Follow);
        Refresh();
    }

    /// <summary>Shows the new ring. If the player has just put it on, it appears when it has flown here from its popup.</summary>
    private void Follow()
    {
        var before = m_Worn;
        Refresh();
        if (m_Worn == before) return;
        m_Ring.Scale = Vector2.Zero;
        m_Ring.TweenScale(1, 0.33f, Ease.OutBack).Delay(RingEquipPopup.FLIGHT_SECONDS).Replacing();
    }

    private void Refresh()
    {
        m_Worn = RingManager.Instance.Worn;
        m_Ring.Show(m_Worn, RingManager.Instance.WornCount);
    }
}
