namespace Quillfern.Server.Poker.Tables;

/// <summary>Seconds that the events of a hand need on the screen.</summary>
internal sealed record HandTimes(double Move, double Flop, double Turn, double River, double Reveal)
{
    /// <summary>The time for the result of a hand, and for one in which nobody has shown their cards.</summary>
    public const double WIN = 4, UNSEEN_WIN = 2;

    public static readonly HandTimes Usual = new(Move: 0.25, Flop: 1.5, Turn: 0.7, River: 0.7, Reveal: 1);

    /// <summary>
    /// The times for hands in which nobody can bet any more and a player is still in. Only the cards decide, so each of them gets its moment.
    /// </summary>
    public static readonly HandTimes AllIn = Usual with { Flop = 2.9, Turn = 2.1, River = 2.6 };

    /// <summary>
    /// The times for hands in which only bots still hold cards, since players who have folded wait for the next hand. The next bot starts
    /// to think while a card is still being shown.
    /// </summary>
    public static readonly HandTimes Brief = new(Move: 0.1, Flop: 1.1, Turn: 0.4, River: 0.4, Reveal: 0.3);
}
