using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Leagues.Challenge;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Leagues;

public sealed class LeagueInfoPopup : BasePopup
{
    private static readonly (string, string, string)[] m_Tips =
    [
        ("prizes/league_diamond", "LEAGUES_INFO_TITLE_1", "LEAGUES_INFO_DESC_1"),
        ("icons/league_points", "LEAGUES_INFO_TITLE_2", "LEAGUES_INFO_DESC_2"),
        ("icons/club", "LEAGUES_INFO_TITLE_3", "LEAGUES_INFO_DESC_3"),
    ];

    private static readonly (string, string, string) m_Chest = ("items/chest_league", "LEAGUES_INFO_TITLE_4", "LEAGUES_INFO_DESC_4");

    protected override Node Build() =>
        ExplainingPanel.Make(Text.Key("HOW_LEAGUES_WORK"), Hide, "", LeagueChallenge.Instance.LeagueChallengeAvailable ? [.. m_Tips, m_Chest] : m_Tips);
}
