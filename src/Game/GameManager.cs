using System.Collections;
using System.Text.Json;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Accounts;
using Quillfern.Game.Accounts.Consent;
using Quillfern.Game.Accounts.Providers;
using Quillfern.Game.Bridges;
using Quillfern.Game.Bridges.Push;
using Quillfern.Game.Members;
using Quillfern.Game.Tables;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Diagnostics;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Net.Http.Cache;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Http;

namespace Quillfern.Game;

/// <summary>
/// Runs the start of the game from the first frame to the log-in: creates the managers in a fixed order, connects to the server and
/// requests the configuration. After a restart of the game, only the configuration is requested again. A log-out also leads back there.
/// </summary>
public sealed class GameManager : Singleton<GameManager>
{
    private const float SECONDS_UNTIL_TOLD = 4;

    private readonly Busy m_Leaving = new();
    private bool m_HasLostGuest;

    /// <summary>The last configuration that the server has sent.</summary>
    public GameConfiguration Configuration { get; private set; } = new();

    /// <summary>Whether the server accepts only players whose age it knows.</summary>
    public bool AgeGateRequired => Configuration.Game.Bool("ageGateRequired");

    /// <summary>Whether the store is asked for the player's age before the game asks the player.</summary>
    public bool EnablePlatformAgeGate => Configuration.Game.Bool("enablePlatformAgeGate");

    /// <summary>Whether the menu has a help page about withdrawing from a purchase.</summary>
    public bool EnableWithdrawPurchase => Configuration.Game.Bool("enableWithdrawPurchase");

    /// <summary>How the player has logged in this time.</summary>
    public LoginType LoginType { get; set; } = LoginType.Guest;

    /// <summary>
    /// Whether the game calls automatically at each of the player's turns, for tests. Released versions ignore this. Switched off by a
    /// restart of the game.
    /// </summary>
    public bool AutoPlayPoker { get; set; }

    public FrameCounter FrameCounter { get; } = new();

    private static BaseConfig Config => ApplicationManager.Instance.Config;

    /// <summary>
    /// Starts the game. The start screen is already visible. <paramref name="config"/> may take a while, until the address of a local
    /// server is known.
    /// </summary>
    public async Task Begin(Task<BaseConfig> config, IConnectionBoxes boxes)
    {
        Run(TellWhenLate(config));
        MachineCulture.Replace();
        GameEvents.OnGameManagerStarted.Raise();
        Managers.Make();
        _ = SoundManager.Instance.MakeSounds();
        GameEvents.OnCacheMaintenanceStarted.Raise();
        var maintenance = CacheManager.Instance.StartMaintenance();
        ApplicationManager.Instance.Config = await config;
        ApplicationLogger.Instance.SetKeyValue("Build platform", Config.BuildPlatformText);
        ApplicationLogger.Instance.SetKeyValue("Environment", $"{Config.EnvironmentType}");
        ApplicationLogger.Instance.SetKeyValue("Version", Config.BuildVersion);
        var identity = DeviceIdentity.Load(Stage.Current.Host.DataFolder);
        UserManager.Instance.DeviceID = identity.DeviceId;
        m_HasLostGuest = identity.ReplacesLost || identity.IsNew && LoginProvider.Last is not null;
        KnownBridges.Add(Config.BuildPlatform, static () => EmailAccountManager.StoredAddress);
        ExternalCommunicationManager.Instance.Init(Config, boxes);
        _ = PushNotificationManager.Instance;
        Node.AddComponent(FrameCounter);
        if (!Config.Release) Node.AddComponent(new DebugKeys());
        await maintenance;
        GameEvents.OnCacheMaintenanceCompleted.Raise();
        // The log-in is part of the start scene. It would miss its event if the configuration arrived before that scene is loaded.
        await Waits.WaitUntil(static () => Stage.Current.Scenes.Current == SceneNames.START_SCENE, DestroyToken);
        Hear(GameEvents.OnRestartComplete, AskForConfiguration);
        AskForConfiguration();
    }

    /// <summary>
    /// Returns whether somebody has played on this device as a guest whose identity is lost, so that the server can't recognise them.
    /// Returns true only at the first call.
    /// </summary>
    public bool TakeLostGuest()
    {
        var hasLost = m_HasLostGuest;
        m_HasLostGuest = false;
        return hasLost;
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
        LoginProvider.Clear();
        ProtectedStorage.DeleteAll(Stage.Current.Host.DataFolder);
        FacebookManager.Instance.Logout();
        ApplicationManager.Instance.RestartGame();
    }

    private async void AskForConfiguration()
    {
        try
        {
            await TakeConfiguration();
        }
        catch (Exception fault) when (!IsDestroyed)
        {
            Log.Error("The game can't go on with its configuration.", fault);
            PopupManager.Instance.Show(ConnectionTrouble.OfStart(fault, ApplicationManager.Instance.RestartGame));
        }
    }

    private async Task TakeConfiguration()
    {
        Features.Begin();
        AutoPlayPoker = false;
        GameEvents.OnSetGameData.Raise();
        var line = ExternalCommunicationManager.Instance;
        line.SetMasterVariable("gameVersion", Config.BuildVersion);
        line.SetMasterVariable("deviceProvider", Config.BuildPlatformText);
        line.SetMasterVariable("deviceId", UserManager.Instance.DeviceID);
        var asked = line.Ask(new GetConfig());
        GameEvents.OnConfigRequested.Raise();
        Run(TellWhenLate(asked));
        var reply = await asked;
        if (IsDestroyed) return;
        // If there is no answer, or an error that ends the start, the player already sees a message about it. So loading ends here.
        if (!reply.IsAnswered || reply.Error is { EndsThisRun: true }) return;
        Apply(reply.Value ?? Configuration);
    }

    private void Apply(GameConfiguration configuration)
    {
        // If the answer has no game settings, the previous ones remain valid.
        if (configuration.Game.ValueKind == JsonValueKind.Undefined) configuration.Game = Configuration.Game;
        Configuration = configuration;
        GameEvents.OnConfigLoaded.Raise();
        if (configuration.DataPairs is { } pairs)
        {
            DataPairManager.Instance.Init(pairs);
            ConsentManager.Instance.Init(pairs);
        }
        LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.ConfigLoaded);
        // Some servers escape the slashes of an address twice.
        var texts = configuration.TextAddress.Replace("\\", "", StringComparison.Ordinal);
        LanguageManager.Instance.LoadLocalization(texts, configuration.TextVersion, $"{Config.EnvironmentType}");
    }

    /// <summary>Reports that the server is late, if the task hasn't ended after some seconds.</summary>
    /// <param name="awaited">The request for the server's address or for its configuration.</param>
    private IEnumerator TellWhenLate(Task awaited)
    {
        // The time counts from the first frame of this routine, so that slow steps of the game itself aren't blamed on the server.
        var latest = Stage.Current.Time.Real + SECONDS_UNTIL_TOLD;
        yield return new Until(() => Stage.Current.Time.Real >= latest || awaited.IsCompleted);
        if (awaited.IsCompleted) yield break;
        Log.Warning("No configuration has come within 4 seconds.");
        GameEvents.OnGameLoadTimedOut.Raise();
    }
}
