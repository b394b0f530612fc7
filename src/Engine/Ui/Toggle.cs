using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;

namespace Quillfern.Engine.Ui;

/// <summary>A switch with a knob that slides and shows a tick or a cross. With the picture <c>ui/tick</c>, it is a box to tick.</summary>
public sealed class Toggle : Pressable, IKeepsState
{
    private const string SWITCH = "ui/toggle";
    private const float SLIDE_SECONDS = 0.2f;

    /// <summary>How far the knob moves, as a share of the width.</summary>
    private const float WAY = 56 / 148f;

    private readonly Picture m_OnPicture, m_OffPicture;
    private readonly Picture? m_OnKnob, m_OffKnob;
    private bool m_IsOn, m_Initial;
    private float m_Slid;

    public Toggle(bool isOn = false, Action<bool>? changed = null, string picture = SWITCH, float width = 132)
    {
        var pictures = Stage.Current.Host.Pictures;
        var isSwitch = picture == SWITCH;
        (m_OnPicture, m_OffPicture) = isSwitch
            ? (pictures["ui/toggle_groove_on"], pictures["ui/toggle_groove_off"])
            : (pictures[picture + "_on"], pictures[picture + "_off"]);
        if (isSwitch) (m_OnKnob, m_OffKnob) = (pictures["ui/toggle_knob_on"], pictures["ui/toggle_knob_off"]);
        Show(isOn);
        Size = m_OnPicture.Size * (width / m_OnPicture.Size.X);
        Changed += changed;
    }

    /// <summary>Raised when a press or the code has changed <see cref="IsOn"/>. <see cref="Show"/> doesn't raise it.</summary>
    public event Action<bool>? Changed;

    public bool IsOn
    {
        get => m_IsOn;
        set
        {
            if (m_IsOn == value) return;
            m_IsOn = value;
            Changed.Raise(value);
        }
    }

    /// <summary>
    /// Whether a press on the row around the switch does the same. With the keyboard, only the row is then reached, and not the switch.
    /// </summary>
    public bool IsPartOfRow { get; set; }

    public override bool CanFocus => base.CanFocus && !IsPartOfRow;

    /// <summary>The state. A double click switches only once, since its second press would mean the opposite of the first.</summary>
    public override object Meaning => IsOn;

    /// <summary>Sets the state immediately, without sliding and without raising <see cref="Changed"/>.</summary>
    public void Show(bool isOn) => (m_IsOn, m_Initial, m_Slid) = (isOn, isOn, isOn ? 1 : 0);

    /// <summary>
    /// Takes over the choice of the replaced switch. If the game has set another state since, the new switch already has that state and
    /// keeps it.
    /// </summary>
    void IKeepsState.Succeed(Node before)
    {
        var earlier = (Toggle)before;
        if (earlier.m_Initial != m_Initial || earlier.IsOn == m_IsOn) return;
        IsOn = earlier.IsOn;
        m_Slid = earlier.m_Slid;
    }

    public override void Update()
    {
        base.Update();
        var step = Stage.Current.Time.RealDelta / SLIDE_SECONDS;
        m_Slid = m_IsOn ? Math.Min(1, m_Slid + step) : Math.Max(0, m_Slid - step);
    }

    /// <summary>The drawings of a switch have a margin for their shadow, which the focus ring leaves out.</summary>
    protected override Box Outline => m_OnKnob is null
        ? Box
        : new Box(Box.Corner + Extent * new Vector2(0.11f, 0.17f), Extent * new Vector2(0.78f, 0.66f));

    protected override void OnPress() => IsOn = !IsOn;

    protected internal override void Draw(Painter painter)
    {
        painter.Grey = Math.Max(painter.Grey, Interactable ? 0 : 1);
        DrawParts(painter, Colour.White);
        if (!IsHovered || !Interactable) return;
        painter.Light = true;
        DrawParts(painter, Colour.White.Fade(0.06f));
        painter.Light = false;
    }

    private void DrawParts(Painter painter, Colour tint)
    {
        var size = Extent * (1 - 0.025f * Down);
        var box = new Box(Box.Centre - size / 2, size);
        if (m_OnKnob is null || m_OffKnob is null)
        {
            painter.Draw(m_IsOn ? m_OnPicture : m_OffPicture, box, tint);
            return;
        }
        var way = Ease.InOutCubic.At(m_Slid);
        if (way < 1) painter.Draw(m_OffPicture, box, tint);
        if (way > 0) painter.Draw(m_OnPicture, box, tint.Fade(way));
        var isNearOn = way > 0.5f;
        var moved = new Vector2((isNearOn ? way - 1 : way) * WAY * size.X, 0);
        painter.Draw(isNearOn ? m_OnKnob : m_OffKnob, new Box(box.Corner + moved, size), tint);
    }
}
