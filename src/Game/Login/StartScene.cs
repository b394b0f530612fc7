using Quillfern.Engine;
using Quillfern.Game.Core.Scenes;

namespace Quillfern.Game.Login;

/// <summary>Where the game begins: the log-in, which mostly runs by itself.</summary>
public static class StartScene
{
    public static Scene Scene { get; } = new(SceneNames.START_SCENE, Build);

    private static Node Build() => new()
    {
        With = { new LoginManager() },
        Content = { new StartScreen() },
    };
}
