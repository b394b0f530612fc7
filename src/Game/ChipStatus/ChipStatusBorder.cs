using Quillfern.Engine.Ui;

namespace Quillfern.Game.ChipStatus;

/// <summary>On the ring round somebody's face: the inserts of the largest chip that his purse could hold. A light one leaves the ring plain.</summary>
public sealed class ChipStatusBorder : Image
{
    /// <param name="size">That of the ring.</param>
    public ChipStatusBorder(ChipStatusTier? tier, float size) : base("ui/avatar_frame_inserts", size)
    {
        Active = tier is not null;
        if (tier is not null) Tint = tier.Colour;
    }
}
