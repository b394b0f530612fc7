using Quillfern.Engine;
using Quillfern.Game.Core.Scenes;

namespace Quillfern.Game.Login;

/// <summary>Where the game begins: the log-in, which mostly runs by itself.</summary>
public static class StartScene
{
    /// <summary>The first popups come at once, so what they are made of is ready before.</summary>
    public static Scene Scene => new(SceneNames.START_SCENE, Build,
    [
        .. Stage.Current.Host.Pictures.In("ui"), .. Stage.Current.Host.Pictures.In("host"), .. Stage.Current.Host.Pictures.In("robin"),
        "board/die_paper", "board/pawn_ember", "icons/person",
    ]);

    private static Node Build() => new()
    {
        With = { new LoginManager() },
        Content = { new StartScreen() },
    };
}
