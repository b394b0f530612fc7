using System.Numerics;
using Quillfern.Engine;

namespace Quillfern.Game.Ui;

/// <summary>Lies over the popups of one manager, and catches presses that come too early after a popup has appeared or closed.</summary>
internal sealed class HasteGuard : Node
{
    private readonly Haste m_Haste = new();

    public HasteGuard()
    {
        Name = "HasteGuard";
        Stretch = 0;
        MeetsPointer = true;
    }

    /// <inheritdoc cref="Haste.Begin"/>
    public void Begin(double seconds = Haste.SHORT) => m_Haste.Begin(seconds);

    public override bool Covers(Vector2 local) => !m_Haste.IsOver;
}
