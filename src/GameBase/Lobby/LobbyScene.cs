using Quillfern.Engine;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby.Hub;

namespace Quillfern.GameBase.Lobby;

/// <summary>The lobby, from which the player goes to the tables and to all other parts of the game.</summary>
public static class LobbyScene
{
    public static Scene Scene => new(
        SceneNames.MAIN_SCENE, static () => new Node { Content = { new LobbyHub() } },
        LoadingScreen.Today.InLobby.Background, "scenes/cloud", "lobby/card_cash", "lobby/card_sitngo", "lobby/card_spin",
        "lobby/pile_1", "lobby/pile_2", "lobby/pile_3", "lobby/feature_sitngo", "lobby/feature_spin");
}
