using System.Numerics;
using Quillfern.Engine;

namespace Quillfern.Game.Ui;

/// <summary>Lies over the popups of one manager, and catches presses that come too early after a popup has appeared or closed.</summary>
internal sealed class HasteGuard : Node
{
    private Haste m_Haste;

    public HasteGuard()
    {
        Name = "HasteGuard";
        Stretch = 0;
        MeetsPointer = true;
    }

    /// <inheritdoc cref="Haste.Begin"/>
    public void Begin(bool afterWords = false) => m_Haste = Haste.Begin(afterWords);

    public override bool Covers(Vector2 local) => !m_Haste.IsOver;
}
