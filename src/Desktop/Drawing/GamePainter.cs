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
    private float m_PixelsPerUnit = 1;
    private Vector2 m_Half;

    /// <summary>
    /// Begins a frame. If the frame isn't <paramref name="seen"/>, the game does all its work, but the graphics card has nothing to draw.
    /// </summary>
    public void Begin(Screen screen, bool seen = true)
    {
        m_PixelsPerUnit = screen.Scale;
        m_Half = new Vector2(screen.PixelWidth, screen.PixelHeight) / 2;
        m_Clips.Clear();
        m_Glyphs.BeginFrame();
        Light = false;
        m_Batch.Begin(screen.Canvas, seen ? new Rectangle(0, 0, screen.PixelWidth, screen.PixelHeight) : default);
    }

    public void End()
    {
        // New letters and pictures are sent to the graphics card before it begins to draw. If they were sent later, the driver would first
        // finish what it has begun to draw.
        atlas.Upload();
        device.Clear(StageView.Sky);
        m_Batch.Flush();
    }

    public override void Draw(Picture picture, in Box box, Colour tint)
    {
        picture = picture.Shown ?? picture;
        if (picture.IsMissing) DrawMissing(picture, box);
        else if ((Find(picture, SizeIn(box, picture), IsStill) ?? FindStandIn(picture, box)) is { } spot)
            Draw(spot, box, Tint(tint));
    }

    public override void DrawMesh(Picture? picture, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices)
    {
        picture = picture?.Shown ?? picture;
        var spot = picture is null ? null : Find(picture, 1, IsStill) ?? (picture.StandIn is { } other ? Find(other, 1, stays: false) : null);
        if (picture is not null && spot is null) return;
        var corners = m_Batch.TakeMesh(spot?.Texture ?? White, vertices.Length, indices);
        var slant = Slant;
        for (var i = 0; i < vertices.Length; i++)
        {
            ref readonly var from = ref vertices[i];
            var place = spot is null ? new(Atlas.WHITE) : new Vector2(
                spot.Left + from.Texture.X * (spot.Right - spot.Left), spot.Top + from.Texture.Y * (spot.Bottom - spot.Top));
            Put(ref corners[i], Vector2.Transform(from.Position, Transform), place.X, place.Y, Tint(from.Colour), slant);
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
        var canvas = box.In(Transform);
        var (left, right) = (PixelAt(m_Half.X, canvas.Left), PixelAt(m_Half.X, canvas.Right));
        var (top, bottom) = (PixelAt(m_Half.Y, -canvas.Top), PixelAt(m_Half.Y, -canvas.Bottom));
        m_Batch.Clip = Rectangle.Intersect(m_Batch.Clip, new Rectangle(left, top, right - left, bottom - top));

        int PixelAt(float middle, float units) => (int)MathF.Round(middle + units * m_PixelsPerUnit);
    }

    public override void PopClip() => m_Batch.Clip = m_Clips.Pop();

    public void Dispose() => m_Batch.Dispose();

    /// <summary>Draws a box in loud colours with the picture's name, so that nobody overlooks a missing picture.</summary>
    private void DrawMissing(Picture picture, in Box box)
    {
        Fill(box, "#FF00FF", "#FFE000");
        Write(picture.Name, TextLook.Light, 20, box.Corner + new Vector2(4, box.Height / 2), Colour.White);
    }

    /// <summary>
    /// Finds the picture's pixels. <paramref name="size"/> says how many units of the node one unit of the picture takes.
    /// </summary>
    private Spot? Find(Picture picture, float size, bool stays) => art.Find(picture, size * SharpScale(PixelsPerUnit), stays);

    /// <summary>
    /// Finds the pixels of the picture's stand-in. The stand-in is usually shown only for a moment, so pixels of another size will do.
    /// </summary>
    private Spot? FindStandIn(Picture picture, in Box box) =>
        picture.StandIn is { } other ? Find(other, SizeIn(box, other), stays: false) : null;

    private static float SizeIn(in Box box, Picture picture) => Math.Max(box.Width / picture.Size.X, box.Height / picture.Size.Y);

    /// <summary>
    /// Returns the scale in which to make pixels. While a picture moves, this is the next larger of a few fixed steps, so that a growing
    /// popup isn't rasterised again in every frame.
    /// </summary>
    private float SharpScale(float scale)
    {
        if (IsStill || MathF.Abs(scale - m_PixelsPerUnit) < 0.001f * scale) return scale;
        var ratio = scale / m_PixelsPerUnit;
        return m_PixelsPerUnit * (ratio <= 1 ? ratio > 0.5f ? 1 : 0.5f : MathF.Pow(2, MathF.Ceiling(2 * MathF.Log2(ratio)) / 2));
    }

    private float PixelsPerUnit =>
        m_PixelsPerUnit * (IsUpright && Transform.M11 == Transform.M22 ? Transform.M11 : MathF.Sqrt(MathF.Abs(Transform.GetDeterminant())));

    /// <summary>
    /// A page to draw plain colour with. Every page has a white corner, so the page that is already in use serves, which saves a change of
    /// texture.
    /// </summary>
    private Texture2D White => m_Batch.Texture is { } page && atlas.IsPage(page) ? page : atlas.Any;

    /// <summary>
    /// Returns a premultiplied colour with the current opacity. A drawing of light has no alpha, so it only brightens what is under it.
    /// </summary>
    private Color Tint(Colour colour)
    {
        if (colour == Colour.White && Alpha >= 1 && !Light) return Color.White;
        var alpha = colour.A * Math.Clamp(Alpha, 0, 1) / 255;
        return new Color((byte)(colour.R * alpha + 0.5f), (byte)(colour.G * alpha + 0.5f), (byte)(colour.B * alpha + 0.5f),
            Light ? (byte)0 : (byte)(255 * alpha + 0.5f));
    }

    private void Put(ref Corner corner, Vector2 canvas, float u, float v, Color colour, in Slant? slant)
    {
        if (slant.HasValue)
        {
            var at = slant.GetValueOrDefault().At(canvas);
            corner.Position = new Vector4(at.X, at.Y, Grey, at.Z);
        }
        else corner.Position = new Vector4(canvas, Grey, 1);
        corner.Color = colour;
        corner.TextureCoordinate.X = u;
        corner.TextureCoordinate.Y = v;
    }
}
