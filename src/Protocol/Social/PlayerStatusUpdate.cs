using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Social;

/// <summary>
/// Players whom the receiver knows and whose state has changed: their friends and the members of their club. The receiver is in the list, too,
/// and all other players are as they were. The buddy list says more about friends: see <see cref="FriendVariables"/>.
/// </summary>
public sealed class PlayerStatusUpdate : SocketRecord
{
    public const string NAME = "onPlayerStatusUpdate";

    /// <summary>The key of <see cref="userUpdateList"/>. Other messages with this key report the players' states, too.</summary>
    public const string USERS = "userUpdateList";

    /// <summary>Whether the players in the list have gone offline, or the receiver doesn't know them any more.</summary>
    public bool removeUser;
    public List<SFSGameServerUser> userUpdateList = [];

    protected override void Fields(SocketKeys keys)
    {
        removeUser = keys.Bool("removeUser", removeUser, unless: false);
        userUpdateList = keys.List(USERS, userUpdateList);
    }
}

/// <summary>A player, and the tables where they sit.</summary>
public sealed class SFSGameServerUser : SocketRecord
{
    public int userId;
    public string nickname = "";
    public int level;
    public long chips;

    /// <summary>The number of the player's club; -1 for none, and 0 if the server doesn't say.</summary>
    public int teamId;

    /// <summary>The number of the club that the player has asked to join; -1 for none.</summary>
    public int appliedTeamId = -1;
    public List<SFSPlayerRoomData> roomStatusList = [];

    /// <summary>The player's league and rank; null if the server has no leagues. Sent only to friends, by the buddy list.</summary>
    public LeaguePlace? league;

    public bool InGame => roomStatusList.Count > 0;

    protected override void Fields(SocketKeys keys)
    {
        userId = keys.Int("userId", userId);
        nickname = keys.Name("nickname", nickname);
        level = keys.Int("level", level);
        chips = keys.Long("chips", chips);
        teamId = keys.Int("teamId", teamId);
        appliedTeamId = keys.Int("appliedTeamId", appliedTeamId);
        roomStatusList = keys.List("roomStatusList", roomStatusList);
    }
}

/// <summary>A table at which a player sits.</summary>
public sealed class SFSPlayerRoomData : SocketRecord
{
    public string gameId = "";

    /// <summary>The type of the table, as in the catalogue.</summary>
    public string gameType = "";
    public int saloonId;

    /// <summary>Who can join the table; 0 if everybody can.</summary>
    public int privacyLevel;
    public bool seatAvailable;

    /// <summary>What everybody pays for a cup; 0 at tables without a cup. Sent only to friends, by the buddy list.</summary>
    public long buyin;

    protected override void Fields(SocketKeys keys)
    {
        gameId = keys.Text("gameId", gameId);
        gameType = keys.Text("gameType", gameType);
        saloonId = keys.Int("saloonId", saloonId);
        privacyLevel = keys.Int("privacyLevel", privacyLevel);
        seatAvailable = keys.Bool("seatAvailable", seatAvailable);
    }
}
