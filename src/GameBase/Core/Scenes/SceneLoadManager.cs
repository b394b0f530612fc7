using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.GameBase.Core.Scenes;

/// <summary>
/// Decides which scene comes next. The first one after the loading bar is the lobby or, if the player still has tables, the scene with
/// these tables. All later changes happen behind the loading screen's cover.
/// </summary>
public sealed class SceneLoadManager : Singleton<SceneLoadManager>
{
    /// <summary>
    /// Seconds after which the scene changes even if the cover hasn't reported that it is closed. Closing takes half a second.
    /// </summary>
    private const float LONGEST_COVER = 2;

    private bool m_LoadingScene;
    private bool m_IsMainScreenUp = true;
    private bool m_IsCovered;
    private bool m_IsReady;
    private Routine? m_Waiting;

    public string CurrentSceneName { get; private set; } = SceneNames.START_SCENE;

    /// <summary>
    /// Whether a change of scene is running. Also true while the main loading screen is visible: until it has gone, only the loading bar
    /// changes scenes.
    /// </summary>
    public bool IsLoadingScene => m_LoadingScene || m_IsCovered || m_IsMainScreenUp;

    /// <summary>Whether the next scene isn't complete yet. Popups that open by themselves wait for it.</summary>
    public bool IsPreparingScene => IsLoadingScene && !m_IsReady;

    /// <summary>
    /// Starts a change of scene. Returns false if another one is running, unless <paramref name="forceLoadScene"/> is set.
    /// </summary>
    public bool LoadScene(string name, bool forceLoadScene = false)
    {
        if (IsLoadingScene && !forceLoadScene)
        {
            Log.Info($"{name} can't be loaded while {CurrentSceneName} is loading.");
            return false;
        }
        SetTarget(name);
        m_IsCovered = true;
        m_Waiting?.Stop();
        m_Waiting = Run(GoOnWithoutCover());
        SceneLoadEvents.OnStartLoadScene.Raise(name);
        return true;
    }

    protected override void OnCreate()
    {
        Hear(SceneLoadEvents.OnLoadingScreenStarted, Change);
        Hear(SceneLoadEvents.OnSceneReady, () => m_IsReady = true);
        Hear(SceneLoadEvents.OnLoadingScreenEnded, Uncover);
        Hear(LoadEvents.OnLoadCompleted, LoadFirst);
        Hear(LoadEvents.OnFirstSceneReady, () => m_IsReady = true);
        Hear(LoadEvents.OnMainFadeOutCompleted, HandleFirstSeen);
        Hear(GameEvents.OnRestart, ResetMainScreen);
        Hear(Stage.Current.Scenes.Loaded, HandleLoaded);
    }

    private void SetTarget(string name)
    {
        (m_LoadingScene, m_IsReady) = (true, false);
        CurrentSceneName = name;
    }

    private IEnumerator GoOnWithoutCover()
    {
        yield return new RealSeconds(LONGEST_COVER);
        if (m_LoadingScene && Stage.Current.Scenes.Coming is null) Change();
    }

    private void Change()
    {
        m_Waiting?.Stop();
        if (m_LoadingScene) Stage.Current.Scenes.Load(CurrentSceneName);
    }

    private void LoadFirst()
    {
        if (ApplicationManager.Instance.Restarting) return;
        SetTarget(UserManager.Instance.UserMultiPlayerRoomInfoList.Count == 0 ? SceneNames.MAIN_SCENE : SceneNames.POKER_SCENE);
        Stage.Current.Scenes.Load(CurrentSceneName);
    }

    private void HandleLoaded(string name)
    {
        if (name == CurrentSceneName) m_LoadingScene = false;
    }

    private void ResetMainScreen() => (m_IsMainScreenUp, m_IsReady) = (true, false);
    private void Uncover() => m_IsCovered = false;

    private void HandleFirstSeen()
    {
        m_IsMainScreenUp = false;
        m_IsCovered = false;
    }
}
