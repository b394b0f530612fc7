using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Rescue;

namespace Quillfern.Game.Rescue;

public sealed class RescueFeature : Feature
{
    public override IReadOnlyList<Exhibit> Exhibits =>
    [
        new("RescueNotice", static () => new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer() } },
            Show("Whole", new() { IsWhole = true }),
            Show("Part", new() { File = "/home/ada/.local/share/Quillfern/server/server.db.unreadable" })),
    ];

    public override void Begin() => _ = RescueNotice.Instance;

    private static ExhibitState Show(string name, RescuedData rescued) =>
        new(name, node => ((PopupLayer)node.Children[1]).Show(RescueNotice.MessageOf(rescued)));
}
