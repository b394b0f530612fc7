using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Ui;

namespace Quillfern.Game.ChipStatus;

public sealed class ChipStatusFeature : Feature
{
    public override void Begin() => _ = ChipStatusManager.Instance;

    public override IReadOnlyList<Exhibit> Exhibits { get; } =
    [
        new("ChipStatusChangePopup", static () => new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer() } }, Change("Heavier", 2, isUp: true), Change("Lighter", 1, isUp: false)),
    ];

    private static ExhibitState Change(string name, int tier, bool isUp) => new(name, node => node.Find<PopupLayer>().Single().Show(new ChipStatusChange(ChipStatusTier.All[tier], isUp)));
}
