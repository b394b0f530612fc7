using System.Numerics;
using Quillfern.Desktop.Text;
using Quillfern.Engine.Drawing;
using Color = Microsoft.Xna.Framework.Color;

namespace Quillfern.Desktop.Drawing;

/// <summary>Draws letters: first the drop shadow of a whole line, then its outline, then its fill.</summary>
internal sealed partial class GamePainter
{
    private const float LARGEST_LETTER = 500;

    private readonly GlyphBook m_Glyphs = new(atlas);

    /// <summary>
    /// A line of text in the size in which its letters are rasterised. Lengths are pixels of that size, with y up from the baseline.
    /// <paramref name="Place"/> converts them to points of the canvas. A line at rest begins at a whole pixel of the screen, from which
    /// <paramref name="Quarters"/> shifts it to the right by so many quarters of a pixel.
    /// </summary>
    private readonly record struct Layout(Typeface Face, Line Line, float Spacing, float Size, Matrix3x2 Place, int Quarters);

    /// <summary>One layer of a line: its drop shadow, outline or fill. The pen's width and the shift downwards are in pixels.</summary>
    private readonly record struct Ink(Color Top, Color Bottom, float Pen, float Down, bool SeeThrough);

    public override void Write(string text, TextLook look, float size, Vector2 start, Colour tint)
    {
        var face = Typefaces.Of(look.Face);
        var line = face.Place(text);
        var scale = PixelsPerUnit;
        if (line.Glyphs.Length == 0 || scale * size < 0.5f) return;
        var sharp = Math.Min(SharpScale(scale), LARGEST_LETTER / size);
        var layout = new Layout(face, line, look.Spacing, size * sharp, Matrix3x2.Identity, 0);
        // Upright letters that don't move and aren't distorted are aligned with the pixels of the screen.
        layout = IsStill && IsUpright && Transform.M11 == Transform.M22 && sharp == scale
            ? Snap(layout, Vector2.Transform(start, Transform))
            : layout with { Place = Matrix3x2.CreateScale(1 / sharp) * Matrix3x2.CreateTranslation(start) * Transform };

        var pen = (look.OutlineWidth + look.Pen) * layout.Size;
        if (look.DropDown > 0) Lay(layout, Flat(look.Drop * tint, pen) with { Down = look.DropDown * layout.Size });
        if (look.OutlineWidth > 0) Lay(layout, Flat(look.Outline * tint, pen));
        Lay(layout, new Ink(Tint(look.Top * tint), Tint(look.Bottom * tint), look.Pen * layout.Size, 0, SeeThrough: false));
    }

    private Ink Flat(Colour colour, float pen) => new(Tint(colour), Tint(colour), pen, 0, colour.A < 255);

    /// <summary>Aligns a line with quarters of a pixel across, and with whole pixels upwards, so that the baseline is sharp.</summary>
    private Layout Snap(in Layout layout, Vector2 canvas)
    {
        var pixel = canvas * m_PixelsPerUnit + m_Half;
        var quarters = (int)MathF.Round(pixel.X * 4);
        var whole = new Vector2(quarters >> 2, MathF.Round(pixel.Y)) - m_Half;
        return layout with
        {
            Place = Matrix3x2.CreateTranslation(whole) * Matrix3x2.CreateScale(1 / m_PixelsPerUnit),
            Quarters = quarters & 3,
        };
    }

    private void Lay(in Layout layout, in Ink ink)
    {
        var glyphs = layout.Line.Glyphs;
        var before = 0;
        for (var i = 0; i < glyphs.Length; i++)
        {
            var at = layout.Quarters + (int)MathF.Round((glyphs[i].X + i * layout.Spacing) * layout.Size * 4);
            var key = new GlyphKey(
                layout.Face, glyphs[i].Id, (int)(layout.Size * 8 + 0.5f), (int)(ink.Pen * 8 + 0.5f), at & 3);
            if (ink.SeeThrough && i > 0) key = key with { Before = glyphs[i - 1].Id, Distance = at - before };
            before = at;
            if (m_Glyphs[key] is not { Spot: { } spot } drawn) continue;
            var top = glyphs[i].Y * layout.Size - ink.Down - drawn.Top;
            Lay(layout, ink, spot, new Box((at >> 2) + drawn.Left, top - spot.Area.Height, spot.Area.Width, spot.Area.Height));
        }
    }

    /// <summary>
    /// Draws one letter. The colour changes between the height of capitals and the baseline, and stays the same above and below.
    /// </summary>
    private void Lay(in Layout layout, in Ink ink, Spot spot, in Box box)
    {
        var capital = layout.Face.CapHeight * layout.Size;
        if (ink.Top == ink.Bottom)
        {
            Quad(spot, layout.Place, box, box.Top, box.Bottom, ink.Top, ink.Bottom);
            return;
        }
        if (box.Top > capital) Quad(spot, layout.Place, box, box.Top, Math.Max(capital, box.Bottom), ink.Top, ink.Top);
        var (from, to) = (Math.Min(box.Top, capital), Math.Max(box.Bottom, 0));
        if (from > to) Quad(spot, layout.Place, box, from, to, Color.Lerp(ink.Bottom, ink.Top, from / capital), Color.Lerp(ink.Bottom, ink.Top, to / capital));
        if (box.Bottom < 0) Quad(spot, layout.Place, box, Math.Min(box.Top, 0), box.Bottom, ink.Bottom, ink.Bottom);
    }

    /// <summary>Draws the part of a letter between two heights.</summary>
    private void Quad(Spot spot, in Matrix3x2 place, in Box box, float top, float bottom, Color above, Color below)
    {
        var corners = m_Batch.TakeQuad(spot.Texture);
        var slant = Slant;
        var perPixel = (spot.Bottom - spot.Top) / box.Height;
        var (v0, v1) = (spot.Top + (box.Top - top) * perPixel, spot.Top + (box.Top - bottom) * perPixel);
        Put(ref corners[0], Vector2.Transform(new Vector2(box.Left, top), place), spot.Left, v0, above, slant);
        Put(ref corners[1], Vector2.Transform(new Vector2(box.Right, top), place), spot.Right, v0, above, slant);
        Put(ref corners[2], Vector2.Transform(new Vector2(box.Right, bottom), place), spot.Right, v1, below, slant);
        Put(ref corners[3], Vector2.Transform(new Vector2(box.Left, bottom), place), spot.Left, v1, below, slant);
    }
}
