using System.Numerics;
using Microsoft.Xna.Framework.Graphics;
using Quillfern.Engine.Drawing;
using Color = Microsoft.Xna.Framework.Color;

namespace Quillfern.Desktop.Drawing;

/// <summary>
/// Draws pictures as boxes. Upright pictures that don't move are aligned with whole pixels, so that their lines stay sharp.
/// </summary>
internal sealed partial class GamePainter
{
    /// <summary>
    /// The four lines at which a nine-slice picture is cut along one axis, in units of the node and as texture coordinates.
    /// </summary>
    private readonly record struct Lines(Vector4 Space, Vector4 Texture);

    public override void DrawNine(Picture picture, in Box box, Colour tint)
    {
        picture = picture.Shown ?? picture;
        if (picture.Slice is not { } slice || picture.IsMissing)
        {
            Draw(picture, box, tint);
            return;
        }
        if (Find(picture, 1, IsStill) is not { } spot) return;
        var (border, margin) = (slice.Border, slice.Margin);
        // If the box is too small for the corners, the whole picture shrinks.
        var size = Math.Min(1, Math.Min(box.Width / (border.Left + border.Right + 1), box.Height / (border.Top + border.Bottom + 1)));
        var outer = ToWholePixels(box.Grown(margin * size));
        var x = Cut(outer.Left, outer.Right, size, margin + border.Left, margin + border.Right, spot.Left, spot.Right, picture.Size.X);
        var y = Cut(outer.Top, outer.Bottom, -size, margin + border.Top, margin + border.Bottom, spot.Top, spot.Bottom, picture.Size.Y);
        var colour = Tint(tint);
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
                Quad(spot.Texture, new Box(x.Space[column], y.Space[row + 1], x.Space[column + 1] - x.Space[column], y.Space[row] - y.Space[row + 1]),
                    x.Texture[column], y.Texture[row], x.Texture[column + 1], y.Texture[row + 1], colour, colour);
    }

    private static Lines Cut(float from, float to, float size, float first, float last, float near, float far, float length)
    {
        var perUnit = (far - near) / length;
        return new Lines(
            new Vector4(from, from + first * size, to - last * size, to), new Vector4(near, near + first * perUnit, far - last * perUnit, far));
    }

    private void Draw(Spot spot, in Box box, Color colour)
    {
        var whole = ToWholePixels(box);
        m_Batch.IsBackground = spot.IsSolid && colour.A == 255 && IsStill && IsUpright && IsAsLargeAs(spot, whole);
        Quad(spot.Texture, whole, spot.Left, spot.Top, spot.Right, spot.Bottom, colour, colour);
        m_Batch.IsBackground = false;
    }

    private bool IsAsLargeAs(Spot spot, in Box box)
    {
        var size = box.Size * new Vector2(Transform.M11, Transform.M22) * m_PixelsPerUnit;
        return MathF.Round(size.X) == spot.Area.Width && MathF.Round(size.Y) == spot.Area.Height;
    }

    private bool IsUpright => Transform is { M12: 0, M21: 0, M11: > 0, M22: > 0 };

    private Box ToWholePixels(in Box box)
    {
        if (!IsStill || !IsUpright) return box;
        var (scale, shift) = (new Vector2(Transform.M11, Transform.M22) * m_PixelsPerUnit, Transform.Translation * m_PixelsPerUnit + m_Half);
        var corner = Vector2.Round(box.Corner * scale + shift);
        var size = Vector2.Max(Vector2.Round(box.Size * scale), Vector2.One);
        return new Box((corner - shift) / scale, size / scale);
    }

    private void Quad(Texture2D texture, in Box box, float left, float top, float right, float bottom, Color above, Color below)
    {
        var space = Transform;
        var across = new Vector2(space.M11, space.M12) * box.Width;
        var up = new Vector2(space.M21, space.M22) * box.Height;
        var corner = Vector2.Transform(box.Corner, space);
        var corners = m_Batch.TakeQuad(texture);
        var slant = Slant;
        Put(ref corners[0], corner + up, left, top, above, slant);
        Put(ref corners[1], corner + up + across, right, top, above, slant);
        Put(ref corners[2], corner + across, right, bottom, below, slant);
        Put(ref corners[3], corner, left, bottom, below, slant);
    }
}
