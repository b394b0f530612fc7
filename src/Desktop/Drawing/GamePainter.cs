using System.Numerics;
using Microsoft.Xna.Framework.Graphics;
using Quillfern.Desktop.Art;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Color = Microsoft.Xna.Framework.Color;
using Rectangle = Microsoft.Xna.Framework.Rectangle;

namespace Quillfern.Desktop.Drawing;

/// <summary>Draws the stage with the graphics card.</summary>
internal sealed partial class GamePainter(GraphicsDevice device, Atlas atlas, ArtStore art) : Painter, IDisposable
{
    private readonly TriangleBatch m_Batch = new(device);
    private readonly Stack<Rectangle> m_Clips = new();
    private readonly RasterScale m_RasterScale = new();
    private float m_PixelsPerUnit = 1;
    private Vector2 m_Half;

    public int Calls => m_Batch.Calls;

    /// <summary>An unseen frame costs the graphics card nothing, but the game's own work is done.</summary>
    public void Begin(Screen screen, bool seen = true)
    {
        m_PixelsPerUnit = screen.Scale;
        m_Half = new Vector2(screen.PixelWidth, screen.PixelHeight) / 2;
        m_Clips.Clear();
        m_RasterScale.Begin(screen.Scale);
        Light = false;
        m_Batch.Begin(screen.Canvas, seen ? new Rectangle(0, 0, screen.PixelWidth, screen.PixelHeight) : default);
    }

    public void End() => m_Batch.Flush();

    public override void Draw(Picture picture, in Box box, Colour tint)
    {
        if (art.Find(picture, PixelsPerUnit) is { } spot) Quad(spot.Texture, box, spot.Left, spot.Top, spot.Right, spot.Bottom, Tint(tint));
    }

    public override void DrawNine(Picture picture, in Box box, Colour tint)
    {
        if (picture.Slice is not { } slice)
        {
            Draw(picture, box, tint);
            return;
        }
        if (art.Find(picture, PixelsPerUnit) is not { } spot) return;
        var (border, margin, colour) = (slice.Border, slice.Margin, Tint(tint));
        // A box smaller than its corners shows the whole picture smaller.
        var small = Math.Min(1, Math.Min(box.Width / (border.Left + border.Right + 1), box.Height / (border.Top + border.Bottom + 1)));
        ReadOnlySpan<float> x =
            [box.Left - margin * small, box.Left + border.Left * small, box.Right - border.Right * small, box.Right + margin * small];
        ReadOnlySpan<float> y =
            [box.Top + margin * small, box.Top - border.Top * small, box.Bottom + border.Bottom * small, box.Bottom - margin * small];
        var (wide, high) = (spot.Right - spot.Left, spot.Bottom - spot.Top);
        ReadOnlySpan<float> u =
            [spot.Left, spot.Left + wide * (margin + border.Left) / picture.Size.X,
            spot.Right - wide * (margin + border.Right) / picture.Size.X, spot.Right];
        ReadOnlySpan<float> v =
            [spot.Top, spot.Top + high * (margin + border.Top) / picture.Size.Y,
            spot.Bottom - high * (margin + border.Bottom) / picture.Size.Y, spot.Bottom];
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
                Quad(spot.Texture, new Box(x[column], y[row + 1], x[column + 1] - x[column], y[row] - y[row + 1]),
                    u[column], v[row], u[column + 1], v[row + 1], colour);
    }

    public override void DrawMesh(Picture? picture, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices)
    {
        var spot = picture is null ? null : art.Find(picture, PixelsPerUnit);
        if (picture is not null && spot is null) return;
        var corners = m_Batch.TakeMesh(spot?.Texture ?? White, vertices.Length, indices);
        for (var i = 0; i < vertices.Length; i++)
        {
            ref readonly var from = ref vertices[i];
            var place = spot is null ? new(Atlas.WHITE) : new Vector2(
                spot.Left + from.Texture.X * (spot.Right - spot.Left), spot.Top + from.Texture.Y * (spot.Bottom - spot.Top));
            Set(ref corners[i], Transform, from.Position, place.X, place.Y, Tint(from.Colour));
        }
    }

    public override void Fill(in Box box, Colour top, Colour bottom)
    {
        var (above, below) = (Tint(top), Tint(bottom));
        Quad(White, box, Atlas.WHITE, Atlas.WHITE, Atlas.WHITE, Atlas.WHITE, above, below);
    }

    public override void PushClip(in Box box)
    {
        m_Clips.Push(m_Batch.Clip);
        var (least, most) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var corner in (ReadOnlySpan<Vector2>)[new(box.Left, box.Top), new(box.Right, box.Top), new(box.Right, box.Bottom), box.Corner])
        {
            var canvas = Vector2.Transform(corner, Transform) * m_PixelsPerUnit;
            var pixel = new Vector2(m_Half.X + canvas.X, m_Half.Y - canvas.Y);
            (least, most) = (Vector2.Min(least, pixel), Vector2.Max(most, pixel));
        }
        var (left, top) = ((int)MathF.Round(least.X), (int)MathF.Round(least.Y));
        var inner = new Rectangle(left, top, (int)MathF.Round(most.X) - left, (int)MathF.Round(most.Y) - top);
        m_Batch.Clip = Rectangle.Intersect(m_Batch.Clip, inner);
    }

    public override void PopClip() => m_Batch.Clip = m_Clips.Pop();

    public void Dispose() => m_Batch.Dispose();

    private float PixelsPerUnit => m_PixelsPerUnit * MathF.Sqrt(MathF.Abs(Transform.GetDeterminant()));
    private Texture2D White => atlas.Any;

    /// <summary>Premultiplied. Light has no opacity of its own: it covers nothing.</summary>
    private Color Tint(Colour colour)
    {
        var alpha = colour.A * Math.Clamp(Alpha, 0, 1) / 255;
        return new Color((byte)(colour.R * alpha + 0.5f), (byte)(colour.G * alpha + 0.5f), (byte)(colour.B * alpha + 0.5f),
            Light ? (byte)0 : (byte)(255 * alpha + 0.5f));
    }

    private void Quad(Texture2D texture, in Box box, float left, float top, float right, float bottom, Color colour) =>
        Quad(texture, box, left, top, right, bottom, colour, colour);

    private void Quad(Texture2D texture, in Box box, float left, float top, float right, float bottom, Color above, Color below)
    {
        var corners = m_Batch.TakeQuad(texture);
        Set(ref corners[0], Transform, new Vector2(box.Left, box.Top), left, top, above);
        Set(ref corners[1], Transform, new Vector2(box.Right, box.Top), right, top, above);
        Set(ref corners[2], Transform, new Vector2(box.Right, box.Bottom), right, bottom, below);
        Set(ref corners[3], Transform, box.Corner, left, bottom, below);
    }

    private void Set(ref VertexPositionColorTexture corner, in Matrix3x2 transform, Vector2 place, float u, float v, Color colour)
    {
        var at = Vector2.Transform(place, transform);
        corner.Position.X = at.X;
        corner.Position.Y = at.Y;
        corner.Position.Z = Grey;
        corner.Color = colour;
        corner.TextureCoordinate.X = u;
        corner.TextureCoordinate.Y = v;
    }
}
