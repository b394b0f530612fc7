using Quillfern.Engine.Ui;

namespace Quillfern.Game.ChipStatus;

/// <summary>
/// Coloured inserts for the ring around a portrait, which show the player's <see cref="ChipStatusTier"/>. Below the lowest tier, the ring
/// stays plain.
/// </summary>
public sealed class ChipStatusBorder : Image
{
    /// <param name="size">The size of the ring.</param>
    public ChipStatusBorder(ChipStatusTier? tier, float size) : base("ui/avatar_frame_inserts", size)
    {
        Active = tier is not null;
        if (tier is not null) Tint = tier.Colour;
    }
}
