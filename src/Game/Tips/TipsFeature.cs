using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Tips;

namespace Quillfern.Game.Tips;

/// <summary>Chips that players give the dealer to thank her.</summary>
public sealed class TipsFeature : Feature
{
    public override void Begin() => _ = DealerTips.Instance;

    public override IReadOnlyList<Exhibit> Exhibits =>
    [
        new("Tip for the dealer", Build, new ExhibitState("Thanks", static node => node.GetComponent<SampleTable>()!.PlayFrom(
            TableExhibits.SHOWDOWN, () => Give((BaseGame)node)))),
    ];

    private static void Give(BaseGame game)
    {
        var tip = new TipTheDealerData { seatIndex = 4, isTaken = true, tipAmount = 2_500, updatedChipsBankValue = 460_000 };
        DealerTips.ShowOwn(game, tip);
        DealerTips.Show(game, tip);
    }

    private static Node Build()
    {
        var game = (PokerGame)TableExhibits.All[0].Build();
        game.Find<PokerView>().Single().BesideDealer.Add(new TipSaucer(game));
        return game;
    }
}
