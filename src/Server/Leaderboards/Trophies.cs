using Quillfern.Protocol.Leaderboards;

namespace Quillfern.Server.Leaderboards;

/// <summary>The trophies that a leaderboard awards when its week or month is over.</summary>
public static class Trophies
{
    /// <summary>All trophies, from the least to the most precious.</summary>
    public static IReadOnlyList<TrophyData> All { get; } =
    [
        new() { TrophyID = 1, TrophyKey = TrophyKeys.BRONZE, LanguageKeyTrophyName = "BRONZE_TROPHY" },
        new() { TrophyID = 2, TrophyKey = TrophyKeys.SILVER, LanguageKeyTrophyName = "SILVER_TROPHY" },
        new() { TrophyID = 3, TrophyKey = TrophyKeys.GOLD, LanguageKeyTrophyName = "GOLD_TROPHY" },
        new() { TrophyID = 4, TrophyKey = TrophyKeys.DIAMOND, LanguageKeyTrophyName = "DIAMOND_TROPHY" },
        new() { TrophyID = 5, TrophyKey = TrophyKeys.RUBY, LanguageKeyTrophyName = "RUBY_TROPHY" },
    ];

    /// <summary>Returns the trophy for a rank; null for ranks below the 25th.</summary>
    public static TrophyData? Of(int rank) => rank switch
    {
        < 1 or > 25 => null,
        1 => All[4],
        2 => All[3],
        3 => All[2],
        <= 10 => All[1],
        _ => All[0],
    };
}
