using System.Numerics;

namespace Quillfern.GameBase.Tables.View;

/// <summary>
/// The spots round the table, clockwise from the upper right. The local player always sits at spot 4. Spots 9 and 10, at the sides, are
/// only for tables with fewer than nine seats.
/// </summary>
internal static class SeatSpots
{
    public static readonly SeatSpot[] Wide =
    [
        Top(1336, 238, 1450, 406, 1200, 348),
        Covered(Side(1650, 366, 1490, 472, 1558, 504), 1490, 497), Covered(Side(1650, 584, 1470, 584, 1558, 722), 1370, 636),
        Bottom(1340, 770, 1330, 664, 1420, 680), Bottom(846, 858, 930, 680, 844, 744), Bottom(580, 770, 590, 664, 500, 680),
        Covered(Side(270, 584, 450, 584, 362, 722), 550, 636), Covered(Side(270, 366, 430, 472, 362, 504), 430, 497),
        Top(584, 238, 470, 406, 720, 348),
        Covered(Side(1650, 475, 1490, 520, 1558, 614), 1480, 602), Covered(Side(270, 475, 430, 520, 362, 614), 440, 602),
    ];

    public static readonly SeatSpot[] Tall =
    [
        Covered(Below(Top(1360, 262, 1160, 352, 1262, 444)), 1160, 388),
        Covered(Below(Side(1700, 446, 1478, 500, 1571, 619)), 1478, 586), Covered(Below(Side(1700, 742, 1478, 692, 1545, 806)), 1320, 764),
        Below(Bottom(1470, 966, 1376, 790, 1306, 898)), Bottom(760, 1000, 850, 842, 750, 848), Below(Bottom(450, 966, 544, 790, 614, 898)),
        Covered(Below(Side(220, 742, 442, 692, 375, 806)), 600, 764), Covered(Below(Side(220, 446, 442, 500, 349, 619)), 442, 586),
        Covered(Below(Top(560, 262, 760, 352, 658, 444)), 760, 388),
        Covered(Below(Side(1700, 594, 1478, 600, 1545, 728)), 1448, 752), Covered(Below(Side(220, 594, 442, 600, 375, 728)), 472, 752),
    ];

    private const int MIDDLE_RIGHT = 9, MIDDLE_LEFT = 10;

    /// <summary>
    /// Returns the numbers of the spots that a table with this many seats uses, in the order of the places on the screen. The players are
    /// spread round the table, and the local player sits in front.
    /// </summary>
    public static int[] OrderOf(int seatCount) => seatCount switch
    {
        2 => [4, 0],
        3 => [0, 4, 8],
        4 => [4, MIDDLE_LEFT, 8, MIDDLE_RIGHT],
        5 => [0, MIDDLE_RIGHT, 4, MIDDLE_LEFT, 8],
        6 => [MIDDLE_LEFT, 8, 0, MIDDLE_RIGHT, 4, 5],
        8 => [8, 0, MIDDLE_RIGHT, 3, 4, 5, 6, 7],
        _ => [0, 1, 2, 3, 4, 5, 6, 7, 8],
    };

    // Hidden cards lie on the inner side of a seat. At the upper edge, where the dealer's arms are, they lie on the outer side. Open cards
    // are larger, so at the lower edge they need the outer side, away from the local player's cards. Positions are given for the seat, its
    // bet and the dealer button, in a picture of 1920 × 1080 and from its upper left corner.
    private static SeatSpot Top(float seatX, float seatY, float betX, float betY, float buttonX, float buttonY) =>
        Side(seatX, seatY, betX, betY, buttonX, buttonY) with { BackSide = -Inwards(seatX) };

    private static SeatSpot Bottom(float seatX, float seatY, float betX, float betY, float buttonX, float buttonY) =>
        Side(seatX, seatY, betX, betY, buttonX, buttonY) with { ShownSide = -Inwards(seatX) };

    private static SeatSpot Side(float seatX, float seatY, float betX, float betY, float buttonX, float buttonY) =>
        new(From(seatX, seatY), From(betX, betY), From(buttonX, buttonY)) { BackSide = Inwards(seatX), ShownSide = Inwards(seatX) };

    /// <summary>Gives the bet another place, where open cards and the name of the hand don't cover it.</summary>
    private static SeatSpot Covered(SeatSpot spot, float besideCardsX, float besideCardsY) => spot with { BetBesideCards = From(besideCardsX, besideCardsY) };

    private static SeatSpot Below(SeatSpot spot) => spot with { AmountIsBelow = true };
    private static int Inwards(float x) => x > 960 ? -1 : 1;
    private static Vector2 From(float x, float y) => new(x - 960, 540 - y);
}
