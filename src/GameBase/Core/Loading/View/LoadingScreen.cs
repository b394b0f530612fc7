using System.Collections;
using Quillfern.Engine;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Net.Http.Cache;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Core.Loading.View;

/// <summary>
/// The screen in front of everything while the game starts or changes scenes. Other code controls it only by events. It raises
/// <see cref="SceneLoadEvents.OnLoadingScreenStarted"/> when the scene can be changed.
/// </summary>
public sealed class LoadingScreen : Singleton<LoadingScreen>
{
    private const float WAIT = 0.5f;
    private const float WAIT_WITHOUT_CACHE = 1;

    /// <summary>Seconds after which a scene is shown even if it isn't complete, so that the player can leave it.</summary>
    private const float LONGEST_COMPLETION = 3;

    private readonly MainLoadingScreen m_Main = new() { Layer = UiLayers.Loading, Step = "a" };
    private readonly SceneCover m_Cover = new() { Layer = UiLayers.LoadingCover };
    private Routine? m_Completion;

    /// <summary>The theme that is shown today. The log-in screen uses the same one.</summary>
    public StartScreenVisual CurrentVisual => m_Main.Visual;

    /// <summary>Whether the player can't see the popups. While the game starts, they are in front of the loading screen.</summary>
    public bool HidesPopups => m_Cover.Active || m_Main.Active && m_Main.Layer == UiLayers.LoadingCover;

    protected override void OnCreate()
    {
        Node.Stretch = 0;
        Node.Add(m_Main);
        Node.Add(m_Cover);
        m_Main.Visual = Today;
        m_Main.Step = "s";
        // At the very first start the pictures still have to be rendered. Later they are cached, and the screen is complete in the first
        // frame.
        if (!CacheManager.HasStartedBefore) m_Main.AppearWhenReady();
        Hear(GameEvents.OnShowLoginScreen, MakeWayForLogin);
        Hear(GameEvents.OnGameLoadTimedOut, TellTimedOut);
        Hear(GameEvents.OnRestart, ChooseVisual);
        Hear(GameEvents.OnRestart, ForgetScene);
        Hear(GameEvents.OnRestartComplete, ShowStart);
        Hear(LoadEvents.OnShowLoadingScreen, ShowBar);
        Hear(LoadEvents.OnLoadPercentageUpdated, m_Main.ShowProgress);
        Hear(LoadEvents.OnGameEventsLoaded, ChooseVisual);
        HearAny(SceneLoadEvents.OnStartLoadScene, CoverScene);
        HearAny(PopupEvents.OnPopupOpened, GiveWay);
        Hear(Stage.Current.Scenes.Loaded, scene =>
        {
            ForgetScene();
            m_Completion = Run(ShowWhenComplete(scene));
        });
        HearSteps();
    }

    /// <summary>Shows a short code for each step, so that a screenshot of the first screen tells how far the start has come.</summary>
    private void HearSteps()
    {
        ShowAt(GameEvents.OnGameManagerStarted, "gms");
        ShowAt(GameEvents.OnCacheMaintenanceStarted, "cms");
        ShowAt(GameEvents.OnCacheMaintenanceCompleted, "cmc");
        ShowAt(GameEvents.OnSetGameData, "sgd");
        ShowAt(GameEvents.OnConfigRequested, "cr");
        ShowAt(GameEvents.OnConfigLoaded, "cl");
        ShowAt(GameEvents.OnStartLoadLocalization, "sll");
        ShowAt(GameEvents.OnStartLogin, "sl");
        ShowAt(GameEvents.OnLoginSuccessful, "ls");
        ShowAt(LoadEvents.OnShowLoadingScreen, "slds");
        ShowAt(GameEvents.OnShowLoginScreen, "lgs");
        Hear(GameEvents.OnAgeAsked, isAsked =>
        {
            if (isAsked) m_Main.Step = "lgs";
        });
        Hear(SceneLoadEvents.OnStartLoadScene, _ => m_Main.Step = "slc");
        Hear(LoadEvents.OnLoadPercentageIncreased, piece =>
        {
            if (piece == LoadState.CommunityConfigLoaded) m_Main.Step = "cgc";
        });
    }

