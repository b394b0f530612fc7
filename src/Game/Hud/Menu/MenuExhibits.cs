using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud.Menu;

public static class MenuExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        Popup("HamburgerPopup", static popups => popups.Show<HamburgerPopup>()),
        Popup("SettingsPopup", static popups => popups.Show<SettingsPopup>()) with
        {
            States = [new ExhibitState("Developer", static node =>
            {
                UserManager.Instance.Information.Developer = true;
                node.Find<PopupLayer>().First().Show<SettingsPopup>();
                UserManager.Instance.Information.Developer = false;
            })],
        },
        Popup("LanguageSelectPopup", static popups => popups.Show<LanguageSelectPopup>()),
    ];

    private static Exhibit Popup(string name, Action<IPopupManager> show) => new(name, () =>
    {
        var popups = new PopupLayer();
        show(popups);
        return new Node { Stretch = 0, Content = { new Backdrop { Shade = 0.1f }, popups } };
    });
}
