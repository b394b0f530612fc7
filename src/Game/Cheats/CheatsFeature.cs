using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Hud.Menu;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Cheats;

/// <summary>Tools for those who build the game. Nobody else finds a way to them.</summary>
public sealed class CheatsFeature : Feature
{
    public override IEnumerable<SettingsEntry> InSettings => CheatPopup.IsAllowed ? [new("icons/gear", "SHOW_CHEATS", Open)] : [];

    public override IReadOnlyList<Exhibit> Exhibits { get; } =
    [
        new("CheatPopup", static () => new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer() } }, new ExhibitState("Large", static node =>
        {
            UserManager.Instance.Information = new UserInformation { UserID = 1, Developer = true };
            node.Find<PopupLayer>().First().Show<CheatPopup>();
        })),
    ];

    private static void Open()
    {
        PopupManager.Instance.Show<CheatPopup>();
        PopupManager.Instance.Hide<SettingsPopup>();
    }
}
