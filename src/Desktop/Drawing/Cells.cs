using System.Numerics;
using System.Runtime.Intrinsics;

namespace Quillfern.Desktop.Drawing;

/// <summary>
/// A set of cells that a drawing may touch. The canvas has 32 cells across and 16 up. Drawings that share no cell don't overlap, which is
/// quick to check.
/// </summary>
internal readonly record struct Cells(Vector512<int> Rows)
{
    private const int ACROSS = 32, UP = 16;

    public bool Meet(in Cells other) => (Rows & other.Rows) != Vector512<int>.Zero;

    public static Cells operator |(in Cells one, in Cells other) => new(one.Rows | other.Rows);

    /// <summary>The smallest rectangle of cells that contains all given corners.</summary>
    public readonly struct Area
    {
        private readonly Vector2 m_Low, m_High;

        private static Vector2 Last => new(ACROSS - 1, UP - 1);

        public Area(ReadOnlySpan<Corner> corners, Vector2 canvas)
        {
            var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
            foreach (ref readonly var corner in corners)
            {
                var distance = corner.Position.W;
                if (!(distance > 0))
                {
                    (m_Low, m_High) = (Vector2.Zero, Last);
                    return;
                }
                var at = new Vector2(corner.Position.X, corner.Position.Y);
                if (distance != 1) at /= distance;
                (low, high) = (Vector2.Min(low, at), Vector2.Max(high, at));
            }
            (m_Low, m_High) = (Find(low, canvas), Find(high, canvas));
        }

        public Cells Cells
        {
            get
            {
                var rows = Vector512.GreaterThanOrEqual(Vector512<int>.Indices, Vector512.Create((int)m_Low.Y))
                    & Vector512.LessThanOrEqual(Vector512<int>.Indices, Vector512.Create((int)m_High.Y));
                return new Cells(rows & Vector512.Create((2 << (int)m_High.X) - (1 << (int)m_Low.X)));
            }
        }

        public bool Holds(in Area other) => Vector2.Min(m_Low, other.m_Low) == m_Low && Vector2.Max(m_High, other.m_High) == m_High;

        private static Vector2 Find(Vector2 at, Vector2 canvas) =>
            Vector2.Truncate(Vector2.Clamp((at / canvas + new Vector2(0.5f)) * new Vector2(ACROSS, UP), Vector2.Zero, Last));
    }
}
