using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Core.Lifecycle;

/// <summary>The game as a running program: its configuration, restarting without closing the window, quitting, and opening web pages.</summary>
public sealed class ApplicationManager : Singleton<ApplicationManager>, IUpdate
{
    private const double TIME_PAUSED_FOR_RESTART = 300;
    private const double TIME_PAUSED_TO_NOTE = 5;

    /// <summary>Seconds during which the same page isn't opened again, since many people double-click.</summary>
    private const double DOUBLE_CLICK = 0.5;

    private double m_LastFrame = Stage.Current.Host.Clock;
    private (string Address, double Time) m_LastPage = ("", 0);

    /// <summary>Set at the start of the game, when the server's address is known.</summary>
    public BaseConfig Config { get; set; } = new();

    /// <summary>Whether the game is restarting, from the call of <see cref="RestartGame"/> until the start scene has been loaded.</summary>
    public bool Restarting { get; private set; }

    /// <summary>
    /// Whether the player is paying in the store or watching an advert. A long sleep or a new day doesn't restart the game then.
    /// </summary>
    public bool PurchaseMode { get; set; }

    /// <summary>
    /// Brings the game back to the start scene without a player. The configuration is then requested again, and the player logs in again.
    /// Faults that nothing else can repair lead here, so this also interrupts a change of scene.
    /// </summary>
    public void RestartGame()
    {
        Log.Info($"The game restarts. Restarting already: {Restarting}.");
        if (Restarting) return;
        Restarting = true;
        StopRoutines();
        // .NET remembers the time zone, but the player may have travelled since the last log-in.
        TimeZoneInfo.ClearCachedData();
        ExternalCommunicationManager.Instance.ResetValuesDuringRestartGame();
        UserManager.Instance.Reset();
        GameEvents.OnRestart.Raise();
        SceneLoadManager.Instance.LoadScene(SceneNames.START_SCENE, forceLoadScene: true);
    }

    public void QuitGame()
    {
        APIManager.LeaveBreadcrumb("ApplicationManager; QuitGame");
        APIManager.Instance.ReportAPIAction(APIActionList.APPLICATION_QUIT);
        Stage.Current.Quit();
    }

    /// <summary>Opens a page in the browser. Without a browser, shows the address to the player.</summary>
    public void OpenUrl(string address)
    {
        if (address.Length == 0)
        {
            PopupManager.Instance.ShowMessage(Text.Key("NO_PAGE_TITLE"), Text.Key("NO_PAGE_MESSAGE"));
            return;
        }
        address = LanguageManager.WithLanguage(address);
        var now = Stage.Current.Time.Real;
        if (address == m_LastPage.Address && now - m_LastPage.Time < DOUBLE_CLICK) return;
        if (Stage.Current.Host.OpenAddress(address))
        {
            m_LastPage = (address, now);
            return;
        }
        // An ordinary message would appear below the popup that keeps a player out during a break.
        PopupManager.Instance.Show(new ErrorMessagePopupParams
        {
            Title = Text.Key("NO_BROWSER_TITLE"),
            Message = Text.Key("NO_BROWSER_MESSAGE", ("ADDRESS", address)),
        });
    }

    /// <summary>
    /// Notices when the program or the whole computer has slept. After a long sleep the game restarts, since its data may be out of date. A
    /// window in the background isn't asleep, since its tables go on.
    /// </summary>
    public void Update()
    {
        var now = Stage.Current.Host.Clock;
        // On some systems the clock of the frames stops while the computer sleeps, so the host's clock is checked, too.
        var slept = Math.Max(now - m_LastFrame, Stage.Current.Time.RealDelta);
        m_LastFrame = now;
        if (slept > TIME_PAUSED_TO_NOTE) Log.Info($"The game has slept for {slept:0} seconds.");
        if (slept > TIME_PAUSED_FOR_RESTART && !PurchaseMode && ExternalCommunicationManager.Instance.TokenIsSet) RestartGame();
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
