using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Accounts;
using Quillfern.Game.Accounts.Consent;
using Quillfern.Game.Bridges;
using Quillfern.Game.Bridges.Push;
using Quillfern.Game.Members;
using Quillfern.GameBase;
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

namespace Quillfern.Game.Start;

/// <summary>
/// Runs the start of the game from the first frame to the log-in: creates the managers in a fixed order, connects to the server and
/// requests the configuration. After a restart of the game, only the configuration is requested again. A log-out also leads back there.
/// </summary>
public sealed class GameManager : Singleton<GameManager>
{
    private const float SECONDS_UNTIL_TOLD = 4;

    private bool m_HasLostGuest;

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
        Session.Instance.AutoPlayPoker = false;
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
        Apply(reply.Value ?? Session.Instance.Configuration);
    }

    private void Apply(GameConfiguration configuration)
    {
        Session.Instance.Configure(configuration);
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
