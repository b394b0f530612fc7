using Quillfern.Engine.Gallery;
using Quillfern.GameBase.Core.Display;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud.Menu;

public static class MenuExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        PopupExhibits.Open("HamburgerPopup", static popups => popups.Show<HamburgerPopup>()),
        PopupExhibits.Open("SettingsPopup", ShowWithSizes<SettingsPopup>) with
        {
            States = [new ExhibitState("Developer", static node =>
            {
                UserManager.Instance.Information.Developer = true;
                node.Find<PopupLayer>().First().Show<SettingsPopup>();
                UserManager.Instance.Information.Developer = false;
            })],
        },
        PopupExhibits.Open("LanguageSelectPopup", static popups => popups.Show<LanguageSelectPopup>()),
        PopupExhibits.Open("ResolutionSelectPopup", ShowWithSizes<ResolutionSelectPopup>),
    ];

    /// <summary>Shows a popup that offers sizes for the window. The gallery doesn't ask the display for them.</summary>
    private static void ShowWithSizes<TPopup>(IPopupManager popups) where TPopup : BasePopup, new()
    {
        ResolutionManager.Instance.Resolutions = [new(2560, 1440), new(1920, 1080), new(1280, 720)];
        popups.Show<TPopup>();
    }
}
