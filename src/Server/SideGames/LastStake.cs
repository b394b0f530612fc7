using System.Text.Json.Nodes;

namespace Quillfern.Server.SideGames;

/// <summary>The stake of a player's last game, which the client proposes again after a restart.</summary>
internal static class LastStake
{
    /// <summary>How many times the player must have the stake for it to be proposed.</summary>
    private const int TIMES = 10;

    /// <param name="key">The key for this game in the data that all side games share.</param>
    /// <param name="stake">The stake; 0 for a player who has never paid one.</param>
    /// <param name="chips">The player's chips.</param>
    public static void AddTo(JsonObject gameData, string key, long stake, long chips)
    {
        if (stake == 0 || chips < TIMES * stake) return;
        if (gameData["sideGamesConfig"] is not JsonObject config) gameData["sideGamesConfig"] = config = [];
        config[key] = stake;
    }
}
