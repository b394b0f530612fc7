using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Ui;

/// <summary>
/// A text of one style within a line, or a picture there. <paramref name="Start"/> is on the baseline; for a picture, it is the lower left
/// corner.
/// </summary>
internal readonly record struct TextRun(
    string Text, TextStyle Style, TextLook Look, float Size, Vector2 Start, float Width, Picture? Picture, bool IsTinted);

/// <summary>The room that a text may take. A width or height of 0 means any.</summary>
/// <param name="Smallest">The type size down to which the text may shrink.</param>
internal readonly record struct TextRoom(float Width, float Height, bool Wraps, float Smallest, float LineHeight, float Align, bool BreaksWords = false);

/// <summary>
/// Arranges pieces of text in lines. The origin is at the left end of the block, halfway up the capitals of the first line.
/// </summary>
internal sealed class TextBlock
{
    private const float LINE_BOX = 1.3f;

    private readonly List<TextPiece> m_Pieces = [];
    private readonly List<(int From, int To, float Width)> m_Lines = [];

    public List<TextRun> Runs { get; } = [];

    /// <summary>The type size after shrinking.</summary>
    public float Size { get; private set; }
    public Vector2 Extent { get; private set; }
    public int LineCount => m_Lines.Count;
    public float LineStep { get; private set; }
    public bool IsCut { get; private set; }

    public void Arrange(List<TextSpan> spans, TextLook look, float size, in TextRoom room)
    {
        TextPieces.Cut(spans, look, room.Wraps && room.Width > 0, m_Pieces);
        if (room is { BreaksWords: true, Wraps: true, Width: > 0 }) TextPieces.CutLong(m_Pieces, room.Width / size);
        IsCut = false;
        Size = size;
        Break(room);
        Shrink(room);
        if (!Fits(room)) CutOff(room);
        else if (room is { Wraps: true, Width: > 0, Align: 0.5f } && m_Lines.Count > 1) Balance(room);
        LineStep = Size * room.LineHeight;
        Place(room.Align);
    }

    private void Shrink(in TextRoom room)
    {
        var smallest = Math.Min(room.Smallest, Size);
        if (!room.Wraps || room.Width <= 0)
        {
            if (room.Width > 0 && Widest() * Size > room.Width) Size = Math.Max(smallest, room.Width / Widest());
            return;
        }
        while (!Fits(room) && Size > smallest)
        {
            Size = Math.Max(smallest, Size - 1);
            Break(room);
        }
    }

    /// <summary>Makes centred lines about equally long, so that a word is seldom left alone in the last one.</summary>
    private void Balance(in TextRoom room)
    {
        var lines = m_Lines.Count;
        var (tooNarrow, enough) = (room.Width / 2, Widest() * Size);
        while (enough - tooNarrow > Size / 4)
        {
            var width = (tooNarrow + enough) / 2;
            Break(room with { Width = width });
            if (m_Lines.Count > lines || Widest() * Size > width) tooNarrow = width;
            else enough = Widest() * Size;
        }
        Break(room with { Width = enough + 0.01f });
    }

    private float Widest()
    {
        var widest = 0f;
        foreach (var line in m_Lines) widest = Math.Max(widest, line.Width);
        return widest;
    }

    private bool Fits(in TextRoom room) =>
        (room.Width <= 0 || Widest() * Size <= room.Width + 0.01f) && (!room.Wraps || m_Lines.Count <= MostLines(room));

    private int MostLines(in TextRoom room) =>
        room.Height <= 0 ? int.MaxValue : Math.Max(1, 1 + (int)((room.Height - Size) / (Size * room.LineHeight)));

    private void Break(in TextRoom room)
    {
        m_Lines.Clear();
        var limit = room is { Wraps: true, Width: > 0 } ? room.Width / Size : float.PositiveInfinity;
        var (from, width, lastSpace) = (0, 0f, -1);
        for (var i = 0; i < m_Pieces.Count; i++)
        {
            var piece = m_Pieces[i];
            if (piece.IsBreak)
            {
                AddLine(from, i);
                (from, width, lastSpace) = (i + 1, 0, -1);
                continue;
            }
            width += piece.Width;
            if (piece.IsSpace) lastSpace = i;
            else if (width - piece.Spacing > limit && i > from)
            {
                if (lastSpace < from) continue;
                AddLine(from, lastSpace);
                (from, i, width, lastSpace) = (lastSpace + 1, lastSpace, 0, -1);
            }
        }
        AddLine(from, m_Pieces.Count);
    }

