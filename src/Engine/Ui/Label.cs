using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;

namespace Quillfern.Engine.Ui;

/// <summary>
/// Shows a text. Without a set size, the label is as large as its text. Otherwise a text that is too long shrinks down to its
/// <see cref="Smallest"/> type size, and is then cut off by an ellipsis. Lines are centred by the height of their capitals.
/// </summary>
public class Label : Fitting, IPress
{
    /// <summary>A text that prefers one line wraps if it would shrink below this share of its size.</summary>
    private const float SMALLEST_IN_ONE_LINE = 0.8f;

    private const int SOFT_LETTERS = 2;

    private readonly TextBlock m_Block = new();
    private Text m_Text;
    private TextLook m_Look;
    private float m_Type;
    private float m_Smallest = 20;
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

    /// <summary>The type size, before the text shrinks.</summary>
    public float Type { get => m_Type; set => Set(ref m_Type, value); }

    /// <summary>The type size down to which the text may shrink. Less than the usual 20 is hard to read in small windows.</summary>
    public float Smallest { get => m_Smallest; set => Set(ref m_Smallest, value); }

    /// <summary>The largest width of a label that takes its width from the text. 0: no limit.</summary>
    public float MaxWidth { get => m_MaxWidth; set => Set(ref m_MaxWidth, value); }

    /// <summary>Whether long text continues in further lines.</summary>
    public bool Wraps { get => m_Wraps; set => Set(ref m_Wraps, value); }

    /// <summary>Whether the text only wraps if it would become much smaller in one line.</summary>
    public bool PrefersOneLine { get => m_PrefersOneLine; set => Set(ref m_PrefersOneLine, value); }

    /// <summary>
    /// Whether words that are wider than a line continue in the next one, if the text wraps. For texts that players write.
    /// </summary>
    public bool BreaksWords { get => m_BreaksWords; set => Set(ref m_BreaksWords, value); }

    /// <summary>The distance from line to line, as a multiple of the type size.</summary>
    public float LineHeight { get => m_LineHeight; set => Set(ref m_LineHeight, value); }

    /// <summary>The place of the text in the box, 0 to 1 in both directions. If it isn't set, the pivot applies.</summary>
    public Vector2 Align { get => m_Align ?? Pivot; set => Set(ref m_Align, value); }

    /// <summary>The tint of letters that have no colour of their own. Its opacity applies to all letters.</summary>
    public Colour Colour { get; set; } = Colour.White;

    /// <summary>The number of letters that are shown, for a text that appears letter by letter. Null: all.</summary>
    public int? LettersShown { get; set; }

    /// <summary>Raised with the name of the link that was pressed.</summary>
    public event Action<string>? LinkPressed
    {
        add
        {
            m_LinkPressed += value;
            MeetsPointer = true;
        }
        remove => m_LinkPressed -= value;
    }

    /// <summary>The whole text without tags.</summary>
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
        // A line thinner than a pixel could lie between two rows of pixels, where nobody would see it.
        var pixel = 1 / (Stage.Current.Screen.Scale * WorldScale);
        painter.Fill(new Box(at.X, at.Y + run.Size * height, run.Width, Math.Max(pixel, Math.Max(2, run.Size * 0.07f))), colour, colour);
    }

    /// <summary>Returns the name of the link at a point of the canvas, or null.</summary>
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
        if (LinkAt(at.Place) is { } link) m_LinkPressed.Raise(link);
    }

    public override bool Covers(Vector2 local) => m_LinkPressed is null ? base.Covers(local) : LinkAt(ToWorld(local)) is not null;

    /// <summary>
    /// Makes the label read and arrange its text again, after a change of the label, of the language or of a time in its text.
    /// </summary>
    public void Refresh()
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
        // Only a set width counts. One that follows from the text must not cause the text to be arranged again.
        var room = new Vector2(FitsWidth ? MaxWidth : Extent.X, FitsHeight ? 0 : Extent.Y);
        if (m_IsArranged && m_ArrangedFor == (room, Align, Texts.Version)) return;
        m_IsArranged = true;
        m_ArrangedFor = (room, Align, Texts.Version);
        Arrange(room, Wraps && !PrefersOneLine);
        if (Wraps && PrefersOneLine && (m_Block.IsCut || m_Block.Size < Type * SMALLEST_IN_ONE_LINE)) Arrange(room, wraps: true);
    }

    private void Arrange(Vector2 room, bool wraps) =>
        m_Block.Arrange(Markup.Read(Text, Type), Look, Type, new TextRoom(room.X, room.Y, wraps, Smallest, LineHeight, Align.X, BreaksWords));

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Refresh();
    }
}
