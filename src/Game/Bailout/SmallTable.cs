using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Bailout;

namespace Quillfern.Game.Bailout;

/// <summary>A cheap cash table for players who can't pay for any other one.</summary>
internal static class SmallTable
{
    /// <summary>Returns the table. Null if the server has none.</summary>
    public static Tournament? Find() => TournamentManager.Instance.Tournaments.FirstOrDefault(Is);

    /// <summary>Whether the lobby leaves the table out, because the player doesn't need it.</summary>
    public static bool Hides(Tournament table) => Is(table) && !IsNeeded(table);

    public static bool Is(Tournament table) =>
        DataPairManager.Instance.GetInt(BailoutSettings.SMALL_TABLE, 0) is > 0 and var template && table.Template.WorldTemplateId == template;

    /// <summary>
    /// Whether the player can pay for no other cash table, even with their chips at tables. Tables of events don't count, since a low buy-in may
    /// come with high stakes there. A player who sits at the small table needs it, too: buttons that lead to cash tables then lead to their seat.
    /// </summary>
    private static bool IsNeeded(Tournament table)
    {
        var tables = GamesController.Instance;
        if (tables.Games.Any(game => game.Tournament.SaloonId == table.SaloonId)) return true;
        var chips = Wallet.Instance.Chips + tables.GetTotalUserChipsInGames();
        return FreeCurrencyManager.Instance.IsOnOffer && !tables.AwaitsChips && TournamentManager.Instance.Tournaments
            .Where(other => other != table && other.Type == table.Type && other is { IsTutorial: false, Locked: false, Template.IsGameEvent: false })
            .Where(TournamentManager.IsOpenNow)
            .All(other => chips < other.MinBuyin);
    }
}
