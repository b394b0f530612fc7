using Quillfern.Game.Hints;
using Quillfern.Game.Lobby.Catalogue;

namespace Quillfern.Game.Cups;

/// <summary>Chooses what Mr Halvestra says about a cup. Cups with a ticket to win and other special cups have words of their own.</summary>
internal static class CupTips
{
    /// <summary>Returns the tip that welcomes the player when they see the table for the first time.</summary>
    public static TipId IntroductionTo(Tournament table) => table.Visuals switch
    {
        { TournamentSatellite: true } => TipId.SpecialSatelliteSitNGoIntro,
        { TournamentSpecial: true } => TipId.SpecialSitNGoIntro,
        _ => TipId.SitNGoIntro,
    };

    /// <summary>Returns the tip that explains the rules.</summary>
    public static TipId RulesOf(Tournament table) => table.Visuals switch
    {
        { TournamentSatellite: true } => TipId.SpecialSatelliteSitNGo,
        { TournamentSpecial: true } => TipId.SpecialSitNGo,
        _ => TipId.SitNGo,
    };
}
