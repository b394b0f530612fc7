using Quillfern.Engine;
using Quillfern.GameBase.Core.Scenes;

namespace Quillfern.Game.Start;

/// <summary>
/// The first scene of the game, with the log-in. A player who has logged in before usually doesn't have to press anything.
/// </summary>
public static class StartScene
{
    /// <summary>Also loads the pictures of the first popups, since these can open immediately.</summary>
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
