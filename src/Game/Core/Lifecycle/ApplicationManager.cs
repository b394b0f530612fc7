using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Bridges;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Localisation;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Login;
using Quillfern.Game.Login.Providers;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Core.Lifecycle;

/// <summary>The game as a running program: a restart from inside, the log-out, the end, and pages outside.</summary>
public sealed class ApplicationManager : Singleton<ApplicationManager>, IUpdate
{
    private const double TIME_PAUSED_FOR_RESTART = 300;
    private const double TIME_PAUSED_TO_NOTE = 5;

    private readonly Busy m_Leaving = new();
    private double m_LastFrame = Stage.Current.Host.Clock;
    private long m_Moves;

    /// <summary>After a long sleep nothing that the game knows holds any more.</summary>
    private bool m_IsOutdated;

    /// <summary>From <see cref="RestartGame"/> until the start scene stands again.</summary>
    public bool Restarting { get; private set; }

    /// <summary>The player is paying: however long that takes him, the game doesn't begin anew behind it.</summary>
    public bool PurchaseMode { get; set; }

    /// <summary>
    /// Brings the game back to the start scene with an empty player, from where configuration and log-in run again. The common way out of
    /// faults that nothing else can mend, so it never gives way to a change of scene.
    /// </summary>
    public void RestartGame()
    {
        Log.Info($"The game restarts. Restarting already: {Restarting}.");
        if (Restarting) return;
        (Restarting, m_IsOutdated) = (true, false);
        StopRoutines();
        ExternalCommunicationManager.Instance.ResetValuesDuringRestartGame();
        UserManager.Instance.Reset();
        GameEvents.OnRestart.Raise();
        SceneLoadManager.Instance.LoadScene(SceneNames.START_SCENE, forceLoadScene: true);
    }

    /// <summary>The player leaves. What is his stays as it is until he comes back.</summary>
    public void Logout()
    {
        APIManager.Instance.ReportAPIAction(APIActionList.LOG_OUT);
        ChangePlayer();
    }

    /// <summary>
    /// Leads to the log-in screen, and forgets what would open the last player's purse. Settings stay, each player's his own, and his chips don't
    /// stay behind at a table.
    /// </summary>
    public async void ChangePlayer()
    {
        if (m_Leaving.IsOn) return;
        await m_Leaving.During(GamesController.Instance.GetUp);
        LoginProvider.Clear();
        ProtectedStorage.DeleteAll(Stage.Current.Host.DataFolder);
        FacebookManager.Instance.Logout();
        RestartGame();
    }

    public void QuitGame()
    {
        APIManager.LeaveBreadcrumb("ApplicationManager; QuitGame");
        APIManager.Instance.ReportAPIAction(APIActionList.APPLICATION_QUIT);
        Stage.Current.Quit();
    }

    /// <summary>Opens a page in the browser, or tells where it lies when there is none.</summary>
    public void OpenUrl(string address)
    {
        if (address.Length == 0)
        {
            PopupManager.Instance.ShowMessage(Text.Key("NO_PAGE_TITLE"), Text.Key("NO_PAGE_MESSAGE"));
            return;
        }
        address = LanguageManager.WithLanguage(address);
        if (Stage.Current.Host.OpenAddress(address)) return;
        PopupManager.Instance.ShowMessage(Text.Key("NO_BROWSER_TITLE"), Text.Key("NO_BROWSER_MESSAGE", ("ADDRESS", address)));
    }

    /// <summary>
    /// Notices when the program or the whole machine has slept. After a long sleep the game begins anew as soon as the player is back: machines
    /// also wake by themselves, and whoever logs in has come. A window in the background is no sleep, since its tables go on.
    /// </summary>
    public void Update()
    {
        var now = Stage.Current.Host.Clock;
        // The frames' clock stands still with the machine on some systems.
        var slept = Math.Max(now - m_LastFrame, Stage.Current.Time.RealDelta);
        m_LastFrame = now;
        if (slept > TIME_PAUSED_TO_NOTE) Log.Info($"The game has slept for {slept:0} seconds.");
        m_IsOutdated |= slept > TIME_PAUSED_FOR_RESTART && !PurchaseMode && ExternalCommunicationManager.Instance.TokenIsSet;
        var moves = Stage.Current.Pointer.Moves;
        if (m_IsOutdated && moves != m_Moves) RestartGame();
        m_Moves = moves;
    }

    protected override void OnCreate()
    {
        Hear(Stage.Current.Scenes.Loaded, Complete);
        Hear(ExternalCommunicationManager.Instance.Lost, RestartGame);
    }

    private void Complete(string scene)
    {
        if (scene != SceneNames.START_SCENE || !Restarting) return;
        Restarting = false;
        GameEvents.OnRestartComplete.Raise();
    }
}
