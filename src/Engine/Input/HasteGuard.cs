using System.Numerics;

namespace Quillfern.Engine.Input;

/// <summary>
/// Lies over others, and catches presses during its pause. It can hold back what lies anywhere below it on the screen, while a
/// <see cref="Node.Haste"/> only concerns the node's own children. Tab and the wheel pass through it.
/// </summary>
public sealed class HasteGuard : Node
{
    public HasteGuard()
    {
        Name = "HasteGuard";
        Stretch = 0;
        Haste = Pause;
    }

    public Haste Pause { get; } = new();

    public override bool Covers(Vector2 local) => !Pause.IsOver;
}
