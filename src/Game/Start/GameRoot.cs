using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Net;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Start;

/// <summary>Starts the game on a stage. This is all that a host has to call.</summary>
public static class GameRoot
{
    /// <summary>Starts the game. The logo is visible in the first frame, even while the server's address isn't known yet.</summary>
    /// <param name="config">Ends when the server's address is known.</param>
    /// <param name="server">The server that the host runs for this game. Null if it runs none.</param>
    public static async Task Start(Stage stage, Task<BaseConfig> config, ILocalServer? server = null)
    {
        try
        {
            await Begin(stage, config, server);
        }
        catch (Exception fault) when (!stage.IsQuitting)
        {
            Log.Error("The game can't begin.", fault);
            PopupManager.Instance.Show(ConnectionTrouble.OfStart(fault, () => StartAgain(stage, config, server)));
        }
    }

    /// <summary>Removes the managers and popups of the failed attempt, and starts the game again.</summary>
    private static async void StartAgain(Stage stage, Task<BaseConfig> config, ILocalServer? server)
    {
        foreach (var left in stage.Kept.Children) left.Destroy();
        await Waits.DelayFrame(2);
        await Start(stage, config, server);
    }

    private static async Task Begin(Stage stage, Task<BaseConfig> config, ILocalServer? server)
    {
        GameFeatures.Join();
        LanguageManager.Instance.Recall();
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
