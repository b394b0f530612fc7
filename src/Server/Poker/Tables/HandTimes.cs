namespace Quillfern.Server.Poker.Tables;

/// <summary>Seconds that the events of a hand need on the screen.</summary>
/// <param name="Card">The time for each of the last two table cards.</param>
internal sealed record HandTimes(double Move, double Flop, double Card, double Reveal)
{
    /// <summary>The time for the result of a hand.</summary>
    public const double WIN = 4;

    public static readonly HandTimes Usual = new(Move: 0.25, Flop: 1.5, Card: 0.7, Reveal: 1);

    /// <summary>
    /// The times for hands in which only bots still hold cards, since players who have folded wait for the next hand. The next bot starts
    /// to think while a card is still being shown.
    /// </summary>
    public static readonly HandTimes Brief = new(Move: 0.1, Flop: 1.1, Card: 0.4, Reveal: 0.3);
}
