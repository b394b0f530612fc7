using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Leaderboards;

/// <summary>A kind of trophy. In the texts of the game, trophies are called "cups".</summary>
public sealed class TrophyData : HttpRecord
{
    public int TrophyID = -1;

    /// <summary>The material of the trophy: one of <see cref="TrophyKeys"/>.</summary>
    public string TrophyKey = "";
    public string LanguageKeyTrophyName = "";

    protected override void Fields(JsonKeys keys)
    {
        TrophyID = keys.Int("trophy_id", TrophyID);
        TrophyKey = keys.Text("trophy_key", TrophyKey);
        LanguageKeyTrophyName = keys.Text("language_key_trophy_name", LanguageKeyTrophyName);
    }
}

/// <summary>The trophies that players can win, a part of the game data.</summary>
public sealed class AvailableTrophies : HttpRecord
{
    /// <summary>Null if the trophies that the game knows are still valid.</summary>
    public IReadOnlyList<TrophyData>? Trophies;

    protected override void Fields(JsonKeys keys) => Trophies = keys.List("availableTrophies", Trophies);
}

/// <summary>The trophies that a player has won, a part of their profile.</summary>
public sealed class WonTrophies : HttpRecord
{
    public IReadOnlyList<UserTrophyData> Trophies = [];

    protected override void Fields(JsonKeys keys) => keys.Inside("gameStatistics", all => Trophies = all.List("trophies", Trophies));
}

/// <summary>How many trophies of one kind a player has won on one board.</summary>
public sealed class UserTrophyData : HttpRecord
{
    public int LeaderboardID;
    public int TrophyID;
    public int Amount;

    protected override void Fields(JsonKeys keys)
    {
        LeaderboardID = keys.Int("leaderboard_id", LeaderboardID);
        TrophyID = keys.Int("trophy_id", TrophyID);
        Amount = keys.Int("amount", Amount);
    }
}

/// <summary>The materials of trophies.</summary>
public static class TrophyKeys
{
    public const string BRONZE = "BRONZE";
    public const string SILVER = "SILVER";
    public const string GOLD = "GOLD";
    public const string DIAMOND = "DIAMOND";
    public const string RUBY = "RUBY";

    /// <summary>All materials, the most precious one last.</summary>
    public static IReadOnlyList<string> All { get; } = [BRONZE, SILVER, GOLD, DIAMOND, RUBY];
}
