using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Core.Player;

namespace Quillfern.Game.Core.Scenes;

/// <summary>
/// Which scene comes when: the lobby or the running tables after the loading bar, and every later change behind the loading screen's
/// cover.
/// </summary>
public sealed class SceneLoadManager : Singleton<SceneLoadManager>
{
    /// <summary>The cover takes half a second. Should it never tell, the change goes on all the same.</summary>
    private const float LONGEST_COVER = 2;

    private bool m_LoadingScene;
    private bool m_IsMainScreenUp = true;
    private bool m_IsCovered;
    private Routine? m_Waiting;

    public string CurrentSceneName { get; private set; } = SceneNames.START_SCENE;

    /// <summary>Also true while the main loading screen is up: until that has gone, only the loading bar changes scenes.</summary>
    public bool IsLoadingScene => m_LoadingScene || m_IsCovered || m_IsMainScreenUp;

    /// <summary>Returns false when a change is under way. <paramref name="forceLoadScene"/> begins anew all the same.</summary>
    public bool LoadScene(string name, bool forceLoadScene = false)
    {
        if (IsLoadingScene && !forceLoadScene)
        {
            Log.Info($"{name} can't be loaded while {CurrentSceneName} is on its way.");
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
        Hear(SceneLoadEvents.OnLoadingScreenEnded, Uncover);
        Hear(LoadEvents.OnLoadCompleted, LoadFirst);
        Hear(LoadEvents.OnMainFadeOutCompleted, NoteFirstSeen);
        Hear(GameEvents.OnRestart, BeginAnew);
        Hear(Stage.Current.Scenes.Loaded, NoteLoaded);
    }

    private void SetTarget(string name)
    {
        m_LoadingScene = true;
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

    private void NoteLoaded(string name)
    {
        if (name == CurrentSceneName) m_LoadingScene = false;
    }

    private void BeginAnew() => m_IsMainScreenUp = true;
    private void Uncover() => m_IsCovered = false;

    private void NoteFirstSeen()
    {
        m_IsMainScreenUp = false;
        m_IsCovered = false;
    }
}
