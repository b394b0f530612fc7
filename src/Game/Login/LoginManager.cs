using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Bridges;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Core.Localisation;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Net.Http.Services;

namespace Quillfern.Game.Login;

/// <summary>
/// Takes the player from the loaded configuration to the loading of his data: the log-in of last time by itself, or the start screen's
/// buttons. Lives on the start scene.
/// </summary>
public sealed class LoginManager : Component
{
    private const string LAST_LOGIN = "userLastLoginSaveKey";
    private const string GUEST = "guest";

    private bool m_IsLoggingIn;

    protected override void OnCreate()
    {
        GameEvents.OnStartLogin += StartLogin;
        AuthenticationEvents.OnPlayAsGuestSelected += HandleLoginAsGuest;
    }

    protected override void OnDestroy()
    {
        GameEvents.OnStartLogin -= StartLogin;
        AuthenticationEvents.OnPlayAsGuestSelected -= HandleLoginAsGuest;
    }

    private void StartLogin()
    {
        UserManager.Instance.ConnectProvider = GameManager.Instance.Config.BuildPlatformText;
        if (SaveAndLoadProxy.Instance.Load(LAST_LOGIN) == GUEST) HandleLoginAsGuest();
        else GameEvents.OnShowLoginScreen.Raise();
    }

    private async void HandleLoginAsGuest()
    {
        if (m_IsLoggingIn) return;
        m_IsLoggingIn = true;
        var identity = DeviceIdentity.Load(Stage.Current.Host.DataFolder);
        var reply = await UserService.DoLogin(identity.GuestSecret, UserManager.Instance.ConnectProvider, identity.DeviceId, []);
        m_IsLoggingIn = false;
        if (IsDestroyed) return;
        if (reply.IsResult(out var login)) Continue(login);
        else GameEvents.OnShowLoginScreen.Raise();
    }

    private static void Continue(LoginReply login)
    {
        // Stored before the player is known: the log-in of last time belongs to the device.
        SaveAndLoadProxy.Instance.Save(LAST_LOGIN, GUEST);
        DataProcessManager.Instance.InitialiseUserData(login);
        Log.Info($"Logged in as {login}.");
        LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.UserLoggedIn);
        APIManager.Instance.ReportAPIAction(APIActionList.USER_LOGGED_IN);
        GameEvents.OnLoginSuccessful.Raise();
        LoadEvents.OnShowLoadingScreen.Raise();
        _ = DataProcessManager.Instance.InitiateDataLoading(LanguageManager.Instance.CurrentLanguage);
    }
}
