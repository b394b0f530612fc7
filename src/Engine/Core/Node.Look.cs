using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine;

/// <summary>How a node and all under it are drawn and whether they answer the pointer.</summary>
public partial class Node
{
    /// <summary>Opacity, 0 to 1. It also applies to everything under the node, multiplied with the opacity there.</summary>
    public float Alpha { get; set; } = 1;

    /// <summary>How much colour is taken out of the node and all under it, 0 to 1.</summary>
    public float Grey { get; set; }

    /// <summary>Whether the children are cut off at the edges of the node's box.</summary>
    public bool Clips { get; set; }

    /// <summary>Whether the node and everything under it may answer the pointer and keys.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Whether the node is active, and <see cref="Interactable"/> is true for it and all its parents.</summary>
    public bool AnswersInput
    {
        get
        {
            for (var node = this; node is not null; node = node.Parent)
                if (!node.Interactable) return false;
            return IsActiveInTree;
        }
    }

    /// <summary>Whether the node catches the pointer, so that nothing behind it is reached.</summary>
    public bool MeetsPointer { get; set; }

    /// <summary>
    /// The layer in which the node is drawn, over or under all of other layers, wherever it is in the tree. Null: the layer of its parent.
    /// </summary>
    public Layer? Layer { get; set; }

    /// <summary>Whether the node is where it can be seen. If not, neither it nor anything under it is drawn.</summary>
    public virtual bool IsInSight => true;

    /// <summary>Draws the node without its children, in its own space: the origin is at the pivot, and y points up.</summary>
    protected internal virtual void Draw(Painter painter) { }

    /// <summary>Draws what lies over the children.</summary>
    protected internal virtual void DrawOver(Painter painter) { }

    /// <summary>Whether a point of the node's own space belongs to it.</summary>
    public virtual bool Covers(Vector2 local) => Box.Contains(local);

    /// <summary>The size that the node would like, for rows, columns and fitting.</summary>
    public virtual Vector2 PreferredSize => Extent;

    /// <summary>Places the children. Called before drawing, inner nodes first, if <see cref="LayoutChanged"/> was called.</summary>
    protected internal virtual void Arrange() { }

    /// <summary>Whether the node places its children in <see cref="Arrange"/>.</summary>
    protected internal virtual bool Arranges => false;

    /// <summary>Has this node and all its parents place their children again before the next picture.</summary>
    public void LayoutChanged()
    {
        if (!IsActiveInTree && Parent is not { IsActiveInTree: true }) return;
        for (var node = this; node is not null; node = node.Parent)
            if (node.Arranges) Stage.Current.Layouts.Add(node);
    }

    /// <summary>Places the children immediately instead of before the next picture, inner nodes first.</summary>
    public void ArrangeNow()
    {
        foreach (var child in m_Children)
            if (child.Active) child.ArrangeNow();
        if (Arranges) Arrange();
    }
}
