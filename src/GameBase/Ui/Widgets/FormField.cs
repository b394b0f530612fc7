using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// A text field with its name above it. A tick shows that the input is valid. If the input is refused, the reason appears below the field
/// and the field gets a red rim. The text and the caret stay, and the rim disappears when the player types again.
/// </summary>
public sealed class FormField : Node
{
    public static readonly TextLook Alarm = TextLook.Dark with { Name = "AlarmOnPaper", Top = "#B3202E", Bottom = "#B3202E" };

    private const float HEIGHT = 84;
    private const float SHAKE = 6;
    private const float TICK = 44;

    private readonly Image m_Tick;
    private readonly Node m_Wrong = new() { Active = false };
    private readonly Label m_Reason;

    public FormField(Text name, Text hint, float width, bool isSecret = false)
    {
        var half = width / 2;
        Size = new Vector2(width, HEIGHT);
        Line = new TextField(hint, _ => ForgetWrong()) { Name = "Line", IsSecret = isSecret, Size = Size, RoomAtEnd = TICK + 10 };
        Add(new Label(name, TextLook.DarkBold, 26) { Pivot = Anchors.Left, Position = new Vector2(4 - half, 68), MaxWidth = width - 8 });
        Add(Line);
        Add(m_Tick = new Image("icons/check", TICK) { X = half - TICK, Tint = "#3FA57A", Active = false });
        m_Reason = new Label("", Alarm, 24)
        {
            Pivot = Anchors.Left,
            Position = new Vector2(52 - half, -70),
            Size = new Vector2(width - 52, 58),
            Wraps = true,
            PrefersOneLine = true,
            LineHeight = 1.1f,
            Align = Anchors.Left,
        };
        m_Wrong.Add(new Frame("ui/field_wrong") { Size = Size });
        m_Wrong.Add(new Image("icons/warning") { Size = new Vector2(40), Position = new Vector2(22 - half, -70) });
        m_Wrong.Add(m_Reason);
        Add(m_Wrong);
    }

    public TextField Line { get; }
    public string Value { get => Line.Value; set => Line.Value = value; }

    /// <summary>Whether the input is valid, which a tick shows.</summary>
    public bool IsFine { set => m_Tick.Active = value; }

    public bool IsWrong => m_Wrong.Active;

    /// <summary>The reason for the refusal, which can be rewritten while it is visible.</summary>
    public Text Reason { set => m_Reason.Text = value; }

    public void Refuse(Text why)
    {
        Reason = why;
        (m_Wrong.Active, m_Tick.Active) = (true, false);
        Tween.Complete(this);
        this.TweenShake(0, SHAKE, X, 0.25f);
    }

    public void Write() => Stage.Current.Keyboard.Focus(Line);

    /// <summary>Removes the reason and the red rim.</summary>
    public void ForgetWrong() => m_Wrong.Active = false;
}
