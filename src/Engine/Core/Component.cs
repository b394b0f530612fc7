namespace Quillfern.Engine;

/// <summary>Behaviour attached to a node. It is enabled, disabled and destroyed together with the node.</summary>
public abstract class Component : Live
{
    private Node? m_Node;

    public Node Node
    {
        get => m_Node ?? throw new InvalidOperationException($"{GetType().Name} has no node yet.");
        internal set => m_Node = value;
    }

    public bool HasNode => m_Node is not null;
    private protected override bool MayLive => Node.IsActiveInTree;
}
