using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Ui;

/// <summary>A word, a space, a picture or a line break. The width is that at type size 1.</summary>
internal readonly record struct TextPiece(
    string Text, TextStyle Style, TextLook Look, float Width, Picture? Picture = null, bool IsTinted = false)
{
    public bool IsBreak => Text == "\n";
    public bool IsSpace => Picture is null && Text == " ";
    public float Spacing => Picture is null ? Look.Spacing * Style.Scale : 0;
}

/// <summary>Cuts spans into pieces and measures them.</summary>
internal static class TextPieces
{
    private const float SMALL_CAPS = 0.8f;
    private const float PICTURE_HEIGHT = 1.25f;

    public static void Cut(List<TextSpan> spans, TextLook look, bool byWords, List<TextPiece> pieces)
    {
        pieces.Clear();
        foreach (var span in spans)
        {
            if (span.Picture is { } picture)
            {
                var width = PICTURE_HEIGHT * span.Style.Scale * picture.Size.X / picture.Size.Y;
                pieces.Add(new TextPiece("", span.Style, look, width, picture, span.IsTinted));
            }
            else if (span.Style.SmallCaps) CutSmallCaps(span, LookOf(span.Style, look), byWords, pieces);
            else CutText(span.Text, span.Style, LookOf(span.Style, look), byWords, pieces);
        }
    }

    private static TextLook LookOf(TextStyle style, TextLook look)
    {
        if (style.Bold && look.Face != FontFace.ExtraBold) look = look with { Face = FontFace.ExtraBold };
        return style.Colour is { } colour ? look with { Top = colour, Bottom = colour } : look;
    }

    private static void CutSmallCaps(TextSpan span, TextLook look, bool byWords, List<TextPiece> pieces)
    {
        var (text, from) = (span.Text, 0);
        for (var at = 1; at <= text.Length; at++)
        {
            if (at < text.Length && char.IsLower(text[at]) == char.IsLower(text[from])) continue;
            var isSmall = char.IsLower(text[from]);
            var style = isSmall ? span.Style with { Scale = span.Style.Scale * SMALL_CAPS } : span.Style;
            CutText(isSmall ? text[from..at].ToUpperInvariant() : text[from..at], style, look, byWords, pieces);
            from = at;
        }
    }

    private static void CutText(string text, TextStyle style, TextLook look, bool byWords, List<TextPiece> pieces)
    {
        var from = 0;
        for (var at = 0; at < text.Length; at++)
        {
            if (text[at] != '\n' && !(byWords && text[at] == ' ')) continue;
            Add(text[from..at]);
            Add(text[at] == '\n' ? "\n" : " ");
            from = at + 1;
        }
        Add(text[from..]);

        void Add(string part)
        {
            if (part.Length > 0) pieces.Add(Piece(part, style, look));
        }
    }

    /// <summary>Cuts words that are wider than a line, so that they continue in the next one.</summary>
    public static void CutLong(List<TextPiece> pieces, float line)
    {
        for (var i = 0; i < pieces.Count; i++)
        {
            var word = pieces[i];
            if (word.Picture is not null || word.Width - word.Spacing <= line) continue;
            var head = Shorten(word, line);
            if (head.Text.Length is 0 || head.Text.Length == word.Text.Length) continue;
            pieces[i] = head;
            // A space without width, at which the line can break.
            pieces.Insert(i + 1, new TextPiece(" ", word.Style, word.Look, 0));
            pieces.Insert(i + 2, Piece(word.Text[head.Text.Length..], word.Style, word.Look));
        }
    }

    public static TextPiece Piece(string text, TextStyle style, TextLook look) =>
        new(text, style, look, text == "\n" ? 0 : (Stage.Current.Host.Measure(text, look.Face) + look.Spacing * text.Length) * style.Scale);

    /// <summary>Returns the part of a piece that fits into a width. It never ends inside a surrogate pair or before an accent.</summary>
    public static TextPiece Shorten(TextPiece piece, float width)
    {
        var (least, most) = (0, piece.Text.Length);
        while (least < most)
        {
            var middle = (least + most + 1) / 2;
            if (Piece(piece.Text[..middle], piece.Style, piece.Look).Width <= width + 0.001f) least = middle;
            else most = middle - 1;
        }
        while (least > 0 && least < piece.Text.Length && !IsLetterStart(piece.Text, least)) least--;
        return Piece(piece.Text[..least], piece.Style, piece.Look);
    }

    private static bool IsLetterStart(string text, int at) =>
        !char.IsLowSurrogate(text[at]) && char.GetUnicodeCategory(text[at]) is not System.Globalization.UnicodeCategory.NonSpacingMark;
}
