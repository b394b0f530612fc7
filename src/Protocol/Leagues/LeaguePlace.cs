using System.Text.Json;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Leagues;

/// <summary>A player's league and rank. The higher the index, the higher the league, or the rank within a league.</summary>
/// <param name="IsUnranked">Whether the player has no rank now. After a certain number of hands, they get the one at this place.</param>
public readonly record struct LeaguePlace(int LeagueIndex, int RankIndex, bool IsUnranked = false) : IComparable<LeaguePlace>
{
    public static LeaguePlace Unranked => new(0, 0, true);

    /// <summary>Reads a player's league and rank from the game data or from a profile. Null if the server has no leagues.</summary>
    public static LeaguePlace? In(JsonElement all) => all.Member(OwnPlayer.KEY) is var user && user.Has("league") && user.Has("unranked")
        ? Of(JsonKeys.Reading(user), default)
        : null;

    /// <summary>Compares only the league and the rank.</summary>
    public int CompareTo(LeaguePlace other) => (LeagueIndex, RankIndex).CompareTo((other.LeagueIndex, other.RankIndex));

    /// <summary>Reads or writes a player's league and rank in an HTTP answer, where they are members of two objects.</summary>
    internal static LeaguePlace Of(JsonKeys keys, LeaguePlace place)
    {
        var (league, rank, isUnranked) = place;
        keys.Inside("league", inner => (league, rank) = (inner.Int("leagueIndex", league), inner.Int("rankIndex", rank)));
        keys.Inside("unranked", inner => isUnranked = inner.Bool("isUnranked", isUnranked));
        return new(league, rank, isUnranked);
    }

    /// <summary>
    /// Reads or writes a player's league and rank in a message at a table, where they are members of two objects. Null if the server has no
    /// leagues.
    /// </summary>
    internal static LeaguePlace? Of(SocketKeys keys, LeaguePlace? value)
    {
        var rank = keys.Record("league", value is { } own ? new Rank { League = own.LeagueIndex, Index = own.RankIndex } : null);
        var phase = keys.Record("unranked", value is { } known ? new Phase { IsUnranked = known.IsUnranked } : null);
        return rank is null || phase is null ? null : new(rank.League, rank.Index, phase.IsUnranked);
    }

    private sealed class Rank : SocketRecord
    {
        public int League;
        public int Index;

        protected override void Fields(SocketKeys keys) => (League, Index) = (keys.Int("leagueIndex", League), keys.Int("rankIndex", Index));
    }

    private sealed class Phase : SocketRecord
    {
        public bool IsUnranked;

        protected override void Fields(SocketKeys keys) => IsUnranked = keys.Bool("isUnranked", IsUnranked);
    }
}
