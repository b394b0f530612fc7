using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>A player at the table. Part of <see cref="PokerRoomData"/>, and also sent when a player sits down.</summary>
public sealed class PokerPlayerData : SocketRecord
{
    /// <summary>The user ID in an entry that stands for no player. Such entries occur only at blackjack tables.</summary>
    public const int NOBODY = -111111111;

    public int ServerSeatIndex { get; set; } = -1;
    public int UserID { get; set; } = -1;
    public string UserName { get; set; } = "Unknown";
    public int UserLevel { get; set; } = -1;
    public string UserAvatarURL { get; set; } = "Unknown";
    /// <summary>The player's stack.</summary>
    public long UserChips { get; set; }
    public long UserChipsOnBank { get; set; }
    /// <summary>
    /// The chips that were taken from the receiver's bank just now: the buy-in when they first sit down, 0 when they come back. 0 in the entries
    /// of all others.
    /// </summary>
    public long UserChipsDeducted { get; set; }
    /// <summary>All that the player has bought in with so far. The client needs it to show what they have won at this table.</summary>
    public long UserChipsBroughtToTable { get; set; }
    /// <summary>The receiver's own cards. Empty in the entries of all others.</summary>
    public List<PokerCardData> UserCards { get; set; } = [];
    /// <summary>Whether the player was dealt in and hasn't folded.</summary>
    public bool HasCards { get; set; }
    public bool IsBot { get; set; }
    public bool IsAway { get; set; }
    /// <summary>Whether the player has no chips left and can buy new ones. They get a <see cref="RebuyStatusData"/> about that.</summary>
    public bool IsRebuying { get; set; }
    /// <summary>The chips that the player has bet in the present betting round.</summary>
    public long CurrentBetAmount { get; set; }
    /// <summary>
    /// The move that the seat still shows, for a client that joins during the hand: the last one in this betting round, a fold or an all-in. Null
    /// for none.
    /// </summary>
    public PokerMoveData? LastMove { get; set; }
    public int UserRingID { get; set; } = -1;
    public int UserRingCount { get; set; } = -1;
    public int UserAvatarID { get; set; } = -1;
    public LeaguePlace? League { get; set; }

    // The following properties are never sent. The client fills them in while the table is open.

    /// <summary>The player's seat on the screen. There, the client's own player always has the seat in front.</summary>
    public int SeatIndex { get; set; }
    public bool IsClientUser { get; set; }
    public long UserBuyin { get; set; }
    public bool UserHasFolded { get; set; }
    public bool UserAllIn => HasCards && UserChips == 0;
    /// <summary>The chips that the player's last move has added to the bet.</summary>
    public long IncreasedBetAmount { get; set; }

    protected override void Fields(SocketKeys keys)
    {
        // The key "seatId" is an alternative to "index" when reading. It is never written.
        ServerSeatIndex = keys.Int("index", keys.Int("seatId", ServerSeatIndex, unless: ServerSeatIndex));
        UserChips = keys.Long("chips", UserChips);
        UserChipsDeducted = keys.Long("chipsDeducted", UserChipsDeducted);
        UserChipsBroughtToTable = keys.Long("chipsBroughtToTable", UserChipsBroughtToTable);
        CurrentBetAmount = keys.Long("handbetamount", CurrentBetAmount);
        LastMove = keys.Record("lastMove", LastMove);
        HasCards = keys.Bool("hascards", HasCards);
        UserCards = keys.Cards("playerCards", UserCards);
        IsBot = keys.Bool("isBot", IsBot);
        IsAway = keys.Bool("isAway", IsAway);
        IsRebuying = keys.Bool("isInRebuyMode", IsRebuying);
        // Clients that follow a friend at a blackjack table take the friend's name from this key.
        UserName = keys.Name("player_name", UserName);
        if (keys.HoldsObject("playerData")) keys.Inside("playerData", Profile);
        // Other clients find their own player at a blackjack table by this key.
        if (UserID != NOBODY) UserID = keys.Int("userId", UserID);
    }

    private void Profile(SocketKeys keys)
    {
        UserID = keys.Int("vandrelId", UserID);
        UserName = keys.Name("nickname", UserName);
        UserLevel = keys.Int("level", UserLevel);
        UserAvatarURL = keys.Text("avatarUrl", UserAvatarURL);
        UserChipsOnBank = keys.Long("chipsBank", UserChipsOnBank);
        UserRingCount = keys.Int("ringAmount", UserRingCount);
        // Some servers leave it out for free seats.
        if (keys.HoldsObject("looks"))
        {
            keys.Inside("looks", looks =>
            {
                UserAvatarID = looks.Int("avatarId", UserAvatarID);
                UserRingID = looks.Int("ringId", UserRingID);
            });
        }
        UserAvatarURL = Portraits.AddressOf(UserAvatarURL, UserAvatarID);
        League = LeaguePlace.Of(keys, League);
    }
}
