using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Net;

namespace Quillfern.GameBase.Hud;

public static class HudExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("ConnectionMeterHUD", static () => new Node
        {
            Stretch = 0,
            Content = { new Image("scenes/garden") { Stretch = 0, Scaling = Scaling.Cover }, new ConnectionMeterHUD(new SteadyLine()) { Scale = new(3) } },
        },
            new ExhibitState("Good", static node => Lag(node, 0.2f)),
            new ExhibitState("Fair", static node => Lag(node, 0.4f)),
            new ExhibitState("Bad", static node => Lag(node, 0.6f)),
            new ExhibitState("None", static node => Lag(node, 1))),
    ];

    private static void Lag(Node node, float lag) => node.Find<ConnectionMeterHUD>().Single().OnSfsResponseTimeReport(lag);

    public sealed class SteadyLine : IReachability
    {
        public NetStatus Status => NetStatus.NetVerified;
        public Event<NetStatus> StatusChanged { get; } = new();
        public void Verify() { }
    }
}
