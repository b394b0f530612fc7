using System.Text.Json;
using Quillfern.Engine;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Members;

namespace Quillfern.GameBase;

/// <summary>What holds from one log-in to the next: the server's configuration and how the player has logged in. Also logs them out.</summary>
public sealed class Session : Singleton<Session>
{
    /// <summary>The key of the device's last log-in. It is the same for all players.</summary>
    private const string LAST_LOGIN = "userLastLoginSaveKey_-1";

    private readonly Busy m_Leaving = new();

    /// <summary>The last configuration that the server has sent.</summary>
    public GameConfiguration Configuration { get; private set; } = new();

    /// <summary>Whether the server accepts only players whose age it knows.</summary>
    public bool AgeGateRequired => Configuration.Game.Bool(MemberSettings.ASKS_FOR_AGE);

    /// <summary>Whether the store is asked for the player's age before the game asks the player.</summary>
    public bool EnablePlatformAgeGate => Configuration.Game.Bool("enablePlatformAgeGate");

    /// <summary>Whether the menu has a help page about withdrawing from a purchase.</summary>
    public bool EnableWithdrawPurchase => Configuration.Game.Bool(MemberSettings.HAS_WITHDRAWAL_PAGE);

    /// <summary>How the player has logged in this time.</summary>
    public LoginType LoginType { get; set; } = LoginType.Guest;

    /// <summary>
    /// Whether the game calls automatically at each of the player's turns, for tests. Released versions ignore this. Switched off by a
    /// restart of the game.
    /// </summary>
    public bool AutoPlayPoker { get; set; }

    /// <summary>
    /// The name of the way in which somebody last logged in on this device, so that the next start uses it again. Empty if the next start
    /// shows the buttons.
    /// </summary>
    public static string LastLogin
    {
        get => SaveAndLoadProxy.Instance.Plain.Get(LAST_LOGIN, "");
        set => SaveAndLoadProxy.Instance.Plain.Set(LAST_LOGIN, value);
    }

    /// <summary>Takes over a new configuration. If it has no game settings, the previous ones remain valid.</summary>
    public void Configure(GameConfiguration configuration)
    {
        if (configuration.Game.ValueKind == JsonValueKind.Undefined) configuration.Game = Configuration.Game;
        Configuration = configuration;
    }

    /// <summary>Logs the player out. Their account and settings stay as they are.</summary>
    public void Logout()
    {
        APIManager.Instance.ReportAPIAction(APIActionList.LOG_OUT);
        ChangePlayer();
    }

    /// <summary>
    /// Leaves the player's tables, so that their chips return to them, deletes the stored log-in, and shows the log-in screen. The player's
    /// settings stay stored, and so does the secret that opens a guest's account.
    /// </summary>
    public async void ChangePlayer()
    {
        if (m_Leaving.IsOn) return;
        await m_Leaving.During(GamesController.Instance.GetUp);
        SaveAndLoadProxy.Instance.Plain.Delete(LAST_LOGIN);
        ProtectedStorage.DeleteAll(Stage.Current.Host.DataFolder);
        GameEvents.OnLoggedOut.Raise();
        ApplicationManager.Instance.RestartGame();
    }
}
