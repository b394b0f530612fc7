using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;

namespace Quillfern.Engine.Ui;

/// <summary>
/// A button that looks like painted wood, with a text, an icon or both. If it is given a task instead of an action, it is locked until the
/// task has ended. Nodes in <see cref="Node.Content"/> move with the button when it is pressed.
/// </summary>
public class Button : Pressable
{
    private const float SHOWS_WAITING_AFTER = 0.25f;
    private const float GAP = 18;

    /// <summary>
    /// Canvas units of the button's height that the text can't use, because of the rim and the visible lower edge of the wood.
    /// </summary>
    private const float LIP = 28;

    private static readonly TextLook m_SubLook =
        TextLook.Gold with { Name = "ButtonAmount", Outline = "#00000070", Top = "#FFF6D2", Bottom = "#FFE08A" };

    private static readonly Colour m_Glow = "#FFB04A8C";

    private readonly Node m_Face = new() { Stretch = 0 };
    private readonly Action m_Press;
    private ButtonPaint m_Paint;
    private Label? m_Sub;
    private Image? m_Icon;
    private Loader? m_Loader;
    private double m_LockedAt = double.PositiveInfinity;
    private bool m_IsGrey;

    public Button(string picture, Text text, Action press, float type = 36)
    {
        m_Press = press;
        m_Paint = ButtonPaint.Of(picture);
        Size = m_Paint.Up.Slice is { } slice ? m_Paint.Up.Size - new Vector2(2 * slice.Margin) : m_Paint.Up.Size;
        Label = new Label(text, m_Paint.Look, type) { PrefersOneLine = true, LineHeight = 1.1f };
        Add(m_Face);
        m_Face.Add(Label);
    }

    /// <summary>Creates a button that is locked from each press until the task has ended.</summary>
    public Button(string picture, Text text, Func<Task> press, float type = 36) : this(picture, text, static () => { }, type) =>
        m_Press = () => _ = Locked(press);

    public override Node Content => m_Face;
    public Label Label { get; }
    public Text Text { get => Label.Text; set => Label.Text = value; }

    /// <summary>The width that the text leaves free at each end, for other nodes.</summary>
    public float Ends { get; init; }

    /// <summary>A second line, such as the amount of a call.</summary>
    public Text Sub
    {
        get => m_Sub?.Text ?? default;
        set
        {
            if (m_Sub is null) m_Face.Add(m_Sub = new Label(value, m_SubLook, Label.Type * 0.82f));
            m_Sub.Text = value;
            LayoutChanged();
        }
    }

    /// <summary>The label of <see cref="Sub"/>. Null if the button has never had a second line.</summary>
    protected Label? SubLabel => m_Sub;

    /// <summary>The name of the picture before the text, or null.</summary>
    public string? Icon
    {
        get => m_Icon?.Picture?.Name;
        set
        {
            if (m_Icon is null) m_Face.Add(m_Icon = new Image());
            m_Icon.Picture = value is null ? null : Stage.Current.Host.Pictures[value];
            LayoutChanged();
        }
    }

    /// <summary>Whether the button waits: it is grey, shows a loader in place of the text and ignores presses.</summary>
    public bool IsWaiting { get; set; }

    /// <summary>Whether the button glows and pulses, as a control that the player should press now.</summary>
    public bool IsArmed { get; set; }
    public bool IsLocked { get; private set; }
    public override bool IsReady => Interactable && !IsLocked && !IsWaiting;

    /// <summary>Whether each press selects the next choice. Quick presses then all count, although each changes the text.</summary>
    public bool Cycles { get; init; }

    /// <summary>The text and the icon, which tell the player what the button does. Null if it <see cref="Cycles"/>.</summary>
    public override object? Meaning => Cycles ? null : (Text.Value, Icon);

    /// <summary>Replaces the button's picture, for another colour or shape.</summary>
    public void Paint(string picture)
    {
        m_Paint = ButtonPaint.Of(picture);
        ShowState();
    }

    /// <summary>Locks the button until the work has ended or failed. If that takes a while, the button shows a loader.</summary>
    public async Task Locked(Func<Task> work)
    {
        if (IsLocked) return;
        IsLocked = true;
        m_LockedAt = Stage.Current.Time.Real;
        try
        {
            await work();
        }
        catch (OperationCanceledException)
        {
            // The work was cancelled on purpose, so there is nothing to report.
        }
        catch (Exception fault)
        {
            Log.Error($"The action of the button {Name} has failed.", fault);
        }
        finally
        {
            IsLocked = false;
            m_LockedAt = double.PositiveInfinity;
            IsWaiting = false;
        }
    }

    private bool IsRound => m_Paint.Up.Slice is null;

