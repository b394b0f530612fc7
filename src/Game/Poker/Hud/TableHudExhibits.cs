using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Hud;

/// <summary>What the player can do at a table, over the garden.</summary>
public static class TableHudExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("PokerDecisionView", static () => InGarden(new PokerDecisionView()),
            Turn("Call or raise", 25_000, 50_000),
            new ExhibitState("Raise", static node => Raise(node, 25_000, 50_000)),
            Turn("Check or bet", 0, 5_000),
            Turn("All in or fold", 300_000, 325_000),
            Turn("No raise", 25_000, 50_000, mayRaise: false)),
    ];

    private static Node InGarden(Node content) => new()
    {
        Stretch = 0,
        Content = { new Image("scenes/garden") { Stretch = 0, Scaling = Scaling.Cover }, content },
    };

    private static ExhibitState Turn(string name, long call, long least, bool mayRaise = true) =>
        new(name, node => Show(node, call, least, mayRaise));

    private static void Raise(Node node, long call, long least)
    {
        Show(node, call, least, mayRaise: true);
        node.Find<PokerDecisionView>().Single().Raise();
    }

    private static void Show(Node node, long call, long least, bool mayRaise) =>
        node.Find<PokerDecisionView>().Single().ShowPokerDecision(new PokerTurnStartData
        {
            CallAmount = call,
            MinRaise = least,
            MaxRaise = mayRaise ? 265_500 : Math.Min(call, 265_500),
            ChipsAmount = 265_500,
            PotAmount = 112_500,
            RaiseSteps = 5_000,
            TurnTime = 15,
        });
}
