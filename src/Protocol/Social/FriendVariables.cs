using System.Globalization;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Social;

/// <summary>The variables that describe a friend in the buddy list: their place in the leagues, and the tables where they sit.</summary>
public sealed class FriendVariables : SocketRecord
{
    private const string PLAYING = "Playing";

    /// <summary><see cref="PLAYING"/> if the friend sits at a table.</summary>
    public string state = "";
    public int leagueIndex = -1;
    public int rankIndex = -1;
    public bool isUnranked = true;
    public List<FriendTable> rooms = [];

    /// <summary>The last one of <see cref="rooms"/>. An invitation to a table that isn't there leads to this one.</summary>
    public FriendTable last = new();

    /// <summary>The friend's name. Empty if the server only sends their league and tables.</summary>
    public string nickname = "";
    public int level;
    public double chips;

    /// <summary>Reads a friend's variables. Some servers send their numbers with other types.</summary>
    public static FriendVariables Of(Buddy friend) => Read<FriendVariables>(friend.Variables.WithLooseNumbers());

    public static FriendVariables Of(SFSGameServerUser user)
    {
        var place = user.league ?? new(-1, -1, true);
        List<FriendTable> tables = [.. user.roomStatusList.Select(FriendTable.Of)];
        return new()
        {
            state = user.InGame ? PLAYING : "",
            leagueIndex = place.LeagueIndex,
            rankIndex = place.RankIndex,
            isUnranked = place.IsUnranked,
            rooms = tables,
            last = tables.LastOrDefault() ?? new(),
            nickname = user.nickname,
            level = user.level,
            chips = user.chips,
        };
    }

    public SFSGameServerUser ToUser(int id) => new()
    {
        userId = id,
        nickname = nickname,
        level = level,
        chips = (long)chips,
        league = leagueIndex < 0 ? null : new LeaguePlace(leagueIndex, rankIndex, isUnranked),
        // A server may say that a friend plays without naming the table.
        roomStatusList = state != PLAYING ? [] : [.. rooms.DefaultIfEmpty(new() { seatAvailable = false }).Select(static room => room.ToRoom())],
    };

    protected override void Fields(SocketKeys keys)
    {
        state = keys.Text(Buddy.STATE, state);
        leagueIndex = keys.Int("leagueIndex", leagueIndex);
        rankIndex = keys.Int("rankIndex", rankIndex);
        isUnranked = keys.Bool("isUnranked", isUnranked);
        rooms = keys.List("rooms", rooms);
        last.gameId = keys.Int("gameId", last.gameId);
        last.gameType = keys.Text("gameType", last.gameType);
        last.locationId = keys.Int("locationId", last.locationId);
        last.buyin = (long)keys.Double("buyin", last.buyin);
        nickname = keys.Name("nickname", nickname);
        level = keys.Int("level", level);
        chips = keys.Double("chips", chips);
    }
}

/// <summary>A table at which a friend sits, as the buddy list describes it.</summary>
public sealed class FriendTable : SocketRecord
{
    public int gameId = -1;
    public string gameType = "UNKNOWN";

    /// <inheritdoc cref="SFSPlayerRoomData.buyin"/>
    public long buyin = -1;
    public int locationId = -1;

    /// <inheritdoc cref="SFSPlayerRoomData.privacyLevel"/>
    public int privacyLevel;
    public bool seatAvailable = true;

    public static FriendTable Of(SFSPlayerRoomData room) => new()
    {
        gameId = int.Parse(room.gameId, CultureInfo.InvariantCulture),
        gameType = room.gameType,
        buyin = room.buyin,
        locationId = room.saloonId,
        privacyLevel = room.privacyLevel,
        seatAvailable = room.seatAvailable,
    };

    public SFSPlayerRoomData ToRoom() => new()
    {
        gameId = gameId.ToString(CultureInfo.InvariantCulture),
        gameType = gameType,
        buyin = buyin,
        saloonId = locationId,
        privacyLevel = privacyLevel,
        seatAvailable = seatAvailable,
    };

    protected override void Fields(SocketKeys keys)
    {
        gameId = keys.Int("gameId", gameId);
        gameType = keys.Text("gameType", gameType);
        buyin = keys.Long("buyin", buyin);
        locationId = keys.Int("locationId", locationId);
        privacyLevel = keys.Int("privacyLevel", privacyLevel);
        seatAvailable = keys.Bool("seatAvailable", seatAvailable);
    }
}