    /// <summary>The painted wood, without the room that a round picture has for its shadow.</summary>
    protected override Box Outline =>
        IsRound ? new(Box.Centre + Extent * new Vector2(-0.36f, -0.36f), Extent * new Vector2(0.72f, 0.74f)) : Box;

    protected override float OutlineRadius => IsRound ? Extent.X / 2 : base.OutlineRadius;

    protected override void OnPress() => m_Press();

    public override void Update()
    {
        base.Update();
        if (Stage.Current.Time.Real - m_LockedAt > SHOWS_WAITING_AFTER) IsWaiting = true;
        if (m_IsGrey != (IsWaiting || !Interactable) || (m_Loader?.Active ?? false) != IsWaiting) ShowState();
    }

    private void ShowState()
    {
        m_IsGrey = IsWaiting || !Interactable;
        Label.Look = m_IsGrey ? TextLook.Button : m_Paint.Look;
        if (IsWaiting && m_Loader is null)
        {
            m_Face.Add(m_Loader = new Loader(Math.Min(68, Extent.Y * (IsRound ? 0.45f : 0.6f))));
        }
        if (m_Loader is not null) m_Loader.Active = IsWaiting;
        Label.Active = !IsWaiting;
        if (m_Sub is not null) m_Sub.Active = !IsWaiting;
        if (m_Icon is not null) m_Icon.Active = !IsWaiting;
    }

    protected internal override bool Arranges => true;

    /// <summary>Places icon and text together in the middle, and the second line under them.</summary>
    protected internal override void Arrange()
    {
        var hasIcon = m_Icon?.Picture is not null;
        var iconRoom = hasIcon && !Text.IsEmpty ? Label.Type * 1.35f + GAP : 0;
        var hasSub = m_Sub is { Text.IsEmpty: false };
        Label.Size = new Vector2(Extent.X - (hasSub ? 30 : 36) - 2 * Ends - iconRoom, hasSub ? Label.Type : Extent.Y - LIP);
        Label.Wraps = !hasSub;
        Label.Position = new Vector2(iconRoom / 2, hasSub ? Extent.Y * 0.15f : 0);
        if (m_Sub is not null)
        {
            m_Sub.MaxWidth = Extent.X - 30;
            m_Sub.Y = -Extent.Y * 0.2f;
        }
        if (m_Icon is { Picture: { } picture })
        {
            m_Icon.Size = picture.Size * (IconSize / picture.Size.X);
            m_Icon.X = iconRoom > 0 ? -(Label.PreferredSize.X + GAP) / 2 : 0;
        }
        OnMoved();
    }

    protected virtual float IconSize => Label.Type * 1.6f;

    /// <summary>How far the content is above the middle of the button, whose lower edge must stay free.</summary>
    protected virtual float Rise => Extent.Y > 80 ? 5 : 4;

    private float Grown => (1 - 0.025f * Down) * (IsArmed ? 1 + 0.0125f * Breath : 1);

    /// <summary>The pulse of an armed button, from 0 to 2 and back once a second.</summary>
    private static float Breath => 1 - MathF.Cos((float)(Stage.Current.Time.Real % 1) * MathF.Tau);

    protected override void OnMoved()
    {
        m_Face.Scale = new Vector2(1 - 0.025f * Down);
        m_Face.Y = Rise - 8 * Down;
    }

    protected internal override void Draw(Painter painter)
    {
        var size = Extent * Grown;
        var box = new Box(Box.Centre - size / 2, size);
        if (IsArmed && IsReady) DrawGlow(painter, size.X * 0.72f);
        var picture = m_IsGrey ? m_Paint.Grey : Down > 0.5f ? m_Paint.Down : m_Paint.Up;
        painter.DrawNine(picture, box, Colour.White);
        if (!IsHovered || !IsReady) return;
        painter.Light = true;
        painter.DrawNine(picture, box, Colour.White.Fade(0.06f));
        painter.Light = false;
    }

    private void DrawGlow(Painter painter, float radius)
    {
        var size = new Vector2(radius * 2, radius * 1.24f);
        painter.Light = true;
        painter.Draw(Stage.Current.Host.Pictures["fx/glow"], new Box(Box.Centre - size / 2, size), m_Glow);
        painter.Light = false;
    }
}

public class RoundButton : Button
{
    public RoundButton(string picture, string icon, Action press, float size = 104) : base(picture, "", press) => Show(icon, size);
    public RoundButton(string picture, string icon, Func<Task> press, float size = 104) : base(picture, "", press) => Show(icon, size);

    /// <summary>The icon's width as a part of the button's.</summary>
    public float IconPart { get; init; } = 0.42f;

    protected override float IconSize => Extent.X * IconPart;
    protected override float Rise => Extent.X * 0.04f;

    private void Show(string icon, float size)
    {
        Size = new Vector2(size);
        Icon = icon;
    }
}