    private void ShowAt(Event step, string code) => Hear(step, () => m_Main.Step = code);

    /// <summary>Today's theme. It may still need a moment until it is shown.</summary>
    public static StartScreenVisual Today => StartScreenSchedule.VisualAt(Stage.Current.Host.Time.GetUtcNow().ToUnixTimeSeconds());

    /// <summary>Shows today's theme as soon as its pictures are ready. Without them, the log-in screen behind would be visible.</summary>
    private async void ChooseVisual()
    {
        var visual = Today;
        if (visual == m_Main.Visual) return;
        await Waits.WaitForTask(Stage.Current.Host.Prepare([visual.Background, visual.Overlay]), DestroyToken);
        if (!IsDestroyed && visual == Today) m_Main.Visual = visual;
    }

    private void ShowStart()
    {
        (m_Main.Active, m_Main.Layer) = (true, UiLayers.Loading);
        m_Main.ShowStart();
    }

    private void ShowBar()
    {
        (m_Main.Active, m_Main.Layer) = (true, UiLayers.Loading);
        m_Main.ShowBar();
    }

    /// <summary>
    /// Hides the loading screen. The log-in screen has the same backdrop, and the logo is in the same place, so nothing jumps.
    /// </summary>
    private void MakeWayForLogin() => m_Main.Active = false;

    private void TellTimedOut()
    {
        if (ApplicationManager.Instance.Config.Release || PopupManager.Instance.IsAPopupOpen) return;
        m_Main.TellTimedOut(ExternalCommunicationManager.Instance.IsOpen);
    }

    /// <summary>Hides the notice that loading takes long, because a popup would cover half of the notice.</summary>
    private void GiveWay() => m_Main.HideLateNotice();

    private void CoverScene()
    {
        ForgetScene();
        m_Cover.Close(static () => SceneLoadEvents.OnLoadingScreenStarted.Raise());
    }

    private void ForgetScene() => m_Completion?.Stop();

    private IEnumerator ShowWhenComplete(string scene)
    {
        var isLate = new RealSeconds(LONGEST_COMPLETION);
        yield return new Until(() => Stage.Current.Scenes.IsComplete || isLate.IsOver());
        if (m_Cover.Active && !m_Main.Active)
        {
            SceneLoadEvents.OnSceneReady.Raise();
            // The first popup that has waited for this scene opens in the next frame.
            yield return null;
            yield return new Until(() => !PopupManager.Instance.IsAwaitingPictures || isLate.IsOver());
        }
        ShowScene(scene);
    }

    private void ShowScene(string scene)
    {
        var wait = CacheManager.Instance.CacheEntityCount == 0 ? WAIT_WITHOUT_CACHE : WAIT;
        m_Main.Step = "scl";
        if (scene != SceneNames.START_SCENE && m_Main.Active)
        {
            m_Main.Step = "emlds";
            m_Main.FlyThrough(wait, LetPopupsOpen, EndMain);
        }
        // The cover can be closed while the main screen is visible, too. This happens when the tables where the player sat last time no
        // longer exist and the lobby has to replace them.
        if (m_Cover.Active) m_Cover.Open(static () => SceneLoadEvents.OnLoadingScreenEnded.Raise());
    }

    /// <summary>Lets the first popup that has waited for the scene open behind the main screen, so that both appear together.</summary>
    private void LetPopupsOpen()
    {
        if (ApplicationManager.Instance.Restarting) return;
        // A message that is already open stays readable, and other popups wait until it has closed.
        if (!PopupManager.Instance.IsAPopupOpen) m_Main.Layer = UiLayers.LoadingCover;
        LoadEvents.OnFirstSceneReady.Raise();
    }

    private void EndMain()
    {
        m_Main.Active = false;
        // The pause that begins with each popup has passed unseen. A press may still be meant for the loading screen.
        if (PopupManager.Instance.IsAPopupOpen) PopupManager.Instance.IgnoreLatePress();
        // If the game has been restarted during the last moments of the animation, another scene is already replacing this one.
        if (!ApplicationManager.Instance.Restarting) LoadEvents.OnMainFadeOutCompleted.Raise();
    }
}
