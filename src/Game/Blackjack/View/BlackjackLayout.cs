using System.Numerics;
using Quillfern.GameBase.Tables.View;

namespace Quillfern.Game.Blackjack.View;

/// <summary>The positions that belong to one hand.</summary>
/// <param name="Cards">The middle of the hand's cards.</param>
/// <param name="Stake">The middle of the printed ring for the bet, between the cards and the dealer.</param>
/// <param name="Side">
/// 1 if the hand lies close to the right rail, so that the bet's amount is written to the left of its chips. Otherwise -1, for an amount to
/// their right.
/// </param>
/// <param name="IsSplit">Whether this is one of a player's two hands after a split. These lie close together.</param>
/// <param name="Room">The width that the hand has for its result, at the scale of the cards, before it covers the other hand's result.</param>
public readonly record struct HandSpot(Vector2 Cards, Vector2 Stake, int Side, bool IsSplit, float Room);

/// <summary>
/// The positions at a blackjack table, in the table's own space. The local player sits in front, and the others follow clockwise.
/// </summary>
public sealed class BlackjackLayout(TableLayout table, int userPlace)
{
    /// <summary>The widths of cards in a wide window: the local player's, those of others, and the dealer's.</summary>
    public const float OWN = 112, OTHER = 80, DEALER = 90;

    private const float TALL_CARDS = 1.22f;

    // The positions of each seat, of its hand, and of the middle between its two hands after a split. Around this middle, two hands with
    // three cards each hide neither seats nor the bets of neighbours.
    private static readonly (Vector2 Seat, Vector2 Hand, Vector2 Split)[] m_Wide =
    [
        (At(960, 862), At(960, 654), At(960, 654)),
        (At(556, 778), At(632, 596), At(585, 596)),
        (At(270, 500), At(448, 410), At(486, 410)),
        (At(1650, 500), At(1472, 410), At(1434, 410)),
        (At(1364, 778), At(1268, 596), At(1335, 596)),
    ];

    private static readonly (Vector2 Seat, Vector2 Hand, Vector2 Split)[] m_Tall =
    [
        (At(960, 1010), At(960, 776), At(960, 776)),
        (At(470, 966), At(584, 772), At(530, 772)),
        (At(220, 640), At(452, 522), At(496, 522)),
        (At(1700, 640), At(1468, 522), At(1424, 522)),
        (At(1450, 966), At(1336, 772), At(1390, 772)),
    ];

    /// <summary>The factor by which cards are larger than in a wide window.</summary>
    public float CardScale => table.IsTall ? TALL_CARDS : 1;

    public Vector2 Shoe => table.IsTall ? At(1236, 352) : At(1262, 318);

    public Vector2 Dealer => table.IsTall ? At(960, 462) : At(960, 402);

    /// <summary>The position of the dealer's words, beside her head.</summary>
    public Vector2 Balloon => table.IsTall ? At(1072, 190) : At(1062, 150);

    public Vector2 Seat(int place) => SpotOf(place).Seat;

    /// <param name="part">0 for a whole hand, -1 and 1 for the two hands of a split.</param>
    public HandSpot Hand(int place, int part = 0)
    {
        var (isOwn, (_, hand, split)) = (place == userPlace, SpotOf(place));
        var aside = isOwn ? OWN * 0.98f : OTHER * 1.1f;
        var cards = part == 0 ? hand : split + new Vector2(part * aside * CardScale, 0);
        // If the local player has split, both bets lie in line with those of the neighbours. Further down, the neighbours' cards would hide
        // the amounts.
        var ahead = !isOwn ? 92 : part == 0 ? 120 : 148;
        return new(cards, cards + new Vector2(0, ahead * CardScale), hand.X > (table.IsTall ? 200 : 400) ? 1 : -1, part != 0,
            part == 0 ? float.MaxValue : 2 * aside);
    }

    private (Vector2 Seat, Vector2 Hand, Vector2 Split) SpotOf(int place)
    {
        var spots = table.IsTall ? m_Tall : m_Wide;
        return spots[(place - userPlace + table.SeatCount) % table.SeatCount % spots.Length];
    }

    private static Vector2 At(float x, float y) => new(x - 960, 540 - y);
}
