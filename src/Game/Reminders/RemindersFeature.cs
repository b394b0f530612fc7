using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Reminders;

/// <summary>
/// Messages on the desktop that something is ready in the village, while the player is using another window or has closed the game.
/// </summary>
public sealed class RemindersFeature : Feature
{
    public override void Begin() => _ = LocalNotificationsManager.Instance;

    public override IEnumerable<SettingsEntry> InSettings => Stage.Current.Host.HasNotices
        ? [new("icons/bell", "REMINDERS", static () => PopupManager.Instance.Show<LocalNotificationsSettingsPopup>())]
        : [];

    public override IReadOnlyList<Exhibit> Exhibits { get; } =
    [
        PopupExhibits.Of("LocalNotificationsSettingsPopup", ("Open", static popups => popups.Show<LocalNotificationsSettingsPopup>())),
    ];
}
