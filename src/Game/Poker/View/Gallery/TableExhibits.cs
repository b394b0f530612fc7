using Quillfern.Engine.Gallery;

namespace Quillfern.Game.Poker.View;

/// <summary>Tables in every moment of a hand, with every number of seats.</summary>
public static class TableExhibits
{
    private const string DEAL = "deal", FLOP = "flop", MY_TURN = "my turn", RAISED = "raised", SHOWDOWN = "showdown", ALL_IN = "all in";

    private static readonly long[] m_Nine = [437_300, 96_000, 1_242_000, 287_750, 278_000, 166_750, 640_000, 25_000, 351_900];
    private static readonly long[] m_Five = [5_000, 650, 0, 2_400, 8_000];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("Table", static () => SampleTable.Make(SampleTable.Room(4, 2_500, m_Nine), StraightWins()),
            From(DEAL), From(FLOP), From(MY_TURN), From(RAISED), From(SHOWDOWN)),
        new("Table for five", static () => SampleTable.Make(SampleTable.Room(3, 50, m_Five), TwoPots()), From(DEAL), From(ALL_IN), From(SHOWDOWN)),
    ];

    private static ExhibitState From(string moment) => new(moment, node => node.GetComponent<SampleTable>()!.PlayFrom(moment));

    /// <summary>Four players see the turn; the own one raises with a straight.</summary>
    private static SampleHand StraightWins() => new SampleHand(4, 3, m_Nine).Blinds(2_500, 5_000).Moment(DEAL).Deal("Ah 9h")
        .Fold(6).Call(7).Fold(8).Raise(0, 12_500).Fold(1).Call(2).Fold(3).Call(4).Call(5).Call(7)
        .Moment(FLOP).Open("Kh Ts Jc").Call(4).Call(5).Call(7).Call(0).Call(2)
        .Open("Qd").Call(4).Call(5).Raise(7, 12_500).Call(0).Raise(2, 25_000).Moment(MY_TURN).Turn(4)
        .Moment(RAISED).Raise(4, 62_500).Fold(5).Call(0).Call(2)
        .Open("3c").Call(4).Call(0).Call(2).Reveal(7, "Tc Th").Reveal(0, "Qs Kd").Reveal(2, "Jh 8h")
        .Moment(SHOWDOWN).Win((4, "straight", "Ah 9h", "Ah Kh Qd Jc Ts", [112_500, 150_000]));

    /// <summary>A short stack wins the main pot, another player the side pot, and a third gets back what nobody called.</summary>
    internal static SampleHand TwoPots() => new SampleHand(3, 4, m_Five).Blinds(50, 100).Moment(DEAL).Deal("Kd Qd")
        .Raise(3, 400).Call(4).Fold(0).Raise(1, 550).Call(3).Call(4)
        .Open("Kh 8h 3c").Raise(3, 1_000).Raise(4, 3_000).Moment(ALL_IN).Call(3)
        .Reveal(1, "8c 8s").Reveal(3, "Kd Qd").Reveal(4, "Ac Jc").Open("4d").Open("9s")
        .Moment(SHOWDOWN).Win((1, "trips", "8c 8s", "8c 8s 8h Kh 9s", [2_000]), (3, "pair", "Kd Qd", "Kd Kh Qd 9s 8h", [0, 3_500]));
}
