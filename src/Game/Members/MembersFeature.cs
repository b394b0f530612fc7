using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Members;

/// <summary>
/// E-mail accounts, with which players find their purse again on another computer. Also the player's name, and the deletion of accounts.
/// </summary>
public sealed class MembersFeature : Feature
{
    public override void Begin()
    {
        _ = EmailAccountManager.Instance;
        _ = ConnectAccountManager.Instance;
        _ = ConnectProviderManager.Instance;
        _ = ConnectionRewards.Instance;
        _ = NameKeeper.Instance;
        _ = AccountDeletionManager.Instance;
    }

    /// <summary>
    /// Suggests the accounts that the player hasn't connected yet, since guests can lose their purse. In a lesson, that would only distract
    /// them.
    /// </summary>
    public override IEnumerable<HamburgerEntry> InMenu =>
    [
        new(
            "icons/mail",
            Text.Key(ConnectProviderManager.Instance.IsGuestAccount ? "SIGN_GUEST_BOOK" : "LINK_DEVICE"),
            static () => PopupManager.Instance.Show<ConnectAccountPopup>())
        {
            IsThere = static () => CanConnect && PopupManager.Instance.TableOnScreen is not { IsTutorial: true },
        },
    ];

    public override IEnumerable<SettingsEntry> InSettings =>
    [
        new("icons/pencil", "CHANGE_NAME", static () => PopupManager.Instance.Show<ChangeNamePopup>()),
        ConnectProviderManager.Instance.IsProviderConnected(EmailCredentials.PROVIDER)
            ? new("icons/mail", "EMAIL_CONNECTED", null)
            : new("icons/mail", "CONNECT_EMAIL", static () => PopupManager.Instance.Show(new EmailRegistration())),
        .. Network(),
        new("icons/bin", "DELETE_ACCOUNT", AccountDeletionManager.StartDeletionProcess),
        .. Session.Instance.EnableWithdrawPurchase ? Help("icons/refresh", "WITHDRAW_FROM_PURCHASE", HelpPages.WITHDRAWAL) : [],
        .. Help("icons/help", "HELP", HelpPages.ALL),
        .. Help("icons/info", "TRADEMARKS", HelpPages.TRADEMARKS),
    ];

    public override IReadOnlyList<Exhibit> Exhibits => MembersExhibits.All;

    private static bool CanConnect =>
        !ConnectProviderManager.Instance.IsProviderConnected(EmailCredentials.PROVIDER) || ConnectProviderManager.Instance.CanConnectFacebook;

    private static IEnumerable<SettingsEntry> Network()
    {
        if (!LoginProvider.Facebook.IsAvailable) return [];
        return
        [
            ConnectProviderManager.Instance.IsProviderConnected(ProviderNames.FACEBOOK)
                ? new("icons/friends", "FACEBOOK_CONNECTED", null)
                : new("icons/friends", "CONNECT_FACEBOOK", ConnectAccountManager.Instance.ConnectFacebook),
        ];
    }

    /// <summary>Returns a settings entry for a help page, if that page exists.</summary>
    private static IEnumerable<SettingsEntry> Help(string icon, string key, string page) =>
        HelpshiftConfigManager.HasPage(page) ? [new(icon, key, () => HelpshiftConfigManager.ShowPage(page))] : [];
}
