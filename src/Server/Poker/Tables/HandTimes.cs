namespace Quillfern.Server.Poker.Tables;

/// <summary>Seconds that the events of a hand need on the screen.</summary>
/// <param name="Card">For the fourth and the fifth card, each.</param>
/// <param name="ShownWin">When the winner has shown his cards.</param>
internal sealed record HandTimes(double Move, double Flop, double Card, double Reveal, double Win, double ShownWin)
{
    public static readonly HandTimes Usual = new(Move: 0.25, Flop: 1.5, Card: 0.7, Reveal: 1, Win: 2, ShownWin: 4);

    /// <summary>Nobody can bet any more, and the last cards decide.</summary>
    public static readonly HandTimes AllIn = Usual with { Flop = 2, Card = 2.6 };

    /// <summary>Who has folded waits for the next hand. The bots' first thoughts fall into the time that the cards still need.</summary>
    public static readonly HandTimes Brief = new(Move: 0.1, Flop: 1.1, Card: 0.4, Reveal: 0.3, Win: 1.3, ShownWin: 1.9);
}
