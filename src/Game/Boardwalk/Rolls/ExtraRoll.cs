using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Boardwalk.Rolls;

/// <summary>
/// Shows that a double has earned one more roll. A die flies to the side and waits there until that roll, with the number of earned rolls.
/// </summary>
internal sealed class ExtraRoll : Node
{
    private const float AFTER_BAND = 0.9f, FLIGHT_SECONDS = 0.5f, POP_SECONDS = 0.25f;

    private static readonly Vector2 m_Band = new(0, 318), m_Side = new(-790, 200);

    private readonly Label m_Number = new("", TextLook.Hero, 64) { X = 48 };
    private int m_Earned;

    public ExtraRoll(string dice)
    {
        (Name, Active) = ("ExtraRoll", false);
        Add(new Image("fx/glow", 380) { Light = true, Tint = "#FFC65A", Alpha = 0.6f });
        Add(new Frame("ui/frame_panel") { Size = new Vector2(204, 116) });
        Add(new Image($"dice/{dice}_6", 96) { X = -46, Rotation = 10 });
        Add(m_Number);
    }

    public void Earn()
    {
        Tween.Kill(this);
        m_Number.Text = $"+{++m_Earned}";
        (Active, Position, Scale) = (true, m_Band, Vector2.Zero);
        this.TweenScale(1, POP_SECONDS, Ease.OutBack).Delay(AFTER_BAND);
        this.TweenPosition(m_Side, FLIGHT_SECONDS, Ease.InOutQuad).Delay(AFTER_BAND + POP_SECONDS);
    }

    public void Use()
    {
        Tween.Complete(this);
        m_Earned = Math.Max(0, m_Earned - 1);
        if (m_Earned > 0) m_Number.Text = $"+{m_Earned}";
        else this.TweenScale(0, POP_SECONDS, Ease.InBack).OnComplete(() => Active = false);
    }
}
