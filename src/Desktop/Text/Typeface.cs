using HarfBuzzSharp;
using Quillfern.Engine.Drawing;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Quillfern.Desktop.Text;

/// <summary>A letter of a line: its place on the baseline for type size 1.</summary>
internal readonly record struct Glyph(ushort Id, float X, float Y);

/// <summary>A line whose letters have been placed, for type size 1.</summary>
internal sealed record Line(Glyph[] Glyphs, float Width);

/// <summary>One font file: places the letters of a line and remembers the lines it has placed.</summary>
internal sealed class Typeface
{
    private const int UNIT = 1 << 16, MOST_LINES = 4000;

    // A joined pair would break in two once letters are spaced, and widths would differ.
    private static readonly Feature[] m_Features = [new(new Tag('l', 'i', 'g', 'a'), 0)];

    private readonly Font m_Font;
    private readonly Dictionary<string, Line> m_Lines = [];
    private readonly Lock m_Gate = new();

    public Typeface(string file)
    {
        Letters = SKTypeface.FromFile(file) ?? throw new FileNotFoundException("The font can't be read.", file);
        m_Font = new Font(new Face(Blob.FromFile(file), 0));
        m_Font.SetScale(UNIT, UNIT);
        m_Font.SetFunctionsOpenType();
        using var font = new SKFont(Letters, 1000);
        var heights = font.Metrics;
        Metrics = new FontMetrics(-heights.Ascent / 1000, heights.Descent / 1000, heights.CapHeight / 1000);
    }

    public SKTypeface Letters { get; }
    public FontMetrics Metrics { get; }

    public Line Place(string text)
    {
        lock (m_Gate)
        {
            if (m_Lines.TryGetValue(text, out var line)) return line;
            if (m_Lines.Count >= MOST_LINES) m_Lines.Clear();
            return m_Lines[text] = Shape(text);
        }
    }

    private Line Shape(string text)
    {
        using var buffer = new Buffer();
        buffer.AddUtf16(text);
        buffer.GuessSegmentProperties();
        m_Font.Shape(buffer, m_Features);
        var letters = buffer.GetGlyphInfoSpan();
        var places = buffer.GetGlyphPositionSpan();
        var glyphs = new Glyph[letters.Length];
        float x = 0;
        for (var i = 0; i < glyphs.Length; i++)
        {
            ref readonly var place = ref places[i];
            glyphs[i] = new Glyph((ushort)letters[i].Codepoint, x + (float)place.XOffset / UNIT, (float)place.YOffset / UNIT);
            x += (float)place.XAdvance / UNIT;
        }
        return new Line(glyphs, x);
    }
}
