using System.Numerics;

namespace Quillfern.Engine.Ui;

internal static class Placing
{
    public static bool IsWide(this Node node) => node.AnchorMin.X != node.AnchorMax.X;
    public static bool IsTall(this Node node) => node.AnchorMin.Y != node.AnchorMax.Y;

    /// <summary>
    /// Returns the size that the parent needs to hold a node. It is 0 in a direction in which the node stretches with the parent.
    /// </summary>
    public static Vector2 Needs(this Node node)
    {
        var extent = node.Extent;
        return new Vector2(node.IsWide() ? 0 : extent.X, node.IsTall() ? 0 : extent.Y);
    }

    /// <summary>
    /// Places a node's upper left corner at a distance from its parent's upper left corner, whatever the node's anchor and pivot are. In a
    /// direction in which the node stretches with the parent, the node isn't moved.
    /// </summary>
    public static void PlaceFromTopLeft(this Node node, Vector2 distance)
    {
        var outer = node.Parent?.Box ?? default;
        var corner = new Vector2(outer.Left + distance.X, outer.Top - distance.Y);
        var anchor = outer.Corner + outer.Size * node.AnchorMin;
        var place = corner + node.Extent * new Vector2(node.Pivot.X, node.Pivot.Y - 1) - anchor;
        node.Position = new Vector2(node.IsWide() ? node.X : place.X, node.IsTall() ? node.Y : place.Y);
    }

    public static void SetExtent(this Node node, Vector2 extent) => node.Size += extent - node.Extent;
}
