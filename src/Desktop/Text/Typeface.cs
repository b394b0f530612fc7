using System.Globalization;
using System.Text;
using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Quillfern.Desktop.Text;

/// <summary>A letter of a line, with its place on the baseline for type size 1.</summary>
internal readonly record struct Glyph(ushort Id, float X, float Y);

/// <summary>A line whose letters have been placed, for type size 1.</summary>
internal sealed record Line(Glyph[] Glyphs, float Width);

/// <summary>One font file: places the letters of a line and remembers the lines it has placed.</summary>
internal sealed class Typeface
{
    private const int UNIT = 1 << 16, MOST_LINES = 4000;

    // Ligatures aren't used: in spaced text, they would break apart, and the line would have another width.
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
        CapHeight = font.Metrics.CapHeight / 1000;
    }

    public SKTypeface Letters { get; }

    /// <summary>The height of capitals at type size 1.</summary>
    public float CapHeight { get; }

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
        var glyphs = new List<Glyph>(text.Length);
        var (known, x) = (Replace(text), 0f);
        for (var from = 0; from < known.Length;)
        {
            var to = EndOfRun(known, from, out var isHebrew);
            x = Shape(known.AsSpan(from, to - from), isHebrew ? Direction.RightToLeft : Direction.LeftToRight, glyphs, x);
            from = to;
        }
        return new Line([.. glyphs], x);
    }

    private float Shape(ReadOnlySpan<char> run, Direction direction, List<Glyph> glyphs, float x)
    {
        using var buffer = new Buffer();
        buffer.AddUtf16(run);
        buffer.GuessSegmentProperties();
        buffer.Direction = direction;
        m_Font.Shape(buffer, m_Features);
        var letters = buffer.GetGlyphInfoSpan();
        var places = buffer.GetGlyphPositionSpan();
        for (var i = 0; i < letters.Length; i++)
        {
            ref readonly var place = ref places[i];
            glyphs.Add(new Glyph((ushort)letters[i].Codepoint, x + (float)place.XOffset / UNIT, (float)place.YOffset / UNIT));
            x += (float)place.XAdvance / UNIT;
        }
        return x;
    }

    /// <summary>
    /// Replaces letters that the font doesn't have. The fonts have Latin, Greek, Cyrillic and Hebrew; any other letter, and any emoji,
    /// becomes a dot. A name in another script can't be read, but it takes about the right room and doesn't disturb the text around it.
    /// </summary>
    private string Replace(string text)
    {
        if (text.EnumerateRunes().All(Knows)) return text;
        var known = new StringBuilder(text.Length);
        foreach (var letter in text.EnumerateRunes()) known.Append(Knows(letter) ? letter.ToString() : StandInFor(letter));
        return known.ToString();
    }

    private bool Knows(Rune letter) => m_Font.TryGetNominalGlyph((uint)letter.Value, out _);

    private static string StandInFor(Rune letter) => Rune.GetUnicodeCategory(letter) switch
    {
        UnicodeCategory.Control or UnicodeCategory.SpaceSeparator => " ",
        // These signs only change the letter before them, so they get no dot of their own.
        UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark
            or UnicodeCategory.ModifierSymbol or UnicodeCategory.Format => "",
        _ => "•",
    };

    /// <summary>
    /// Returns the end of a run of letters with the same direction. Hebrew is written from right to left, but the text around it, above all
    /// amounts, must keep its own direction.
    /// </summary>
    private static int EndOfRun(string text, int from, out bool isHebrew)
    {
        isHebrew = IsHebrew(text[from]);
        var end = from + 1;
        for (var at = end; at < text.Length && (IsHebrew(text[at]) == isHebrew || isHebrew && text[at] == ' '); at++)
            if (IsHebrew(text[at]) == isHebrew) end = at + 1;
        return end;
    }

    private static bool IsHebrew(char letter) => letter is >= '\u0590' and <= '\u05FF' or >= '\uFB1D' and <= '\uFB4F';
}
