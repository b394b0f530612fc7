using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Ui;

namespace Quillfern.Game.ChipStatus;

public sealed class ChipStatusFeature : Feature
{
    public override void Begin() => _ = ChipStatusManager.Instance;

    public override IEnumerable<Node> OnPortrait => [new OwnChipStatus(158)];

    public override IReadOnlyList<Exhibit> Exhibits { get; } =
    [
        PopupExhibits.Of("ChipStatusChangePopup",
            ("Heavier", static popups => popups.Show(new ChipStatusChange(ChipStatusTier.All[2], true))),
            ("Lighter", static popups => popups.Show(new ChipStatusChange(ChipStatusTier.All[1], false)))),
    ];
}
