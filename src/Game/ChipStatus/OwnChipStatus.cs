using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.ChipStatus;

/// <summary>How heavy the player's own purse is, as it changes: told by the ring round his face, and by the chip on it.</summary>
/// <param name="size">That of the ring.</param>
public sealed class OwnChipStatus(float size) : Node
{
    protected override void OnEnable()
    {
        Hear(ChipStatusManager.Instance.Changed, Refresh);
        Refresh();
    }

    private void Refresh()
    {
        Clear();
        if (ChipStatusManager.Instance.CurrentClientChipStatus is not { } tier) return;
        Add(new ChipStatusBorder(tier, size));
        Add(new Image(tier.Badge, size * 0.28f) { Position = new Vector2(-0.3f, 0.3f) * size });
    }
}
