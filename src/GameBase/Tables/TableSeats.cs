using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Tables;

/// <summary>
/// The players at a table. The server has its own numbers for the seats. On the screen the local player always has the same place, and the
/// other players sit round the table in the server's order.
/// </summary>
public sealed class TableSeats(int seatCount)
{
    private readonly List<PokerPlayerData> m_Players = [];

    /// <summary>Seats whose players have left during the running hand, or may have left it before the room was described.</summary>
    private readonly HashSet<int> m_Vacated = [];

    public int Size { get; } = seatCount;

    /// <summary>The local player's place on the screen.</summary>
    public int UserPlace { get; } = seatCount switch
    {
        3 => 1,
        5 => 2,
        _ => 4 % seatCount,
    };

    /// <summary>The number of the local player's seat on the server. -1 before the room is known.</summary>
    public int UserSeat { get; private set; } = -1;

    public IReadOnlyList<PokerPlayerData> Players => m_Players;
    public PokerPlayerData? User => m_Players.Find(player => player.IsClientUser);

    /// <summary>Whether at least two players are still in the hand. False if all others have folded.</summary>
    public bool IsContested => m_Players.Count(static player => player is { HasCards: true, UserHasFolded: false }) > 1;

    public PokerPlayerData? At(int serverSeat) => m_Players.Find(player => player.ServerSeatIndex == serverSeat);

    public int PlaceOf(int serverSeat) => (Size + serverSeat + UserPlace - UserSeat) % Size;

    /// <summary>Replaces all players with those that the server reports.</summary>
    /// <param name="userSeat">The number of the local player's seat on the server.</param>
    public void Fill(int userSeat, IEnumerable<PokerPlayerData> players)
    {
        m_Players.Clear();
        UserSeat = userSeat;
        foreach (var player in players) Add(player);
        m_Vacated.UnionWith(Enumerable.Range(0, Size).Where(seat => At(seat) is null));
    }

    /// <summary>Called when a new hand begins, in which nobody plays who has left.</summary>
    public void BeginHand() => m_Vacated.Clear();

    /// <summary>Whether the running hand may still be played for somebody who has left this seat.</summary>
    public bool WasLeftInHand(int serverSeat) => m_Vacated.Contains(serverSeat);

    /// <summary>
    /// Adds a player. Returns false if the seat is already taken or doesn't exist, which means that the message is outdated.
    /// </summary>
    public bool Add(PokerPlayerData player)
    {
        if (player.ServerSeatIndex < 0 || player.ServerSeatIndex >= Size || At(player.ServerSeatIndex) is not null) return false;
        player.SeatIndex = PlaceOf(player.ServerSeatIndex);
        player.IsClientUser = player.ServerSeatIndex == UserSeat;
        player.UserBuyin = player.UserChipsBroughtToTable >= 1 ? player.UserChipsBroughtToTable : player.UserChips;
        m_Players.Add(player);
        return true;
    }

    public void Remove(PokerPlayerData player)
    {
        m_Players.Remove(player);
        m_Vacated.Add(player.ServerSeatIndex);
    }
}
