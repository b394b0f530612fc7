using System.Numerics;
using Quillfern.Game.Poker.View;

namespace Quillfern.Game.Blackjack.View;

/// <summary>Where one hand lies.</summary>
/// <param name="Cards">The middle of its cards.</param>
/// <param name="Stake">The middle of the printed ring, on the way to the dealer.</param>
/// <param name="Side">On which side of the table the stake's amount keeps away from the rail: -1 left, 1 right.</param>
public readonly record struct HandSpot(Vector2 Cards, Vector2 Stake, int Side);

/// <summary>The places of a blackjack table, in its own space. The own player sits in front, the others follow clockwise.</summary>
public sealed class BlackjackLayout(TableLayout table, int userPlace)
{
    /// <summary>The width of the cards in a wide window: the own ones, those of others, and the dealer's.</summary>
    public const float OWN = 112, OTHER = 80, DEALER = 90;

    private const float TALL_CARDS = 1.22f;

    // Two hands lie around a middle of their own, where they hide neither seats nor the stakes of neighbours.
    private static readonly (Vector2 Seat, Vector2 Hand, Vector2 Split)[] m_Wide =
    [
        (At(960, 862), At(960, 654), At(960, 654)),
        (At(556, 778), At(632, 596), At(608, 596)),
        (At(270, 500), At(462, 486), At(486, 420)),
        (At(1650, 500), At(1462, 486), At(1434, 420)),
        (At(1364, 778), At(1268, 596), At(1292, 596)),
    ];

    private static readonly (Vector2 Seat, Vector2 Hand, Vector2 Split)[] m_Tall =
    [
        (At(960, 1010), At(960, 776), At(960, 776)),
        (At(470, 966), At(584, 772), At(556, 772)),
        (At(220, 640), At(452, 522), At(496, 522)),
        (At(1700, 640), At(1468, 522), At(1424, 522)),
        (At(1450, 966), At(1336, 772), At(1364, 772)),
    ];

    /// <summary>How much larger cards are than in a wide window.</summary>
    public float CardScale => table.IsTall ? TALL_CARDS : 1;

    public Vector2 Shoe => table.IsTall ? At(1236, 352) : At(1262, 318);

    public Vector2 Dealer => table.IsTall ? At(960, 462) : At(960, 402);

    /// <summary>Beside the dealer's head.</summary>
    public Vector2 Balloon => table.IsTall ? At(1072, 190) : At(1062, 150);

    public Vector2 Seat(int place) => SpotOf(place).Seat;

    /// <param name="part">0 for a whole hand, -1 and 1 for the two hands of a split.</param>
    public HandSpot Hand(int place, int part = 0)
    {
        var (isOwn, (_, hand, split)) = (place == userPlace, SpotOf(place));
        var cards = part == 0 ? hand : split + new Vector2(part * (isOwn ? OWN * 1.02f : OTHER * 1.1f) * CardScale, 0);
        return new(cards, cards + new Vector2(0, (isOwn ? 120 : 92) * CardScale), hand.X > 400 ? 1 : -1);
    }

    private (Vector2 Seat, Vector2 Hand, Vector2 Split) SpotOf(int place)
    {
        var spots = table.IsTall ? m_Tall : m_Wide;
        return spots[(place - userPlace + table.SeatCount) % table.SeatCount % spots.Length];
    }

    private static Vector2 At(float x, float y) => new(x - 960, 540 - y);
}
