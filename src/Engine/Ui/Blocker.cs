using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;

namespace Quillfern.Engine.Ui;

/// <summary>Covers its whole parent, which usually fills the screen, so that no press reaches what is under it.</summary>
public sealed class Blocker : Node, IPress, IWheel
{
    private static readonly Colour m_Ink = "#0B1526";

    public Blocker(float dims = 0, Action? pressed = null)
    {
        (Dims, Pressed) = (dims, pressed);
        MeetsPointer = true;
        Stretch = 0;
    }

    /// <summary>How dark the blocker makes what is under it, 0 to 1.</summary>
    public float Dims { get; set; }
    public Action? Pressed { get; set; }

    protected internal override void Draw(Painter painter)
    {
        if (Dims > 0) painter.Fill(Box, m_Ink.Fade(Dims), m_Ink.Fade(Dims));
    }

    void IPress.Click(in PointerEvent at) => Pressed?.Invoke();
    void IWheel.Wheel(in PointerEvent at) { }
}
