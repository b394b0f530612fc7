using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Community;

/// <summary>A row of badge parts. Tab reaches it as a single control, in which Left and Right choose the part.</summary>
internal abstract class BadgeRow : Node, IFocus
{
    private readonly FocusRing m_Ring = new();

    protected BadgeRow() => MeetsPointer = true;

    bool IFocus.CanFocus => true;

    /// <summary>Chooses the next part to the right (1) or to the left (-1).</summary>
    protected abstract void Step(int direction);

    protected override void DrawOver(Painter painter)
    {
        if (Stage.Current.Keyboard.Marks(this)) m_Ring.Draw(painter, Box.Grown(-3), 28);
    }

    bool IFocus.KeyDown(in InputEvent key)
    {
        if (key.Key is not (Key.Left or Key.Right)) return false;
        Step(key.Key == Key.Right ? 1 : -1);
        return true;
    }
}
