using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Ui;

public enum FillForm
{
    /// <summary>From the left edge to the right.</summary>
    Rightwards,
    Leftwards,
    Upwards,
    Downwards,

    /// <summary>Around the middle, from the top.</summary>
    Clockwise,
    CounterClockwise,
}

/// <summary>Draws a part of a picture, cut straight or like a slice of cake.</summary>
internal static class PartialPicture
{
    private static readonly ushort[] m_Quad = [0, 1, 2, 0, 2, 3];
    private static readonly ushort[] m_Fan = [0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6];

    /// <summary>The angles, in turns, at which the edge of a slice passes a corner of the box.</summary>
    private static readonly float[] m_Corners = [1 / 8f, 3 / 8f, 5 / 8f, 7 / 8f];

    public static void Draw(Painter painter, Picture picture, in Box box, Colour tint, FillForm form, float part)
    {
        if (form is FillForm.Clockwise or FillForm.CounterClockwise)
        {
            DrawSlice(painter, picture, box, tint, form == FillForm.Clockwise ? 1 : -1, part);
            return;
        }
        var (from, to) = form switch
        {
            FillForm.Rightwards => (Vector2.Zero, new Vector2(part, 1)),
            FillForm.Leftwards => (new Vector2(1 - part, 0), Vector2.One),
            FillForm.Downwards => (Vector2.Zero, new Vector2(1, part)),
            _ => (new Vector2(0, 1 - part), Vector2.One),
        };
        ReadOnlySpan<Vertex> corners =
        [
            At(box, from, tint), At(box, new Vector2(to.X, from.Y), tint), At(box, to, tint), At(box, new Vector2(from.X, to.Y), tint),
        ];
        painter.DrawMesh(picture, corners, m_Quad);
    }

    private static void DrawSlice(Painter painter, Picture picture, in Box box, Colour tint, int direction, float part)
    {
        Span<Vertex> corners = stackalloc Vertex[7];
        corners[0] = At(box, new Vector2(0.5f), tint);
        corners[1] = At(box, Edge(0), tint);
        var count = 2;
        foreach (var corner in m_Corners)
            if (corner < part) corners[count++] = At(box, Edge(corner * direction), tint);
        corners[count++] = At(box, Edge(part * direction), tint);
        painter.DrawMesh(picture, corners[..count], m_Fan.AsSpan(0, (count - 2) * 3));
    }

    /// <summary>Returns where a ray from the middle, turned clockwise from the top, leaves the box, in texture coordinates.</summary>
    private static Vector2 Edge(float turn)
    {
        var (sine, cosine) = MathF.SinCos(turn * MathF.Tau);
        return new Vector2(0.5f) + new Vector2(sine, -cosine) * (0.5f / Math.Max(MathF.Abs(sine), MathF.Abs(cosine)));
    }

    private static Vertex At(in Box box, Vector2 texture, Colour tint) =>
        new(new Vector2(box.Left + box.Width * texture.X, box.Top - box.Height * texture.Y), texture, tint);
}
