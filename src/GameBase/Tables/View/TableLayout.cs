using System.Numerics;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Tables.View;

/// <summary>The positions that belong to one seat.</summary>
/// <param name="Seat">The middle of the player's picture.</param>
/// <param name="Bet">The middle of the player's bet.</param>
/// <param name="Button">The middle of the dealer button, if this player is the dealer.</param>
public readonly record struct SeatSpot(Vector2 Seat, Vector2 Bet, Vector2 Button)
{
    /// <summary>The half of the table on which the bet lies: -1 left, 1 right.</summary>
    public int Side => Bet.X > 0 ? 1 : -1;

    /// <summary>The middle of the player's bet while their open cards cover its usual place. Null if they never do.</summary>
    public Vector2? BetBesideCards { get; init; }

    /// <summary>Whether the bet's amount is written below its chips, and not beside them.</summary>
    public bool AmountIsBelow { get; init; }

    /// <summary>On which side of the seat hidden cards lie: -1 left, 1 right.</summary>
    public int BackSide { get; init; }

    /// <summary>On which side of the seat there is room for open cards.</summary>
    public int ShownSide { get; init; }
}

/// <summary>
/// The positions at a table with a given number of seats, in a window of a given size. They are relative to the middle of the table's own
/// space, which <see cref="Place"/> and <see cref="Scale"/> put into the window.
/// </summary>
public sealed class TableLayout
{
    /// <summary>The height that the table needs in tall windows, down to the local player's cards.</summary>
    private const float TALL_HEIGHT = 1176;

    /// <summary>The distance from the upper edge of the table's space down to the tags over the uppermost seats.</summary>
    private const float SIGNS = 160;

    /// <summary>The height that the raise bar and the answers take below the table in tall windows, across the whole width.</summary>
    public const float TALL_BAR = 264;

    /// <summary>The height that the answers and the open raise bar take at the lower edge of wide windows.</summary>
    public const float WIDE_BAR = 368;

    private readonly SeatSpot[] m_Spots;
    private readonly int[] m_Order;

    public TableLayout(int seatCount, Vector2 canvas)
    {
        (SeatCount, Canvas) = (seatCount, canvas);
        IsTall = WindowShape.IsTallWith(canvas);
        m_Spots = IsTall ? SeatSpots.Tall : SeatSpots.Wide;
        m_Order = SeatSpots.OrderOf(seatCount);
        if (!IsTall) return;
        Scale = Math.Min(1, (canvas.Y - TALL_BAR) / TALL_HEIGHT);
        Place = new Vector2(0, canvas.Y / 2 - Scale * 540 - Math.Max(0, canvas.Y - TALL_BAR - TALL_HEIGHT) / 2);
    }

    public int SeatCount { get; }
    public Vector2 Canvas { get; }
    public bool IsTall { get; }

    /// <summary>The middle of the table's space, relative to the middle of the window.</summary>
    public Vector2 Place { get; }
    public float Scale { get; } = 1;

    /// <summary>How much larger seats and chips are than in a wide window.</summary>
    public float GroupScale => IsTall ? WindowShape.TALL_SCALE : 1;

    public Vector2 Pot => IsTall ? new(0, -230) : new(0, -78);
    public Vector2 Ribbon => IsTall ? new(0, -240) : new(0, -96);
    public Vector2 Dealer => IsTall ? new(0, 323) : new(0, 356);
    public Vector2 Cloth => IsTall ? new(0, -99) : new(0, 27);
    public Vector2 Rug => IsTall ? new(0, -220) : new(0, -108);
    public Vector2 RugSize => IsTall ? new(1960, 860) : new(1960, 700);
    public float DealerScale => IsTall ? 0.85f : 0.78f;

    /// <summary>The room for the name of a hand between a player and the table cards, in the scale of the seats.</summary>
    public float RoomForHandName => IsTall ? 164 : 270;

    /// <summary>The distance from the upper edge of the window down to the tags over the uppermost seats.</summary>
    public float RoomAbove => Canvas.Y / 2 - Place.Y - Scale * (540 - SIGNS);

    public float CardWidth => IsTall ? 158 : 122;

    public SeatSpot this[int place] => m_Spots[m_Order[place]];

    /// <summary>Returns the position of a table card, from 0 to 4.</summary>
    public Vector2 Card(int index) => IsTall ? new((index - 2) * 168, -46) : new((index - 2) * 130, 50);
}
