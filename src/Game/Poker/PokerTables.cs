using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker;

/// <summary>
/// Registers poker as a game that is played at tables. No <see cref="Feature"/> does this, since the game goes on without a feature that
/// fails, but it can't do without poker.
/// </summary>
public static class PokerTables
{
    private static readonly TableGame m_Game = new(JoinTable.POKER, CommonSettings.MOST_TABLES, static seating => new PokerGame(seating))
    {
        Dress = static game => Dress((PokerGame)game),
        Tile = static game => new MultiTablePoker((PokerGame)game),
        Notices = static game => new PokerNotices((PokerGame)game),
        TopsOff = static () => TournamentManager.Instance.AutoTopOff,
    };

    public static void Offer()
    {
        GamesController.Instance.Offer(m_Game, Enum.GetValues<TournamentType>().Except([TournamentType.Blackjack, TournamentType.Unknown]));
        TableDestinations.Add(
            MissionGroupType.CashGame,
            static tables =>
                TournamentManager.Instance.GetRecommendedCashGameTournament(tables.Where(static table => table.State != TournamentState.Maintenance)),
            static table => PopupManager.Instance.Show(new CashGameBuyIn(table)),
            static table => PopupManager.Instance.Show(new CashGameChoice(table)));
    }

    /// <summary>Makes the view of an open table, with the player's controls over it.</summary>
    public static PokerView Dress(PokerGame game) => new(game) { Above = { new PokerHud(game) } };
}
