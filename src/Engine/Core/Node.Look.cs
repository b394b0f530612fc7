using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;

namespace Quillfern.Engine;

/// <summary>How a node and all under it are drawn and whether they answer the pointer.</summary>
public partial class Node
{
    /// <summary>Opacity, 0 to 1. It also applies to everything under the node, multiplied with the opacity there.</summary>
    public float Alpha { get; set; } = 1;

    /// <summary>How grey the node and everything under it are drawn: 0 keeps their colours, 1 removes them.</summary>
    public float Grey { get; set; }

    /// <summary>Whether the children are cut off at the edges of the node's box. Those in another layer aren't.</summary>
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

    /// <summary>
    /// The pause in which the node and everything under it ignore presses, although Tab, the wheel and drags reach them. Null if there is no
    /// such pause.
    /// </summary>
    public Haste? Haste { get; init; }

    /// <summary>
    /// Whether Tab reaches the controls under the node before all others. Several such nodes follow each other in the order of the tree.
    /// </summary>
    public bool TakesFocusFirst { get; set; }

    /// <summary>
    /// The control with which the player has chosen what the controls under the node act on. Tab goes from there to them. A player who only
    /// begins with Tab reaches them in their usual order.
    /// </summary>
    public Node? TakesFocusAfter { get; set; }

    /// <summary>
    /// Whether the cursor stays in the text field when the player presses something under the node, so that they can go on writing.
    /// </summary>
    public bool LeavesCursor { get; init; }

    /// <summary>Whether the node is a window. Until the window closes, Tab goes on where the player last had the focus in it.</summary>
    public bool IsWindow { get; init; }

    /// <summary>Whether the node catches the pointer, so that nothing behind it is reached.</summary>
    public bool MeetsPointer { get; set; }

    /// <summary>
    /// The layer in which the node is drawn, wherever the node is in the tree. Nodes of a higher layer cover those of a lower one. Null:
    /// the layer of its parent.
    /// </summary>
    public Layer? Layer { get; set; }

    /// <summary>Whether any part of the node can be visible now. If not, neither the node nor anything under it is drawn.</summary>
    public virtual bool IsInSight => true;

    /// <summary>Draws the node without its children, in its own space: the origin is at the pivot, and y points up.</summary>
    protected internal virtual void Draw(Painter painter) { }

    /// <summary>Draws what lies over the children.</summary>
    protected internal virtual void DrawOver(Painter painter) { }

    /// <summary>Whether the node covers a point of its own space. Decides which node the pointer reaches.</summary>
    public virtual bool Covers(Vector2 local) => Box.Contains(local);

    /// <summary>The size that the node needs to show all its content. Nodes that don't calculate it return their actual size.</summary>
    public virtual Vector2 PreferredSize => Extent;

    /// <summary>Places the children. Called before drawing, inner nodes first, for example after <see cref="LayoutChanged"/>.</summary>
    protected internal virtual void Arrange() { }

    /// <summary>Whether the node places its children in <see cref="Arrange"/>.</summary>
    protected internal virtual bool Arranges => false;

    /// <summary>Makes this node and all its parents place their children again before the next frame is drawn.</summary>
    public void LayoutChanged()
    {
        if (!IsActiveInTree && Parent is not { IsActiveInTree: true }) return;
        for (var node = this; node is not null; node = node.Parent)
            if (node.Arranges) Stage.Current.Layouts.Add(node);
    }

    /// <summary>Places the children immediately, inner nodes first, instead of waiting for the next frame.</summary>
    public void ArrangeNow()
    {
        foreach (var child in m_Children)
            if (child.Active) child.ArrangeNow();
        if (Arranges) Arrange();
    }
}
