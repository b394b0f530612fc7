using Quillfern.Engine.Gallery;

namespace Quillfern.Game.Poker.View.Gallery;

/// <summary>Tables in every moment of a hand, with every number of seats.</summary>
public static class TableExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("Table", static () => SampleTable.Make(SampleTable.Room(4, 2_500, Nine), StraightWins()),
            At("deal", 5), At("flop", 27), At("my turn", 59)),
        new("Table for five", static () => SampleTable.Make(SampleTable.Room(3, 50, 5_000, 650, 0, 2_400, 8_000), TwoPots())),
    ];

    private static long[] Nine => [437_300, 96_000, 1_242_000, 287_750, 278_000, 166_750, 640_000, 25_000, 351_900];

    private static ExhibitState At(string name, int message) => new(name, node => node.GetComponent<SampleTable>()!.HurriesTo = message);

    /// <summary>Four players see the turn; the own one raises with a straight.</summary>
    private static SampleHand StraightWins() => new SampleHand(4, 3, Nine).Blinds(2_500, 5_000).Deal("Ah 9h")
        .Fold(6).Call(7).Fold(8).Raise(0, 12_500).Fold(1).Call(2).Fold(3).Call(4).Call(5).Call(7)
        .Open("Kh Ts Jc").Call(4).Call(5).Call(7).Call(0).Call(2)
        .Open("Qd").Call(4).Call(5).Raise(7, 12_500).Call(0).Raise(2, 25_000)
        .Raise(4, 62_500).Fold(5).Call(0).Call(2)
        .Open("3c").Call(4).Call(0).Call(2).Reveal(7, "Tc Th").Reveal(0, "Qs Kd").Reveal(2, "Jh 8h")
        .Win((4, "straight", "Ah 9h", "Ah Kh Qd Jc Ts", [112_500, 150_000]));

    /// <summary>A short stack wins the main pot, another player the side pot, and a third gets back what nobody called.</summary>
    private static SampleHand TwoPots() => new SampleHand(3, 4, 5_000, 650, 0, 2_400, 8_000).Blinds(50, 100).Deal("Kd Qd")
        .Raise(3, 400).Call(4).Fold(0).Raise(1, 550).Call(3).Call(4)
        .Open("Kh 8h 3c").Raise(3, 1_000).Raise(4, 3_000).Call(3)
        .Reveal(1, "8c 8s").Reveal(3, "Kd Qd").Reveal(4, "Ac Jc").Open("4d").Open("9s")
        .Win((1, "trips", "8c 8s", "8c 8s 8h Kh 9s", [2_000]), (3, "pair", "Kd Qd", "Kd Kh Qd 9s 8h", [0, 3_500]));
}
