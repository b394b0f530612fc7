using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>A button with a second action, which runs when the player holds the button until its bar has filled.</summary>
public sealed class HoldButton : Button
{
    private const float HOLD_THRESHOLD = 0.1f;
    private const float HOLD_TIME = 1;

    private readonly Action m_Hold;
    private readonly Frame m_Fill = new("ui/progress_fill_fern") { Active = false, Anchor = Anchors.Bottom, Y = 16 };
    private float m_Held;

    public HoldButton(string picture, Text text, Action press, Action hold, float type = 36) : base(picture, text, press, type)
    {
        m_Hold = hold;
        Add(m_Fill);
    }

    /// <summary>Whether the button can be held. If not, holding the button does the same as a press.</summary>
    public bool CanBeHeld { get; set; } = true;

    public override void Update()
    {
        base.Update();
        var isFilling = CanBeHeld && IsHeld && IsHovered && m_Held < HOLD_THRESHOLD + HOLD_TIME;
        if (isFilling) m_Held += Stage.Current.Time.RealDelta;
        // The bar starts from zero again at the next press, and when the pointer has left the button and comes back.
        else if (!IsHeld || !IsHovered) m_Held = 0;
        var part = (m_Held - HOLD_THRESHOLD) / HOLD_TIME;
        m_Fill.Active = isFilling && part > 0;
        m_Fill.Size = new Vector2((Extent.X - 64) * Math.Clamp(part, 0.05f, 1), 12);
        if (isFilling && part >= 1) m_Hold();
    }

    protected override void OnPress()
    {
        if (m_Held < HOLD_THRESHOLD + HOLD_TIME) base.OnPress();
    }
}
