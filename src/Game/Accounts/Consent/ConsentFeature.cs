using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Accounts.Consent;

/// <summary>Lets the player change in the settings what they have allowed at the log-in.</summary>
public sealed class ConsentFeature : Feature
{
    public override IEnumerable<SettingsEntry> InSettings =>
        [new("icons/shield", "PRIVACY", static () => PopupManager.Instance.Show(new ConsentQuestion(OnlySettings: true)))];
}
