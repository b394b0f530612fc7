using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.ChipStatus;

/// <summary>
/// Shows the player's own <see cref="ChipStatusTier"/> on their portrait: by inserts in the ring around it, and by a chip. It updates
/// itself.
/// </summary>
/// <param name="size">The size of the ring.</param>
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
