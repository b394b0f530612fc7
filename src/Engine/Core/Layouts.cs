namespace Quillfern.Engine;

/// <summary>Arranging nodes whose children have changed, placed once per frame, inner ones first.</summary>
internal sealed class Layouts
{
    private const int MOST_PASSES = 4;

    private readonly HashSet<Node> m_Changed = [];
    private readonly List<(int Depth, Node Node)> m_Order = [];

    public void Add(Node node) => m_Changed.Add(node);

    public void Run()
    {
        // Placing children may change sizes that an outer node has looked at, so a few passes are allowed. What has not settled by then
        // goes on in the next frame.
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