    private void AddLine(int from, int to)
    {
        while (to > from && m_Pieces[to - 1].IsSpace) to--;
        var width = 0f;
        for (var i = from; i < to; i++) width += m_Pieces[i].Width;
        m_Lines.Add((from, to, to > from ? width - m_Pieces[to - 1].Spacing : 0));
    }

    /// <summary>
    /// Cuts off what doesn't fit and puts an ellipsis there: in lines that are too long, and in the last one if there are too many.
    /// </summary>
    private void CutOff(in TextRoom room)
    {
        IsCut = true;
        var most = room.Wraps ? MostLines(room) : m_Lines.Count;
        var isShort = m_Lines.Count > most;
        if (isShort) m_Lines.RemoveRange(most, m_Lines.Count - most);
        // Go from the last line to the first, since an ellipsis moves the pieces of all lines after it.
        for (var i = m_Lines.Count - 1; i >= 0; i--)
        {
            var isTooLong = room.Width > 0 && m_Lines[i].Width * Size > room.Width + 0.01f;
            if (isTooLong || isShort && i == m_Lines.Count - 1) EndInEllipsis(i, room.Width / Size);
        }
    }

    private void EndInEllipsis(int index, float limit)
    {
        var (from, to, _) = m_Lines[index];
        if (to == from) return;
        var last = m_Pieces[to - 1];
        var dots = TextPieces.Piece("…", last.Style, last.Look);
        var left = limit - dots.Width;
        var end = from;
        while (end < to && m_Pieces[end].Width <= left) left -= m_Pieces[end++].Width;
        // Only a text can be shortened. A picture that doesn't fit is left out.
        if (end < to && m_Pieces[end].Picture is null) m_Pieces[end] = TextPieces.Shorten(m_Pieces[end++], left);
        m_Pieces.Insert(end, dots);
        for (var i = index + 1; i < m_Lines.Count; i++) m_Lines[i] = m_Lines[i] with { From = m_Lines[i].From + 1, To = m_Lines[i].To + 1 };
        var width = 0f;
        for (var i = from; i <= end; i++) width += m_Pieces[i].Width;
        m_Lines[index] = (from, end + 1, width - dots.Spacing);
    }

    private void Place(float align)
    {
        Runs.Clear();
        var widest = Widest();
        Extent = new Vector2(widest * Size, (m_Lines.Count - 1) * LineStep + Size * LINE_BOX);
        for (var i = 0; i < m_Lines.Count; i++)
        {
            var (from, to, width) = m_Lines[i];
            var at = new Vector2((widest - width) * align * Size, -i * LineStep);
            for (var p = from; p < to;) p = AddRun(p, to, ref at);
        }
    }

    /// <summary>
    /// Adds a run made of neighbouring pieces of one style, so that most lines are written in one go. Returns the index of the next piece.
    /// </summary>
    private int AddRun(int from, int to, ref Vector2 at)
    {
        var first = m_Pieces[from];
        var end = from + 1;
        var width = first.Width;
        while (end < to && first.Picture is null && m_Pieces[end] is { Picture: null } next && next.Style == first.Style)
        {
            width += next.Width;
            end++;
        }
        var text = end == from + 1 ? first.Text : string.Concat(m_Pieces.GetRange(from, end - from).Select(piece => piece.Text));
        var size = Size * first.Style.Scale;
        var capHeight = Stage.Current.Host.CapHeight(first.Look.Face);
        var down = first.Picture is null ? capHeight * Size / 2 : width * Size * first.Picture.Size.Y / first.Picture.Size.X / 2;
        Runs.Add(new TextRun(text, first.Style, first.Look, size, at - new Vector2(0, down), width * Size, first.Picture, first.IsTinted));
        at.X += width * Size;
        return end;
    }
}
