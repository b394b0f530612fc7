using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;

namespace Quillfern.Engine.Ui;

/// <summary>
/// Text. As large as its letters where no size is given; else it shrinks to type size 20 and then ends in an ellipsis. Capitals stand
/// in the middle of the box.
/// </summary>
public class Label : Fitting, IPress
{
    /// <summary>Smaller than this part of its type size, text is better read in two lines.</summary>
    private const float SMALLEST_IN_ONE_LINE = 0.8f;

    private const int SOFT_LETTERS = 2;

    private readonly TextBlock m_Block = new();
    private Text m_Text;
    private TextLook m_Look;
    private float m_Type;
    private float m_MaxWidth;
    private bool m_Wraps;
    private bool m_PrefersOneLine;
    private bool m_BreaksWords;
    private float m_LineHeight = 1.4f;
    private Vector2? m_Align;
    private (Vector2 Extent, Vector2 Align, int Version) m_ArrangedFor;
    private bool m_IsArranged;
    private Action<string>? m_LinkPressed;

    public Label(Text text, TextLook look, float size) => (m_Text, m_Look, m_Type) = (text, look, size);

    public Text Text { get => m_Text; set => Set(ref m_Text, value); }
    public TextLook Look { get => m_Look; set => Set(ref m_Look, value); }

    /// <summary>Height of the type, before it shrinks.</summary>
    public float Type { get => m_Type; set => Set(ref m_Type, value); }

    /// <summary>Widest that the label becomes where it takes its width from the text.</summary>
    public float MaxWidth { get => m_MaxWidth; set => Set(ref m_MaxWidth, value); }

    /// <summary>Whether long text goes on in further lines.</summary>
    public bool Wraps { get => m_Wraps; set => Set(ref m_Wraps, value); }

    /// <summary>Wraps only what would become much smaller in one line.</summary>
    public bool PrefersOneLine { get => m_PrefersOneLine; set => Set(ref m_PrefersOneLine, value); }

    /// <summary>Where the text wraps, words that are wider than a line go on in the next one. For what people write.</summary>
    public bool BreaksWords { get => m_BreaksWords; set => Set(ref m_BreaksWords, value); }

    /// <summary>From line to line, in parts of the type size.</summary>
    public float LineHeight { get => m_LineHeight; set => Set(ref m_LineHeight, value); }

    /// <summary>Where in the box the text stands. Unless given, as the pivot says.</summary>
    public Vector2 Align { get => m_Align ?? Pivot; set => Set(ref m_Align, value); }

    /// <summary>Tints letters that have no colour of their own; its opacity holds for all.</summary>
    public Colour Colour { get; set; } = Colour.White;

    /// <summary>How many letters can be seen, from the first; the next ones are on their way. Null for all.</summary>
    public int? LettersShown { get; set; }

    /// <summary>Called with the name of the link that was pressed.</summary>
    public event Action<string>? LinkPressed
    {
        add
        {
            m_LinkPressed += value;
            MeetsPointer = true;
        }
        remove => m_LinkPressed -= value;
    }

    /// <summary>The whole text as it reads, without tags.</summary>
    public string Shown => string.Concat(Markup.Read(Text, Type).Select(static span => span.Text));

    public bool IsCut => Block.IsCut;

    public override Vector2 PreferredSize => Block.Extent;

    private TextBlock Block
    {
        get
        {
            ArrangeText();
            return m_Block;
        }
    }

    protected internal override void Arrange() => FitTo(Block.Extent);

    protected internal override void Draw(Painter painter)
    {
        var start = TextStart();
        var faded = Colour.White with { A = Colour.A };
        var runs = m_Block.Runs;
        var left = LettersShown ?? int.MaxValue;
        for (var i = 0; i < runs.Count && left > 0; i++)
        {
            var run = runs[i];
            var at = start + run.Start;
            if (run.Picture is null && run.Text.Length > left)
            {
                var colour = run.Style.Colour is null ? Colour : faded;
                painter.Write(run.Text[..Math.Min(run.Text.Length, left + SOFT_LETTERS)], run.Look, run.Size, at, colour.Fade(0.3f));
                painter.Write(run.Text[..left], run.Look, run.Size, at, colour);
                return;
            }
            left -= run.Picture is null ? run.Text.Length : 1;
            if (run.Picture is { } picture)
            {
                var size = new Vector2(run.Width, run.Width * picture.Size.Y / picture.Size.X);
                painter.Draw(picture, new Box(at, size), run.IsTinted ? run.Style.Colour ?? Colour : faded);
                continue;
            }
            painter.Write(run.Text, run.Look, run.Size, at, run.Style.Colour is null ? Colour : faded);
            if (run.Style.Strike) Line(painter, run, at, 0.3f);
            if (run.Style.Underline) Line(painter, run, at, -0.14f);
        }
    }

    private void Line(Painter painter, in TextRun run, Vector2 at, float height)
    {
        var colour = run.Look.Bottom.Fade(Colour.A / 255f);
        painter.Fill(new Box(at.X, at.Y + run.Size * height, run.Width, Math.Max(2, run.Size * 0.07f)), colour, colour);
    }

    /// <summary>The link at a point of the canvas, or null.</summary>
    public string? LinkAt(Vector2 canvas)
    {
        var at = ToLocal(canvas) - TextStart();
        foreach (var run in m_Block.Runs)
        {
            if (run.Style.Link is not { } link) continue;
            if (new Box(run.Start, new Vector2(run.Width, run.Size * 0.7f)).Grown(run.Size * 0.2f).Contains(at)) return link;
        }
        return null;
    }

    void IPress.Click(in PointerEvent at)
    {
        if (LinkAt(at.Place) is { } link) m_LinkPressed?.Invoke(link);
    }

    public override bool Covers(Vector2 local) => m_LinkPressed is null ? base.Covers(local) : LinkAt(ToWorld(local)) is not null;

    /// <summary>Reads the text anew, after a change of what a key or a picture stands for.</summary>
    internal void Refresh()
    {
        m_IsArranged = false;
        LayoutChanged();
    }

    private Vector2 TextStart()
    {
        ArrangeText();
        var (box, align, extent) = (Box, Align, m_Block.Extent);
        var firstLine = (extent.Y - (m_Block.LineCount - 1) * m_Block.LineStep) / 2;
        return box.Corner + (box.Size - extent) * align + new Vector2(0, extent.Y - firstLine);
    }

    private void ArrangeText()
    {
        // The width counts only where it is given; what follows from the text must not make it read again.
        var room = new Vector2(FitsWidth ? MaxWidth : Extent.X, FitsHeight ? 0 : Extent.Y);
        if (m_IsArranged && m_ArrangedFor == (room, Align, Texts.Version)) return;
        m_IsArranged = true;
        m_ArrangedFor = (room, Align, Texts.Version);
        Arrange(room, Wraps && !PrefersOneLine);
        if (Wraps && PrefersOneLine && (m_Block.IsCut || m_Block.Size < Type * SMALLEST_IN_ONE_LINE)) Arrange(room, wraps: true);
    }

    private void Arrange(Vector2 room, bool wraps) =>
        m_Block.Arrange(Markup.Read(Text, Type), Look, Type, new TextRoom(room.X, room.Y, wraps, true, LineHeight, Align.X, BreaksWords));

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Refresh();
    }
}
