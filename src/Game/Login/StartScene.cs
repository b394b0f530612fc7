using Quillfern.Engine;
using Quillfern.Game.Core.Scenes;

namespace Quillfern.Game.Login;

/// <summary>The first scene of the game, with the log-in. It mostly needs no action of the player.</summary>
public static class StartScene
{
    /// <summary>Includes the pictures of the first popups, since these open at once.</summary>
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
