using System.Numerics;

namespace Quillfern.Engine.Ui;

internal static class Placing
{
    /// <summary>Puts a node's upper left corner at a distance from its parent's, whatever its anchor and pivot are.</summary>
    public static void PlaceFromTopLeft(this Node node, Vector2 distance)
    {
        var outer = node.Parent?.Box ?? default;
        var corner = new Vector2(outer.Left + distance.X, outer.Top - distance.Y);
        var anchor = outer.Corner + outer.Size * node.AnchorMin;
        node.Position = corner + node.Extent * new Vector2(node.Pivot.X, node.Pivot.Y - 1) - anchor;
    }

    public static void SetExtent(this Node node, Vector2 extent) => node.Size += extent - node.Extent;
}
