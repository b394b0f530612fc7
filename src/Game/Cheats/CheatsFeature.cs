using Quillfern.Engine.Gallery;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Cheats;

/// <summary>Tools for developers. Other players have no access to them.</summary>
public sealed class CheatsFeature : Feature
{
    public override IEnumerable<SettingsEntry> InSettings => CheatPopup.IsAllowed ? [new("icons/gear", "SHOW_CHEATS", Open)] : [];

    public override IReadOnlyList<Exhibit> Exhibits { get; } =
    [
        PopupExhibits.Of("CheatPopup", ("Large", static popups =>
        {
            UserManager.Instance.Information = new UserInformation { UserID = 1, Developer = true };
            popups.Show<CheatPopup>();
        })),
    ];

    private static void Open()
    {
        PopupManager.Instance.Show<CheatPopup>();
        PopupManager.Instance.Hide<SettingsPopup>();
    }
}
