namespace Quillfern.Protocol.Leagues;

/// <summary>What tables tell of the ladder after a hand.</summary>
public static class LeagueCommands
{
    /// <summary>To each player, with a <see cref="LeagueUpdateDataSFS"/>.</summary>
    public const string ON_PLAYER_UPDATED = "player_league_updated";

    /// <summary>To all who sit there, with a <see cref="PlayersLeagueData"/>, when somebody has moved.</summary>
    public const string ON_PLAYERS_MOVED = "players_league_data";
}
