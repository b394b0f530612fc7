using Quillfern.Engine;
using Quillfern.Engine.Gallery;

namespace Quillfern.Game.Login;

public static class LoginExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("StartScreen", static () => new StartScreen(),
            new ExhibitState("Log-in", static node => node.AddComponent(new Entrance()))),
    ];

    private sealed class Entrance : Component
    {
        protected override void OnStart() => ((StartScreen)Node).ShowLogin();
    }
}
