using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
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

/// <summary>The buttons to sign in, while that is up to the player.</summary>
public sealed class StartScreen : Node
{
    private readonly Button m_Guest = new("ui/btn_orange", Text.Key("PLAY_AS_GUEST"), PlayAsGuest)
    {
        Name = "PlayAsGuestButton",
        Size = new Vector2(420, 120),
        Active = false,
    };

    public StartScreen()
    {
        Stretch = 0;
        Add(m_Guest);
    }

    protected override void OnCreate() => GameEvents.OnShowLoginScreen += ShowButtons;
    protected override void OnDestroy() => GameEvents.OnShowLoginScreen -= ShowButtons;

    private static void PlayAsGuest() => AuthenticationEvents.OnPlayAsGuestSelected.Raise();
    private void ShowButtons() => m_Guest.Active = true;
}
