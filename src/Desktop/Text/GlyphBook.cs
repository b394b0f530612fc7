using Quillfern.Desktop.Art;
using Quillfern.Desktop.Drawing;
using Quillfern.Engine.Drawing;
using SkiaSharp;

namespace Quillfern.Desktop.Text;

/// <summary>Identifies a drawn letter.</summary>
/// <param name="Size">The type size, in eighths of a pixel.</param>
/// <param name="Pen">The width of the pen that draws the outline, in eighths of a pixel; 0 for no outline.</param>
/// <param name="Shift">How far the letter is moved to the right, in quarters of a pixel.</param>
/// <param name="Before">
/// The previous letter of the line. Its shape is cut out, so that see-through outlines don't darken each other. -1 if nothing is cut out.
/// </param>
/// <param name="Distance">How far to the left the previous letter lies, in quarters of a pixel.</param>
internal readonly record struct GlyphKey(Typeface Face, ushort Id, int Size, int Pen, int Shift, int Before = -1, int Distance = 0);

/// <summary>
/// A drawn letter. Left and top lead from the letter's origin on the baseline to the upper left corner of its pixels, in pixels with y
/// down. The spot is null if there is nothing to see, as for a space.
/// </summary>
internal readonly record struct DrawnGlyph(Spot? Spot, int Left, int Top);

/// <summary>Draws letters in white and keeps them. The vertices give each letter its colour.</summary>
internal sealed class GlyphBook(Atlas atlas)
{
    private const int MOST_GLYPHS = 8000;

    private readonly Dictionary<GlyphKey, DrawnGlyph> m_Drawn = [];

    public DrawnGlyph this[in GlyphKey key]
    {
        get
        {
            if (!m_Drawn.TryGetValue(key, out var drawn)) m_Drawn[key] = drawn = Draw(key);
            return drawn;
        }
    }

    /// <summary>
    /// Drops all letters once there are too many, for example after many changes of the window's size. Called between two frames.
    /// </summary>
    public void BeginFrame()
    {
        if (m_Drawn.Count < MOST_GLYPHS) return;
        foreach (var drawn in m_Drawn.Values)
            if (drawn.Spot is { } spot) atlas.Remove(spot);
        m_Drawn.Clear();
    }

    /// <summary>Loads what is needed to draw letters, which takes a while the first time. Can be called on any thread.</summary>
    public static void Warm()
    {
        var face = Typefaces.Of(FontFace.ExtraBold);
        _ = Paint(new GlyphKey(face, face.Place("Q").Glyphs[0].Id, 320, 8, 0), out _);
    }

    private DrawnGlyph Draw(in GlyphKey key) => Paint(key, out var corner) is { } pixels
        ? new DrawnGlyph(atlas.Add(pixels.Bytes, pixels.Width, pixels.Height), corner.X, corner.Y)
        : default;

    private static Pixels? Paint(in GlyphKey key, out SKPointI corner)
    {
        corner = default;
        using var font = new SKFont(key.Face.Letters, key.Size / 8f) { Subpixel = true, Hinting = SKFontHinting.None };
        using var path = font.GetGlyphPath(key.Id);
        if (path is null || path.IsEmpty) return null;
        using var before = key.Before < 0 ? null : font.GetGlyphPath((ushort)key.Before);
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Color = SKColors.White,
            Style = key.Pen > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill,
            StrokeWidth = key.Pen / 8f,
            StrokeJoin = SKStrokeJoin.Round,
        };
        var (box, shift, pen, distance) = (path.TightBounds, key.Shift / 4f, key.Pen / 16f, key.Distance / 4f);
        // One pixel more on each side keeps the edges of turned letters smooth.
        var (left, top) = ((int)MathF.Floor(box.Left + shift - pen) - 1, (int)MathF.Floor(box.Top - pen) - 1);
        var (right, bottom) = ((int)MathF.Ceiling(box.Right + shift + pen) + 1, (int)MathF.Ceiling(box.Bottom + pen) + 1);
        corner = new SKPointI(left, top);
        return Rasteriser.Paint(right - left, bottom - top, canvas =>
        {
            canvas.Translate(shift - left, -top);
            canvas.DrawPath(path, paint);
            if (before is null) return;
            paint.BlendMode = SKBlendMode.DstOut;
            canvas.Translate(-distance, 0);
            canvas.DrawPath(before, paint);
        });
    }
}
