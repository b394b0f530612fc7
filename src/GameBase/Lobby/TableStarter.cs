using Quillfern.Engine;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Tables;

namespace Quillfern.GameBase.Lobby;

/// <summary>Leads the player from the lobby to a table, and back when the last table has ended.</summary>
public sealed class TableStarter : Singleton<TableStarter>
{
    private TournamentRequest? m_RequestedTournament;

    /// <summary>Joins a table: immediately if the table scene is open, otherwise after the scene has been loaded.</summary>
    public void StartTournament(TournamentRequest request)
    {
        // When the last table has ended, its scene stays for a moment until the lobby replaces it. A table opened there would be lost.
        if (Stage.Current.Scenes.Current == SceneNames.POKER_SCENE && SceneLoadManager.Instance.CurrentSceneName == SceneNames.POKER_SCENE)
        {
            GamesController.Instance.EnqueueGame(request);
            return;
        }
        m_RequestedTournament = request;
        // The scene is loaded even while the lobby is still fading in, so that the player's press isn't lost.
        SceneLoadManager.Instance.LoadScene(SceneNames.POKER_SCENE, forceLoadScene: true);
    }

    protected override void OnCreate()
    {
        Hear(Stage.Current.Scenes.Loaded, Join);
        Hear(GamesControllerEvents.OnAllGameSessionsEnded, LoadHUB);
        Hear(GameEvents.OnRestart, ClearRequest);
    }

    private void Join(string scene)
    {
        if (scene == SceneNames.MAIN_SCENE) Stage.Current.Scenes.Prepare(SceneNames.POKER_SCENE);
        if (scene != SceneNames.POKER_SCENE) return;
        var running = UserManager.Instance.UserMultiPlayerRoomInfoList;
        UserManager.Instance.UserMultiPlayerRoomInfoList = [];
        if (m_RequestedTournament is { } request) GamesController.Instance.EnqueueGame(request);
        else GamesController.Instance.StartPokerGames(running);
        m_RequestedTournament = null;
    }

    private void LoadHUB()
    {
        // A join that ends after the game has been restarted must not lead away from the log-in.
        if (SceneLoadManager.Instance.CurrentSceneName != SceneNames.POKER_SCENE) return;
        m_RequestedTournament = null;
        SceneLoadManager.Instance.LoadScene(SceneNames.MAIN_SCENE, forceLoadScene: true);
    }

    private void ClearRequest() => m_RequestedTournament = null;
}
