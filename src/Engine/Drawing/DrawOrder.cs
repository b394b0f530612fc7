using System.Numerics;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Input;

namespace Quillfern.Engine.Drawing;

/// <summary>
/// Draws the tree from back to front. A node with a layer of its own is drawn, with everything under it, after all lower layers. The same
/// order decides which node the pointer reaches: the one that is drawn last.
/// </summary>
internal sealed class DrawOrder
{
    private readonly record struct Branch(Layer Layer, int Turn, Node Node, float Alpha, float Grey);

    private readonly List<Branch> m_Waiting = [];
    private int m_Turn;

    public void Draw(Node root, Painter painter)
    {
        m_Waiting.Clear();
        m_Turn = 0;
        DrawBranch(root, painter, default, 1, 0);
        while (TakeLowest() is { Node: not null } next) DrawBranch(next.Node, painter, next.Layer, next.Alpha, next.Grey);
    }

    private void DrawBranch(Node node, Painter painter, Layer layer, float alpha, float grey)
    {
        alpha *= node.Alpha;
        if (alpha <= 0.002f || !node.IsInSight) return;
        grey = Math.Max(grey, node.Grey);
        if (node is not Leaning leaning)
        {
            DrawInSight(node, painter, layer, alpha, grey);
            return;
        }
        var slant = painter.Slant;
        painter.Slant = leaning.Slant;
        DrawInSight(node, painter, layer, alpha, grey);
        painter.Slant = slant;
    }

    private void DrawInSight(Node node, Painter painter, Layer layer, float alpha, float grey)
    {
        var children = node.Below;
        // A plain Node only holds other nodes and has nothing to draw.
        var isSeen = node.GetType() != typeof(Node);
        if (isSeen || node.Clips) painter.Enter(node, alpha, grey);
        if (isSeen) Draw(node, painter, under: true, over: children.Length == 0);
        if (children.Length > 0)
        {
            if (node.Clips) painter.PushClip(node.Box);
            foreach (var child in children)
            {
                if (!child.Active) continue;
                if (child.Layer is { } own && own != layer) m_Waiting.Add(new Branch(own, m_Turn++, child, alpha, grey));
                else DrawBranch(child, painter, layer, alpha, grey);
            }
            if (node.Clips) painter.PopClip();
            if (isSeen)
            {
                painter.Enter(node, alpha, grey);
                Draw(node, painter, under: false, over: true);
            }
        }
        node.IsStill = true;
    }

    /// <summary>
    /// Draws one node. If that fails, the fault is logged once and the node hidden, with everything under it, so that the game can go on.
    /// </summary>
    private static void Draw(Node node, Painter painter, bool under, bool over)
    {
        try
        {
            if (under) node.Draw(painter);
            if (over) node.DrawOver(painter);
        }
        catch (Exception fault)
        {
            node.Alpha = 0;
            Log.Error($"{node.Name} can't be drawn and is hidden.", fault);
        }
    }

    private Branch TakeLowest()
    {
        if (m_Waiting.Count == 0) return default;
        var lowest = 0;
        for (var i = 1; i < m_Waiting.Count; i++)
        {
            var (a, b) = (m_Waiting[i], m_Waiting[lowest]);
            if (a.Layer.Height < b.Layer.Height || a.Layer.Height == b.Layer.Height && a.Turn < b.Turn) lowest = i;
        }
        var taken = m_Waiting[lowest];
        m_Waiting.RemoveAt(lowest);
        return taken;
    }

    /// <summary>
    /// Returns the topmost node at a point of the canvas that catches the pointer, or null, and the pause in which a press there is ignored
    /// now, if there is one.
    /// </summary>
    public (Node? Node, Haste? Haste) At(Node root, Vector2 point)
    {
        m_Waiting.Clear();
        m_Turn = 0;
        (Node? Node, Haste? Guard) met = default;
        Meet(root, point, default, ref met);
        while (TakeLowest() is { Node: not null } next) Meet(next.Node, point, next.Layer, ref met);
        return (met.Node, met.Guard ?? Haste.Of(met.Node));
    }

    /// <summary>Finds the topmost node of one layer that catches the pointer at a point, and the pause of a guard over that node.</summary>
    private void Meet(Node node, Vector2 point, Layer layer, ref (Node? Node, Haste? Guard) met)
    {
        // Invisible nodes don't catch the pointer. Visible ones that aren't interactable do, since they still cover what lies under them.
        if (node.Alpha <= 0.002f) return;
        // A node that is still growing may have no width or height yet. Its space then has no point for the pointer's place, and nothing
        // in the node can be seen.
        if (node.World.GetDeterminant() == 0) return;
        if (node is Leaning leaning) point = leaning.Slant.Back(point);
        var inside = node.Covers(node.ToLocal(point));
        if (inside && node.MeetsPointer) met = (node, null);
        if (inside && node is HasteGuard guard) met.Guard = guard.PauseAt(point) ?? met.Guard;
        if (node.Clips && !inside) return;
        var children = node.Children;
        for (var i = 0; i < children.Count; i++)
        {
            var child = children[i];
            if (!child.Active) continue;
            if (child.Layer is { } own && own != layer) m_Waiting.Add(new Branch(own, m_Turn++, child, 1, 0));
            else Meet(child, point, layer, ref met);
        }
    }
}
