using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Loading.View;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Lobby;
using Quillfern.Game.Login;
using Quillfern.Game.Poker.Scene;
using Quillfern.Game.Ui;

namespace Quillfern.Game;

/// <summary>Puts the game onto a stage. Everything that a host has to call.</summary>
public static class GameRoot
{
    /// <summary>The logo is up with the first frame and all else follows it; the server's address may come later.</summary>
    public static async Task Start(Stage stage, Task<BaseConfig> config)
    {
        _ = LoadingScreen.Instance;
        await Waits.DelayFrame(2);
        stage.Scenes.Register(StartScene.Scene);
        stage.Scenes.Register(LobbyScene.Scene);
        stage.Scenes.Register(PokerScene.Scene);
        stage.Scenes.Load(SceneNames.START_SCENE);
        await GameManager.Instance.Begin(config, new ConnectionBoxes());
    }
}
