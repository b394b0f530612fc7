using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine;

/// <summary>How a node and all under it are drawn and whether they answer the pointer.</summary>
public partial class Node
{
    /// <summary>Opacity of the node and all under it; nested ones multiply.</summary>
    public float Alpha { get; set; } = 1;

    /// <summary>How much colour is taken out of the node and all under it, 0 to 1.</summary>
    public float Grey { get; set; }

    /// <summary>Cuts off what stands out of the node's box.</summary>
    public bool Clips { get; set; }

    /// <summary>False: neither the node nor anything under it answers pointer or keys.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Active, and neither switched off itself nor by one above.</summary>
    public bool AnswersInput
    {
        get
        {
            for (var node = this; node is not null; node = node.Parent)
                if (!node.Interactable) return false;
            return IsActiveInTree;
        }
    }

    /// <summary>Whether the pointer meets this node, instead of what lies under it.</summary>
    public bool MeetsPointer { get; set; }

    /// <summary>Drawn with this layer, over or under everything of other layers, wherever the node stands. Null: with its parent.</summary>
    public Layer? Layer { get; set; }

    /// <summary>False: the node is where nobody can see it, so neither it nor anything under it is drawn.</summary>
    public virtual bool IsInSight => true;

    /// <summary>Draws the node alone, in its own space: origin at the pivot, y up.</summary>
    protected internal virtual void Draw(Painter painter) { }

    /// <summary>Drawn after the children, for what lies over them.</summary>
    protected internal virtual void DrawOver(Painter painter) { }

    /// <summary>Whether a point of the node's own space belongs to it.</summary>
    public virtual bool Covers(Vector2 local) => Box.Contains(local);

    /// <summary>The size that the node would like, for rows, columns and fitting.</summary>
    public virtual Vector2 PreferredSize => Extent;

    /// <summary>Places the children. Called before drawing, inner nodes first, after <see cref="LayoutChanged"/>.</summary>
    protected internal virtual void Arrange() { }

    /// <summary>True for nodes that place their children.</summary>
    protected internal virtual bool Arranges => false;

    /// <summary>Asks every arranging node above, and this one, to place its children anew before the next picture.</summary>
    public void LayoutChanged()
    {
        if (!IsActiveInTree && Parent is not { IsActiveInTree: true }) return;
        for (var node = this; node is not null; node = node.Parent)
            if (node.Arranges) Stage.Current.Layouts.Add(node);
    }

    /// <summary>Places all children at once, inner nodes first.</summary>
    public void ArrangeNow()
    {
        foreach (var child in m_Children)
            if (child.Active) child.ArrangeNow();
        if (Arranges) Arrange();
    }
}
