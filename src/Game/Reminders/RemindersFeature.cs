using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Hud.Menu;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Reminders;

public sealed class RemindersFeature : Feature
{
    public override void Begin() => _ = LocalNotificationsManager.Instance;

    public override IEnumerable<SettingsEntry> InSettings => [new("icons/bell", "REMINDERS", static () => PopupManager.Instance.Show<LocalNotificationsSettingsPopup>())];

    public override IReadOnlyList<Exhibit> Exhibits { get; } =
    [
        new("LocalNotificationsSettingsPopup", static () => new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer() } },
            new ExhibitState("Open", static node => node.Find<PopupLayer>().Single().Show<LocalNotificationsSettingsPopup>())),
    ];
}
