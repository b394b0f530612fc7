using Quillfern.Protocol.Lobby;

namespace Quillfern.Protocol.Missions;

/// <summary>
/// A game that can be the subject of hunts and manias, which are events with missions. Hunts, manias and tables each use a different name
/// for the game.
/// </summary>
/// <param name="Title">The game's name in hunts.</param>
/// <param name="Destination">The destination to which the button of a mania leads.</param>
/// <param name="Saloon">The type of the game's tables; empty if the game has no tables.</param>
public sealed record MissionGroupType(string Title, string Destination, string Saloon = "")
{
    public static MissionGroupType CashGame { get; } = new("CASH_GAME", "show_cash_game", SaloonTypes.CASH_GAME);
    public static MissionGroupType SitNGo { get; } = new("SIT_N_GO", "show_sit_and_go", SaloonTypes.SIT_N_GO);
    public static MissionGroupType SpinAndPlay { get; } = new("SPIN_AND_PLAY", "show_spin_and_play", SaloonTypes.SPIN_AND_PLAY);
    public static MissionGroupType Blackjack { get; } = new("BLACKJACK", "show_bj", SaloonTypes.BLACKJACK);
    public static MissionGroupType LuckyDice { get; } = new("LUCKY_DICE", "show_lucky_dice");
    public static MissionGroupType Boardwalk { get; } = new("BOARDWALK", "show_boardwalk");
    public static MissionGroupType Tower { get; } = new("TOWER_GAME", "show_tower_game");

    public static IReadOnlyList<MissionGroupType> All { get; } = [CashGame, SitNGo, SpinAndPlay, Blackjack, LuckyDice, Boardwalk, Tower];
}
