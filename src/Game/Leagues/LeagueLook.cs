using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>The pictures, names and colours of leagues.</summary>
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

    /// <summary>Writes a text in the league's colour.</summary>
    /// <param name="isOnPaper">Whether the ground is light, so that the text needs the darker one of the league's two colours.</param>
    public static Text InColour(League league, Text text, bool isOnPaper = false) => Colour.TryParse(ColourOf(league, isOnPaper), out _)
        ? Text.MarkedBy(() => $"<color=#{ColourOf(league, isOnPaper)}>{text.Value}</color>") : text;

    private static string ColourOf(League league, bool isOnPaper) => (isOnPaper ? league.leagueBackgroundColor : league.leagueColor).TrimStart('#');

    /// <summary>Returns the league's colour for lights. White if the server hasn't sent any.</summary>
    public static Colour LightOf(League? league) => Colour.TryParse(league?.leagueColor, out var colour) ? colour : Colour.White;

    public static Text RankName(League league) => Text.Key(league.languageKeyRank, ("RANKINDEX", LanguageKeys.ConvertToRoman(league.rankIndex)));
}
