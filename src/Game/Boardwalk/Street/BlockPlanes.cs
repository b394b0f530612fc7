using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Game.Boardwalk.Street;

/// <summary>The flat parts of a tile's block.</summary>
internal enum BlockPlane
{
    Shadow,
    Back,
    Left,
    Right,
    Front,
    Face,

    /// <summary>The hole that a lifted block leaves in the street.</summary>
    Hole,
}

/// <summary>
/// The layers of the street, in the order in which they are drawn. A layer is drawn for all blocks before the next layer begins.
/// </summary>
internal enum BlockLayer
{
    Shadow,
    Sides,
    Ends,
    Face,
    Colour,
    Words,
}

/// <summary>
/// The position of each plane of each block on the canvas. It is calculated when first needed, and again after the street has moved.
/// </summary>
internal sealed class BlockPlanes(StreetPlan plan)
{
    /// <summary>The sizes of the drawings for the upper face of a block and for each of its sides.</summary>
    public static readonly Vector2 Face = new(300, 420), Side = new(300, 84);

    private const float SPREAD_OF_SHADOW = 1.5f;
    private const int PLANES = (int)BlockPlane.Hole + 1;

    private readonly (bool IsKnown, bool IsSeen, Slant Slant)[] m_All = new (bool, bool, Slant)[plan.Count * PLANES];
    private (int Version, Matrix3x2 Space) m_For = (-1, default);

    public void Update(int version, in Matrix3x2 space)
    {
        if (m_For.Version == version && m_For.Space == space) return;
        m_For = (version, space);
        Array.Clear(m_All);
    }

    public (bool IsKnown, bool IsSeen, Slant Slant) Of(int tile, BlockPlane plane, in Matrix3x2 space)
    {
        ref var known = ref m_All[tile * PLANES + (int)plane];
        if (!known.IsKnown) known = plane switch
        {
            BlockPlane.Shadow => Lying(tile, SPREAD_OF_SHADOW, -StreetPlan.THICKNESS, space),
            BlockPlane.Hole => Lying(tile, 1, -StreetPlan.THICKNESS, space),
            BlockPlane.Face => Lying(tile, 1, 0, space),
            BlockPlane.Back => Standing(tile, new(1, 1), new(-1, 1), space),
            BlockPlane.Left => Standing(tile, new(-1, 1), new(-1, -1), space),
            BlockPlane.Right => Standing(tile, new(1, -1), new(1, 1), space),
            _ => Standing(tile, new(-1, -1), new(1, -1), space),
        };
        return known;
    }

    private (bool, bool, Slant) Lying(int tile, float spread, float height, in Matrix3x2 space) => (true, true, Between(Face, space,
        plan.See(tile, -spread, spread, height).Place, plan.See(tile, spread, spread, height).Place,
        plan.See(tile, spread, -spread, height).Place, plan.See(tile, -spread, -spread, height).Place));

    private (bool, bool, Slant) Standing(int tile, Vector2 from, Vector2 to, in Matrix3x2 space)
    {
        // The sides reach a little above the block, so that the face covers the seam.
        const float SEAM = 0.05f;
        var (a, b) = (plan.See(tile, from.X, from.Y, SEAM).Place, plan.See(tile, to.X, to.Y, SEAM).Place);
        var c = plan.See(tile, to.X, to.Y, SEAM - StreetPlan.THICKNESS).Place;
        var isSeen = (b.X - a.X) * (c.Y - a.Y) < (b.Y - a.Y) * (c.X - a.X);
        return (true, isSeen, isSeen ? Between(Side, space, a, b, c, plan.See(tile, from.X, from.Y, SEAM - StreetPlan.THICKNESS).Place) : default);
    }

    private static Slant Between(Vector2 size, in Matrix3x2 space, Vector2 upperLeft, Vector2 upperRight, Vector2 lowerRight, Vector2 lowerLeft) =>
        Slant.Between(
            new Box(-size / 2, size),
            Vector2.Transform(upperLeft, space),
            Vector2.Transform(upperRight, space),
            Vector2.Transform(lowerRight, space),
            Vector2.Transform(lowerLeft, space));
}
