using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.ChipStatus;

/// <summary>The picture of a chip on each portrait, which shows how rich the player is.</summary>
public sealed class ChipStatusFeature : Feature
{
    public override void Begin() => _ = ChipStatusManager.Instance;

    public override IEnumerable<Node> OnPortrait => [new OwnChipStatus(158)];

    /// <summary>
    /// Adds the badge for the player's chips. The local player's badge comes from <see cref="ChipStatusManager"/>, which doesn't change it
    /// while they play.
    /// </summary>
    public override void AddTo(PokerPlayerView seat, TableView table)
    {
        var own = seat.Player.IsClientUser ? ChipStatusManager.Instance.CurrentClientChipStatus : null;
        if ((own ?? ChipStatusTier.Of(seat.Player.UserChipsOnBank)) is not { } tier) return;
        seat.Face.Add(new ChipStatusBorder(tier, PokerPlayerView.FRAME));
        seat.EndOfPlate.Add(new Image(tier.Badge, 40) { Name = "ChipStatus" });
    }

    public override IReadOnlyList<Exhibit> Exhibits { get; } =
    [
        PopupExhibits.Of("ChipStatusChangePopup",
            ("Heavier", static popups => popups.Show(new ChipStatusChange(ChipStatusTier.All[2], true))),
            ("Lighter", static popups => popups.Show(new ChipStatusChange(ChipStatusTier.All[1], false)))),
    ];
}
