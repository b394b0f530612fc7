using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Loading.View;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Lobby;
using Quillfern.Game.Login;
using Quillfern.Game.Net;
using Quillfern.Game.Poker.Scene;
using Quillfern.Game.Ui;

namespace Quillfern.Game;

/// <summary>Puts the game onto a stage. Everything that a host has to call.</summary>
public static class GameRoot
{
    /// <summary>The logo is up with the first frame and all else follows it; the server's address may come later.</summary>
    /// <param name="server">The one that the host runs for this game, if it does.</param>
    public static async Task Start(Stage stage, Task<BaseConfig> config, ILocalServer? server = null)
    {
        _ = LoadingScreen.Instance;
        await Waits.DelayFrame(2);
        stage.Scenes.Register(StartScene.Scene);
        stage.Scenes.Register(LobbyScene.Scene);
        stage.Scenes.Register(PokerScene.Scene);
        stage.Scenes.Load(SceneNames.START_SCENE);
        var boxes = new ConnectionBoxes();
        var beginning = GameManager.Instance.Begin(config, boxes);
        if (server is not null) GameManager.Instance.Node.AddComponent(new LocalServerWatch(server, boxes));
        await beginning;
    }
}
