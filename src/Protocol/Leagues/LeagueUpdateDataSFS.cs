using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Protocol.Leagues;

/// <summary>
/// A player's league and rank after a hand. The keys of both are always sent, since a missing one would be read as the lowest rank.
/// </summary>
public sealed class LeagueUpdateDataSFS : SocketRecord
{
    public string gameId = "";
    public int playerSeatIndex = -1;
    public int userId;
    /// <summary>The player's points towards the next rank.</summary>
    public int totalLeaguePoints;
    public int addedLeaguePoints;
    public int totalHandsPlayed;
    public int addedHandsPlayed;
    public int leagueIndex;
    public int rankIndex;
    public int previousLeagueIndex;
    public int previousRankIndex;
    /// <summary>Whether the player has no rank at the moment.</summary>
    public bool newUnrankedState;
    public int leagueResetTime;
    public int unrankedResetTime;

    /// <summary>The player's chest. If there is none, its numbers are -1, and aren't sent.</summary>
    public LeagueChallengeData challengeProgress = new();

    /// <summary>Whether the player's rank has changed. Never sent: the server uses it to tell the table.</summary>
    public bool HasMoved;

    public LeaguePlace Place => new(leagueIndex, rankIndex, newUnrankedState);

    protected override void Fields(SocketKeys keys)
    {
        // The key is sent only in messages about a single player. In a list of players, it is missing.
        gameId = keys.Text(TableCommands.SOURCE_ROOM, gameId, unless: "");
        playerSeatIndex = Either(keys, "player_index", "playerIndex", playerSeatIndex);
        userId = Either(keys, "user_id", "userId", userId);
        totalLeaguePoints = keys.Int("total_lp", totalLeaguePoints);
        addedLeaguePoints = keys.Int("added_lp", addedLeaguePoints);
        totalHandsPlayed = keys.Int("total_hands_played", totalHandsPlayed);
        addedHandsPlayed = keys.Int("added_hands_played", addedHandsPlayed);
        leagueIndex = Either(keys, "league_index", "leagueIndex", leagueIndex);
        rankIndex = Either(keys, "rank_index", "rankIndex", rankIndex);
        previousLeagueIndex = Either(keys, "prev_league_index", "prevLeagueIndex", previousLeagueIndex);
        previousRankIndex = Either(keys, "prev_rank_index", "prevRankIndex", previousRankIndex);
        newUnrankedState = keys.Bool("new_unranked_state", newUnrankedState);
        newUnrankedState = keys.Bool("unranked", newUnrankedState, unless: newUnrankedState);
        leagueResetTime = keys.Int("league_reset_time", leagueResetTime);
        unrankedResetTime = keys.Int("unranked_reset_time", unrankedResetTime);
        challengeProgress.pointsAchieved = keys.Int("leagueChallengePointsAchieved", challengeProgress.pointsAchieved, unless: -1);
        challengeProgress.pointsNeeded = keys.Int("leagueChallengePointsNeeded", challengeProgress.pointsNeeded, unless: -1);
        challengeProgress.leagueIndex = keys.Int("leagueChallengeLeagueIndex", challengeProgress.leagueIndex, unless: -1);
        challengeProgress.itemId = keys.Int("leagueChallengeItemId", challengeProgress.itemId, unless: -1);
        challengeProgress.resetTimestamp = keys.Int("leagueChallengeResetTimestamp", challengeProgress.resetTimestamp, unless: -1);
    }

    /// <summary>Reads a number that has one of two names. It is always written under the first name.</summary>
    private static int Either(SocketKeys keys, string name, string other, int value)
    {
        value = keys.Int(name, value);
        return keys.Int(other, value, unless: value);
    }
}

/// <summary>The new leagues and ranks of those players at a table whose rank has changed.</summary>
public sealed class PlayersLeagueData : SocketRecord
{
    public List<LeagueUpdateDataSFS> Data = [];

    protected override void Fields(SocketKeys keys)
    {
        var all = keys.List<LeagueUpdateDataSFS?>("data", [.. Data], ReadOne, static one => one?.ToSocketObject());
        // Some servers end the list with a null.
        Data = [.. all.TakeWhile(static one => one is not null).OfType<LeagueUpdateDataSFS>()];
    }

    private static LeagueUpdateDataSFS? ReadOne(SocketValue element) =>
        element.Type == WireType.Null ? null : Read<LeagueUpdateDataSFS>(element.Get<SocketObject>());
}
