using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tables;

/// <summary>
/// Who sits at the table. The server numbers seats in its own way; on the screen the own player always has the same place, and the others
/// follow him round the table.
/// </summary>
public sealed class TableSeats(int seatCount)
{
    private readonly List<PokerPlayerData> m_Players = [];

    public int Size { get; } = seatCount;

    /// <summary>The own player's place on the screen.</summary>
    public int UserPlace { get; } = seatCount switch
    {
        3 => 1,
        5 => 2,
        _ => 4 % seatCount,
    };

    /// <summary>The own player's seat as the server counts, -1 before the room is known.</summary>
    public int UserSeat { get; private set; } = -1;

    public IReadOnlyList<PokerPlayerData> Players => m_Players;
    public PokerPlayerData? User => m_Players.Find(player => player.IsClientUser);

    /// <summary>No person holds cards: nobody would miss it if the rest of the hand were over sooner.</summary>
    public bool AreBotsAlone => m_Players.TrueForAll(static player => player.IsBot || !player.HasCards);

    public PokerPlayerData? At(int serverSeat) => m_Players.Find(player => player.ServerSeatIndex == serverSeat);

    public int PlaceOf(int serverSeat) => (Size + serverSeat + UserPlace - UserSeat) % Size;

    /// <summary>Takes the table as the server tells it. A second telling replaces the first.</summary>
    /// <param name="userSeat">The own player's.</param>
    public void Fill(int userSeat, IEnumerable<PokerPlayerData> players)
    {
        m_Players.Clear();
        UserSeat = userSeat;
        foreach (var player in players) Add(player);
    }

    /// <summary>False when somebody sits there already: the news is old.</summary>
    public bool Add(PokerPlayerData player)
    {
        if (player.ServerSeatIndex < 0 || player.ServerSeatIndex >= Size || At(player.ServerSeatIndex) is not null) return false;
        player.SeatIndex = PlaceOf(player.ServerSeatIndex);
        player.IsClientUser = player.ServerSeatIndex == UserSeat;
        player.UserBuyin = player.UserChipsBroughtToTable >= 1 ? player.UserChipsBroughtToTable : player.UserChips;
        m_Players.Add(player);
        return true;
    }

    public void Remove(PokerPlayerData player) => m_Players.Remove(player);
}
