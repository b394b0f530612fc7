using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>The pictures and names of leagues.</summary>
public static class LeagueLook
{
    private static readonly string[] m_Shields = ["copper", "bronze", "silver", "gold", "jade", "sapphire", "ruby", "diamond"];

    /// <summary>Returns the picture of the league's shield, without the ribbon of the rank.</summary>
    public static string ShieldOf(LeaguePlace place) =>
        "prizes/league_" + (place.IsUnranked ? "unranked" : m_Shields[Math.Clamp(place.LeagueIndex, 0, m_Shields.Length - 1)]);

    /// <summary>Returns the picture of the rank's ribbon, with one to three stones. Empty if there is no such rank.</summary>
    public static string RibbonOf(LeaguePlace place) =>
        place is { IsUnranked: false, RankIndex: >= 0 and < 3 } ? $"prizes/rank_{place.RankIndex + 1}" : "";

    public static Text LeagueName(League league) => Text.Key(league.languageKeyName);

    public static Text RankName(League league) => Text.Key(league.languageKeyRank, ("RANKINDEX", LanguageKeys.ConvertToRoman(league.rankIndex)));
}
