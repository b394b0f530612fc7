using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Ui;

/// <summary>A switch. <c>ui/toggle</c> shows a tick or a cross, <c>ui/tick</c> is a box to tick.</summary>
public sealed class Toggle : Pressable
{
    private readonly Picture m_OnPicture;
    private readonly Picture m_OffPicture;
    private bool m_IsOn;

    public Toggle(bool isOn = false, Action<bool>? changed = null, string picture = "ui/toggle", float width = 132)
    {
        (m_OnPicture, m_OffPicture) = (Stage.Current.Host.Pictures[picture + "_on"], Stage.Current.Host.Pictures[picture + "_off"]);
        m_IsOn = isOn;
        Size = m_OnPicture.Size * (width / m_OnPicture.Size.X);
        Changed += changed;
    }

    /// <summary>Told by every real change, whoever made it.</summary>
    public event Action<bool>? Changed;

    public bool IsOn
    {
        get => m_IsOn;
        set
        {
            if (m_IsOn == value) return;
            m_IsOn = value;
            Changed?.Invoke(value);
        }
    }

    /// <summary>Shows a state without telling anyone.</summary>
    public void Show(bool isOn) => m_IsOn = isOn;

    /// <summary>The drawings of a switch have room for their shadow.</summary>
    protected override Box Outline => Extent.X > Extent.Y
        ? new Box(Box.Corner + Extent * new Vector2(0.11f, 0.17f), Extent * new Vector2(0.78f, 0.66f))
        : Box;

    protected override void OnPress() => IsOn = !IsOn;

    protected internal override void Draw(Painter painter)
    {
        var size = Extent * (1 - 0.025f * Down);
        painter.Grey = Math.Max(painter.Grey, Interactable ? 0 : 1);
        var box = new Box(Box.Centre - size / 2, size);
        painter.Draw(m_IsOn ? m_OnPicture : m_OffPicture, box, Colour.White);
        if (!IsHovered || !Interactable) return;
        painter.Light = true;
        painter.Draw(m_IsOn ? m_OnPicture : m_OffPicture, box, Colour.White.Fade(0.06f));
        painter.Light = false;
    }
}
