using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Community;

/// <summary>A copy of the player's own row at the bottom of a long list, visible while the row itself is scrolled out of sight.</summary>
internal sealed class OwnRowBelow : Node
{
    private const float SECONDS = 0.1f, RISE = 60, EDGE = 10;

    private readonly ScrollWell m_Well;
    private readonly Node m_Own;
    private bool m_IsInSight = true;

    public OwnRowBelow(ScrollWell well, Node own, Node copy)
    {
        (m_Well, m_Own, Name) = (well, own, "OwnRowBelow");
        (Anchor, Alpha, Interactable, Y) = (Anchors.Bottom, 0, false, -RISE);
        Size = copy.Size;
        copy.Stretch = 0;
        Add(copy);
    }

    protected override void OnCreate()
    {
        m_Well.View.Moved += Refresh;
        m_Well.Foot = 0;
    }

    protected override void OnStart() => this.ActionOnEndOfFrames(Refresh, 2);

    private void Refresh(System.Numerics.Vector2 moved) => Refresh();

    private void Refresh()
    {
        if (m_Own.IsDestroyed || m_Well.View.Shows(m_Own) == m_IsInSight) return;
        m_IsInSight = !m_IsInSight;
        Interactable = !m_IsInSight;
        // Aligns the copy with the other rows.
        (X, Size) = (Parent!.ToLocal(m_Own.ToWorld(m_Own.Box.Centre)).X - Parent.Box.Centre.X, m_Own.Box.Size);
        m_Well.Foot = m_IsInSight ? 0 : Size.Y + EDGE;
        this.TweenAlpha(m_IsInSight ? 0 : 1, SECONDS, Ease.Linear).Replacing();
        this.TweenY(m_IsInSight ? -RISE : EDGE, SECONDS, m_IsInSight ? Ease.InQuad : Ease.OutQuad).Replacing();
    }
}
