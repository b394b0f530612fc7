using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Tables;

/// <summary>
/// An answer in an <see cref="AnswerStrip"/>. After a new question, it ignores Enter and Space for a moment, and its focus ring is pale.
/// </summary>
public class AnswerButton(string picture, Text text, Action press) : Button(picture, text, press, 34)
{
    private const float PALE_RING = 0.4f;

    /// <summary>The second line. Null if the button has none.</summary>
    internal Label? Price => SubLabel;

    private bool TakesKeys => Parent is not AnswerStrip { TakesKeys: false };

    public override void Update()
    {
        base.Update();
        Price?.Scale = ScaleOfPrice(Haste, 0.35f);
    }

    /// <summary>
    /// Returns the scale of a price during the pause after it has risen. It is large at first, to catch the eye, and settles until presses
    /// count. A press that is ignored begins the pause anew, and so lets the price grow again.
    /// </summary>
    /// <param name="risen">The pause. Null if the answer has none.</param>
    /// <param name="growth">By how much the price is larger at first.</param>
    public static Vector2 ScaleOfPrice(Haste? risen, float growth) => new(1 + growth * MathF.Pow(risen?.Left ?? 0, 2));

    public override bool KeyDown(in InputEvent key) => key.Key is Key.Enter or Key.Space && !TakesKeys || base.KeyDown(key);

    protected override void DrawOver(Painter painter)
    {
        if (!TakesKeys) painter.Alpha *= PALE_RING;
        base.DrawOver(painter);
    }
}
