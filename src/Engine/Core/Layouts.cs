namespace Quillfern.Engine;

/// <summary>Collects the nodes that must place their children again, and lets them do so before they are drawn, inner ones first.</summary>
internal sealed class Layouts
{
    private const int MOST_PASSES = 4;

    private readonly HashSet<Node> m_Changed = [];
    private readonly List<(int Depth, Node Node)> m_Order = [];

    public void Add(Node node) => m_Changed.Add(node);

    public void Run()
    {
        // Placing children may change sizes on which an outer node depends, so a few passes are allowed. Nodes that still wait after the
        // last pass are arranged in the next frame.
        for (var pass = 0; pass < MOST_PASSES && m_Changed.Count > 0; pass++)
        {
            m_Order.Clear();
            foreach (var node in m_Changed) m_Order.Add((DepthOf(node), node));
            m_Changed.Clear();
            m_Order.Sort(static (a, b) => b.Depth.CompareTo(a.Depth));
            foreach (var (_, node) in m_Order)
                if (node.IsActiveInTree) Live.Guard(node, static live => ((Node)live).Arrange());
        }
    }

    private static int DepthOf(Node node)
    {
        var depth = 0;
        for (var above = node.Parent; above is not null; above = above.Parent) depth++;
        return depth;
    }
}
