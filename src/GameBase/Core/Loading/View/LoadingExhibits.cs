using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Calendar;

namespace Quillfern.GameBase.Core.Loading.View;

public static class LoadingExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("LoadingScreen", static () => new Node
        {
            Stretch = 0,
            Content = { new Image("scenes/garden") { Stretch = 0, Scaling = Scaling.Cover }, new MainLoadingScreen() },
        },
            new ExhibitState("Loading", static node => Load(node, 62)),
            new ExhibitState("Nothing yet", static node => Load(node, 0)),
            new ExhibitState("Late", static node => Screen(node).TellTimedOut(isServerUp: true)),
            new ExhibitState("Server not ready", static node => Screen(node).TellTimedOut(isServerUp: false)),
            new ExhibitState("Summer", static node => Screen(node).Visual = StartScreenVisual.Of(StartScreens.GARDEN)),
            new ExhibitState("Winter", static node => Screen(node).Visual = StartScreenVisual.Of(StartScreens.WINTER)),
            new ExhibitState("Flight", static node =>
            {
                Load(node, 100);
                node.AddComponent(new RunOnStart(() => Screen(node).FlyThrough(0.5f, static () => { }, () => Screen(node).Active = false)));
            })),
        new("SceneCover", static () => new Node { Stretch = 0, Content = { new Backdrop(), new SceneCover() } },
            new ExhibitState("Closed", static node =>
                node.AddComponent(new RunOnStart(() => node.Find<SceneCover>().First().Close(static () => { }))))),
    ];

    private static MainLoadingScreen Screen(Node node) => node.Find<MainLoadingScreen>().First();

    private static void Load(Node node, int percentage)
    {
        Screen(node).ShowBar();
        Screen(node).ShowProgress(percentage);
    }
}
