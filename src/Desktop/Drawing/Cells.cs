using System.Numerics;
using System.Runtime.Intrinsics;

namespace Quillfern.Desktop.Drawing;

/// <summary>The parts of the picture that something may touch, 32 across and 16 up: tells quickly that two things don't overlap.</summary>
internal readonly record struct Cells(Vector512<int> Rows)
{
    private const int ACROSS = 32, UP = 16;

    private static readonly Cells m_All = new(Vector512<int>.AllBitsSet);

    public static Cells Under(ReadOnlySpan<Corner> corners, Vector2 canvas)
    {
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (ref readonly var corner in corners)
        {
            var distance = corner.Position.W;
            if (!(distance > 0)) return m_All;
            var at = new Vector2(corner.Position.X, corner.Position.Y) / distance;
            (low, high) = (Vector2.Min(low, at), Vector2.Max(high, at));
        }
        (low, high) = (Find(low, canvas), Find(high, canvas));
        var rows = Vector512.GreaterThanOrEqual(Vector512<int>.Indices, Vector512.Create((int)low.Y))
            & Vector512.LessThanOrEqual(Vector512<int>.Indices, Vector512.Create((int)high.Y));
        return new Cells(rows & Vector512.Create((2 << (int)high.X) - (1 << (int)low.X)));
    }

    public bool Meet(in Cells other) => (Rows & other.Rows) != Vector512<int>.Zero;

    public static Cells operator |(in Cells one, in Cells other) => new(one.Rows | other.Rows);

    private static Vector2 Find(Vector2 at, Vector2 canvas) =>
        Vector2.Clamp((at / canvas + new Vector2(0.5f)) * new Vector2(ACROSS, UP), Vector2.Zero, new Vector2(ACROSS - 1, UP - 1));
}
