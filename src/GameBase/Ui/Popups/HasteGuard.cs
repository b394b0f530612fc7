using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;

namespace Quillfern.Game.Ui;

/// <summary>Lies over the popups of one manager, and catches presses that come too early after a popup has appeared or closed.</summary>
public sealed class HasteGuard : Node
{
    public HasteGuard()
    {
        Name = "HasteGuard";
        Stretch = 0;
        MeetsPointer = true;
        Haste = Pause;
    }

    public Haste Pause { get; } = new();

    public override bool Covers(Vector2 local) => !Pause.IsOver;
}
