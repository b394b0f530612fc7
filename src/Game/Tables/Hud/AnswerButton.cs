using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Tables;

/// <summary>
/// One of the answers in an <see cref="AnswerStrip"/>. It shows when it doesn't count yet: the button is pale while all presses are ignored,
/// and its focus ring while only Enter and Space are.
/// </summary>
public class AnswerButton(string picture, Text text, Action press) : Button(picture, text, press, 34)
{
    private const float PALE = 0.55f, PALE_RING = 0.4f, FADE_SECONDS = 0.12f;

    /// <summary>How much the price grows when it has risen.</summary>
    private const float GROWTH = 0.35f;

    /// <summary>The opacity of the button and its first line. The price stays clear.</summary>
    private float m_Clarity = 1;

    private bool TakesKeys => Parent is not AnswerStrip { TakesKeys: false };

    public override void Update()
    {
        base.Update();
        var step = (1 - PALE) * Stage.Current.Time.RealDelta / FADE_SECONDS;
        Label.Alpha = m_Clarity = Math.Clamp(m_Clarity + (Haste.Of(this) is null ? step : -step), PALE, 1);
        // The price grows quickly and settles until the pause is over. A press that is ignored begins the pause anew, and so lets it grow again.
        if (SubLabel is { } price) price.Scale = new Vector2(1 + GROWTH * MathF.Sin(MathF.PI * MathF.Sqrt(1 - (Haste?.Left ?? 0))));
    }

    public override bool KeyDown(in InputEvent key) => key.Key is Key.Enter or Key.Space && !TakesKeys || base.KeyDown(key);

    protected override void Draw(Painter painter)
    {
        painter.Alpha *= m_Clarity;
        base.Draw(painter);
    }

    protected override void DrawOver(Painter painter)
    {
        if (!TakesKeys) painter.Alpha *= PALE_RING;
        base.DrawOver(painter);
    }
}
