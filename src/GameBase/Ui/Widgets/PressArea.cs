using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>A control without a look of its own, such as a face or a part of a row.</summary>
/// <param name="rim">How far the focus ring is inside the area, so that neither neighbours nor the edge of a list cover it.</param>
public sealed class PressArea(Action press, float rim = 0) : Pressable, IFocus
{
    /// <inheritdoc cref="IFocus.ComesLast"/>
    public bool ComesLast { get; init; }

    /// <summary>Returns whether a press would do something now. Null if it always does.</summary>
    public Func<bool>? IsOpen { get; init; }

    public override bool IsReady => base.IsReady && IsOpen?.Invoke() != false;

    protected override Box Outline => Box.Grown(-rim);
    protected override void OnPress() => press();
}
