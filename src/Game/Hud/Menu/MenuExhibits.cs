using Quillfern.Engine.Gallery;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud.Menu;

public static class MenuExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        PopupExhibits.Open("HamburgerPopup", static popups => popups.Show<HamburgerPopup>()),
        PopupExhibits.Open("SettingsPopup", static popups => popups.Show<SettingsPopup>()) with
        {
            States = [new ExhibitState("Developer", static node =>
            {
                UserManager.Instance.Information.Developer = true;
                node.Find<PopupLayer>().First().Show<SettingsPopup>();
                UserManager.Instance.Information.Developer = false;
            })],
        },
        PopupExhibits.Open("LanguageSelectPopup", static popups => popups.Show<LanguageSelectPopup>()),
    ];
}
