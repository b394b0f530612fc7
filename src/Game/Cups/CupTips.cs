using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby.Catalogue;

namespace Quillfern.Game.Cups;

/// <summary>Chooses what Mr Halvestra says about a cup or a wheel. Special ones and those with a ticket to win have words of their own.</summary>
internal static class CupTips
{
    /// <summary>Returns the tip that welcomes the player when they see the table for the first time.</summary>
    public static TipId IntroductionTo(Tournament table) => table.Visuals switch
    {
        { TournamentSatellite: true } => IsWheel(table) ? TipId.SpecialSatelliteSpinAndPlayIntro : TipId.SpecialSatelliteSitNGoIntro,
        { TournamentSpecial: true } => IsWheel(table) ? TipId.SpecialSpinAndPlayIntro : TipId.SpecialSitNGoIntro,
        _ => IsWheel(table) ? TipId.SpinAndPlayIntro : TipId.SitNGoIntro,
    };

    /// <summary>Returns the tip that explains the rules.</summary>
    public static TipId RulesOf(Tournament table) => table.Visuals switch
    {
        { TournamentSatellite: true } => IsWheel(table) ? TipId.SpecialSatelliteSpinAndPlay : TipId.SpecialSatelliteSitNGo,
        { TournamentSpecial: true } => IsWheel(table) ? TipId.SpecialSpinAndPlay : TipId.SpecialSitNGo,
        _ => IsWheel(table) ? TipId.SpinAndPlay : TipId.SitNGo,
    };

    /// <summary>Returns the tip that explains how the player wins the table's ticket.</summary>
    public static TipId TicketOf(Tournament table) => IsWheel(table) ? TipId.SpinAndPlayTicket : TipId.SitNGoTicket;

    private static bool IsWheel(Tournament table) => table.Type == TournamentType.SpinAndPlay;
}
