using System.Globalization;
using System.Text.Json.Nodes;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Bridges.Push;

/// <summary>
/// Asks once at the start whether the device may show notifications, and tells the server where to send them. The game continues without
/// waiting for the player's answer, which may come before or after the log-in.
/// </summary>
public sealed class PushNotificationManager : Singleton<PushNotificationManager>
{
    private bool m_LoggedIn;
    private bool m_UpdatedToken;

    /// <summary>The service that shows notifications. Null if there is none, as on desktops.</summary>
    public static IPushSdk? Service { get; set; }

    /// <summary>Raised with the text of each notification that arrives while the game runs.</summary>
    public event Action<string>? OnDidReceivePushNotification;

    /// <summary>The address of this device for notifications. Empty until the player has allowed them.</summary>
    public string PushToken { get; private set; } = "";

    protected override void OnCreate()
    {
        if (Service is not { } service) return;
        service.Received += Receive;
        Hear(GameEvents.OnLoginSuccessful, NoteLogin);
        Hear(GameEvents.OnGameDataProcessed, NoteCreationDate);
        Hear(GameEvents.OnRestart, Reset);
        _ = Register(service);
    }

    protected override void OnDestroy()
    {
        Service?.Received -= Receive;
    }

    private async Task Register(IPushSdk service)
    {
        try
        {
            if (!await service.RequestPermission()) return;
            PushToken = await service.GetToken();
        }
        catch (Exception fault)
        {
            Log.Warning($"This device can't be reached by notices: {fault.Message}");
            return;
        }
        if (IsDestroyed || PushToken.Length == 0) return;
        Log.KeepSecret(PushToken);
        APIManager.LeaveBreadcrumb("PushNotificationManager; Got a push token");
        UpdatePushToken();
    }

    private void NoteLogin()
    {
        m_LoggedIn = true;
        Service?.SetUserId(UserManager.Instance.Information.UserID.ToString(CultureInfo.InvariantCulture));
        UpdatePushToken();
    }

    private static void NoteCreationDate() => Service?.SetDate("creationDate", UserManager.Instance.Information.CreationDate);

    private void Reset() => (m_LoggedIn, m_UpdatedToken) = (false, false);

    private void UpdatePushToken()
    {
        if (!m_LoggedIn || m_UpdatedToken || PushToken.Length == 0) return;
        m_UpdatedToken = true;
        _ = ExternalCommunicationManager.Instance.Call("user/set-push-device-id", new JsonObject { ["pushDeviceId"] = PushToken }, Delivery.Aside);
    }

    private void Receive(string message)
    {
        APIManager.LeaveBreadcrumb("PushNotificationManager; Got a push notification");
        OnDidReceivePushNotification.Raise(message);
    }
}
