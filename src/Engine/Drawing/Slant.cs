using System.Numerics;

namespace Quillfern.Engine.Drawing;

/// <summary>Converts a flat drawing to perspective, as if it lay on a plane in space.</summary>
public readonly record struct Slant(Vector3 X, Vector3 Y, Vector3 Start)
{
    /// <summary>Returns the perspective in which the corners of a box are seen at four points of the canvas.</summary>
    public static Slant Between(in Box box, Vector2 upperLeft, Vector2 upperRight, Vector2 lowerRight, Vector2 lowerLeft)
    {
        var (right, low) = (upperRight - lowerRight, lowerLeft - lowerRight);
        var bent = upperLeft - upperRight + lowerRight - lowerLeft;
        var whole = Cross(right, low);
        // By how much the distance is greater at the upper right and the lower left corner. At the upper left corner, it is 1.
        var (g, h) = (Cross(bent, low) / whole, Cross(right, bent) / whole);
        var across = new Vector3(upperRight * (1 + g) - upperLeft, g) / box.Width;
        var down = new Vector3(lowerLeft * (1 + h) - upperLeft, h) / box.Height;
        return new Slant(across, -down, new Vector3(upperLeft, 1) - across * box.Left + down * box.Top);
    }

    /// <summary>Converts a point of the drawing to homogeneous canvas coordinates. Z is its distance.</summary>
    public Vector3 At(Vector2 point) => X * point.X + Y * point.Y + Start;

    public Vector2 Seen(Vector2 point) => At(point) is var at ? new Vector2(at.X, at.Y) / at.Z : default;

    /// <summary>Returns the point of the drawing that is seen at a point of the canvas. Its coordinates are NaN if there is none.</summary>
    public Vector2 Back(Vector2 seen)
    {
        var (p, q) = (new Vector2(X.X, X.Y) - X.Z * seen, new Vector2(Y.X, Y.Y) - Y.Z * seen);
        var to = Start.Z * seen - new Vector2(Start.X, Start.Y);
        var whole = Cross(p, q);
        return whole == 0 ? new Vector2(float.NaN) : new Vector2(Cross(to, q), Cross(p, to)) / whole;
    }

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
