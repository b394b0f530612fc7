using System.Numerics;

namespace Quillfern.Game.Boardwalk.Street;

/// <summary>Calculates where each tile appears when the street is turned to a certain place.</summary>
internal sealed class StreetPlan
{
    /// <summary>The size of a tile in units of space.</summary>
    public const float WIDTH = 3, DEPTH = 4.2f, THICKNESS = 0.84f;
    private const float GAP = 0.14f;

    /// <summary>
    /// The depth of the oval as a share of its width, if the street has the usual number of tiles. A shorter street is rounder, since its
    /// tiles would otherwise overlap in the bends.
    /// </summary>
    private const float FLATNESS = 0.29f, USUAL_COUNT = 36;

    private readonly Ring m_Ring;
    private readonly float[] m_Scales;
    private readonly int[] m_Order;
    private readonly Comparison<int> m_FartherFirst;
    private readonly float[] m_Heights;

    public StreetPlan(int tiles)
    {
        Count = tiles;
        m_Ring = new Ring(tiles * (WIDTH + GAP), FLATNESS * Math.Max(1, USUAL_COUNT / tiles));
        (m_Scales, m_Heights) = (new float[tiles], new float[tiles]);
        m_Order = [.. Enumerable.Range(0, tiles)];
        m_FartherFirst = (a, b) => m_Scales[a].CompareTo(m_Scales[b]);
        Look(Camera.AtRest, 0);
    }

    public int Count { get; }
    public Camera Camera { get; private set; }
    public float Centre { get; private set; }

    /// <summary>All tiles from the farthest to the nearest.</summary>
    public ReadOnlySpan<int> Order => m_Order;

    /// <summary>Grows whenever a tile's position on the canvas changes.</summary>
    public int Version { get; private set; }

    /// <summary>Sets how far a tile is above its usual place; negative if it has sunk.</summary>
    public void SetHeight(int tile, float height)
    {
        m_Heights[tile] = height;
        Version++;
    }

    public void Look(Camera camera, float centre)
    {
        (Camera, Centre) = (camera, centre);
        Version++;
        for (var i = 0; i < Count; i++) m_Scales[i] = camera.See(On(i, 0, 0)).Scale;
        Array.Sort(m_Order, m_FartherFirst);
    }

    public float ScaleOf(int tile) => m_Scales[tile];

    /// <summary>Returns where a point above a tile appears. In both directions, the tile's upper face reaches from -1 to 1.</summary>
    public Sight See(float tile, float across, float up, float height = 0)
    {
        var own = tile == (int)tile ? m_Heights[Around((int)tile)] : 0;
        return Camera.See(On(tile, across, up, height + own));
    }

    /// <summary>Returns the tile at a point, or -1. The front side of a block counts as part of its tile.</summary>
    public int At(Vector2 point)
    {
        for (var i = Count - 1; i >= 0; i--)
        {
            var tile = m_Order[i];
            ReadOnlySpan<Vector2> outline =
            [
                See(tile, -1, 1).Place,
                See(tile, 1, 1).Place,
                See(tile, 1, -1).Place,
                See(tile, 1, -1, -THICKNESS).Place,
                See(tile, -1, -1, -THICKNESS).Place,
                See(tile, -1, -1).Place,
            ];
            if (Holds(outline, point)) return tile;
        }
        return -1;
    }

    /// <summary>Converts a number beyond the ends of the street to the index of the tile at that place.</summary>
    public int Around(int tile) => (tile % Count + Count) % Count;

    private Vector3 On(float tile, float across, float up, float height = 0)
    {
        var (point, along) = m_Ring.At((tile - Centre + across * 0.5f * WIDTH / (WIDTH + GAP)) * (WIDTH + GAP));
        var place = point + new Vector2(-along.Y, along.X) * up * DEPTH / 2;
        return new Vector3(place.X, height, place.Y);
    }

    private static bool Holds(ReadOnlySpan<Vector2> outline, Vector2 point)
    {
        var isInside = false;
        for (var (i, last) = (0, outline.Length - 1); i < outline.Length; last = i++)
        {
            var (a, b) = (outline[i], outline[last]);
            if (a.Y > point.Y != b.Y > point.Y && point.X < (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y) + a.X) isInside = !isInside;
        }
        return isInside;
    }
}
