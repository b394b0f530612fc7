using Quillfern.Engine.Gallery;

namespace Quillfern.Game.Notices;

public sealed class NoticesFeature : Feature
{
    public override void Begin()
    {
        _ = NotificationManager.Instance;
        _ = ServerNotices.Instance;
    }

    public override IReadOnlyList<Exhibit> Exhibits => NoticesExhibits.All;
}
