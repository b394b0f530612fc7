namespace Quillfern.Protocol.Leagues;

/// <summary>Messages about leagues that tables send after a hand.</summary>
public static class LeagueCommands
{
    /// <summary>Sent to each player about themselves, with a <see cref="LeagueUpdateDataSFS"/>.</summary>
    public const string ON_PLAYER_UPDATED = "player_league_updated";

    /// <summary>Sent to everybody at the table when a player's rank has changed, with a <see cref="PlayersLeagueData"/>.</summary>
    public const string ON_PLAYERS_MOVED = "players_league_data";
}
