using Quillfern.Cards;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Tables;

namespace Quillfern.Server.Lessons;

/// <summary>
/// The hand that is played in a lesson. The player has seat 0, and villagers have seats 1 to 4. The villagers' moves fit Mr Halvestra's
/// explanations as long as the player does what he asks. A villager who has made all of these moves, but has to act again, decides for
/// themselves.
/// </summary>
/// <param name="Button">The seat of the dealer.</param>
/// <param name="Hole">Two cards for each seat, from seat 0 on.</param>
/// <param name="Table">Flop, turn and river.</param>
/// <param name="ShowsCards">Whether the villagers' cards are face up.</param>
/// <param name="Moves">The moves of the villagers. Each villager makes their own in this order.</param>
public sealed record LessonHand(int Lesson, int Button, string[] Hole, string Table, bool ShowsCards, (int Seat, HandAction Action, long Value)[] Moves)
{
    private const int SEATS = 5;

    public static IReadOnlyList<LessonHand> All { get; } =
    [
        // The player bets with a pair of kings, is called and wins.
        new(1, 2, ["Ks 8d", "Jc 5h", "9d Ts", "Ah Qd", "4s Jh"], "Kh 9c 4d 2s 7h", false,
        [
            (1, HandAction.Call, 0), (2, HandAction.Call, 0), (3, HandAction.Call, 0), (4, HandAction.Call, 0),
            (3, HandAction.Call, 0), (4, HandAction.Call, 0), (1, HandAction.Fold, 0), (2, HandAction.Call, 0), (3, HandAction.Call, 0),
                (4, HandAction.Call, 0),
            (3, HandAction.Call, 0), (4, HandAction.Call, 0), (2, HandAction.Raise, 200), (3, HandAction.Fold, 0), (4, HandAction.Call, 0),
            (4, HandAction.Call, 0), (2, HandAction.Call, 0),
        ]),
        // The player gets a straight with the last card. The villager with a pair of kings gives up.
        new(2, 2, ["Jd Ts", "5h 4c", "Qc 3h", "Ah 9d", "Kh Kd"], "9h 8c 2d 3s 7c", true,
        [
            (1, HandAction.Call, 0), (2, HandAction.Call, 0), (3, HandAction.Call, 0), (4, HandAction.Call, 0),
            (3, HandAction.Call, 0), (4, HandAction.Raise, 200), (1, HandAction.Fold, 0), (2, HandAction.Fold, 0), (3, HandAction.Call, 0),
            (3, HandAction.Call, 0), (4, HandAction.Call, 0),
            (3, HandAction.Call, 0), (4, HandAction.Call, 0), (3, HandAction.Fold, 0), (4, HandAction.Fold, 0),
        ]),
        // The player collects spades for a flush, which beats three sevens.
        new(3, 4, ["As Js", "9h 6c", "Qd Tc", "7c 7h", "Kd 5c"], "Qs 7d 4h 2s 8s", false,
        [
            (2, HandAction.Call, 0), (3, HandAction.Call, 0), (4, HandAction.Call, 0), (1, HandAction.Call, 0),
            (1, HandAction.Call, 0), (2, HandAction.Raise, 200), (3, HandAction.Call, 0), (4, HandAction.Fold, 0), (1, HandAction.Fold, 0),
            (2, HandAction.Call, 0), (3, HandAction.Call, 0),
            (2, HandAction.Fold, 0), (3, HandAction.Call, 0),
        ]),
    ];

    /// <summary>
    /// The cards in the order in which they are dealt: one to each player, starting on the dealer's left, then a second one to each, then
    /// the community cards.
    /// </summary>
    public string Deck => string.Join(' ', [.. InTurn(0), .. InTurn(1), Table]);

    /// <param name="delay">How long a villager thinks before a move.</param>
    public HandScript ToScript(TimeSpan delay) => new(Button, null, Card.ParseAll(Deck), Moves) { Delay = delay };

    private IEnumerable<string> InTurn(int card) => Enumerable.Range(1, SEATS).Select(step => Hole[(Button + step) % SEATS].Split(' ')[card]);
}
