using Quillfern.Engine.Gallery;
using Quillfern.GameBase;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Rescue;

/// <summary>Tells players that a part of their disk is damaged.</summary>
public sealed class RescueFeature : Feature
{
    public override IReadOnlyList<Exhibit> Exhibits =>
    [
        PopupExhibits.Of("RescueNotice",
            ("Whole", static popups => popups.Show(RescueNotice.MessageOf(new() { IsWhole = true }))),
            ("Part", static popups => popups.Show(RescueNotice.MessageOf(new() { File = "/home/ada/.local/share/Quillfern/server/server.db.unreadable" })))),
    ];

    public override void Begin() => _ = RescueNotice.Instance;
}
