using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Missions;

namespace Quillfern.GameBase.Lobby.Tables;

/// <summary>Registers destinations that lead to a seat at one of several tables.</summary>
public static class TableDestinations
{
    /// <param name="choose">Returns the table that suits the player. Null if their level is too low for all of them.</param>
    /// <param name="open">Opens the popup of the table. It explains what to do if the player lacks chips.</param>
    /// <param name="choice">
    /// Opens the list of all tables of the game, with the table on top. Used if no tables are given. Null if the game has no such list.
    /// </param>
    public static void Add(
        MissionGroupType game, Func<IReadOnlyList<Tournament>, Tournament?> choose, Action<Tournament> open, Action<Tournament>? choice = null) =>
        Destinations.Add(
            game.Destination,
            tables => To([.. (tables ?? TournamentManager.Instance.GetTournamentsByType(Tournament.Convert(game.Saloon)))
                .Where(TournamentManager.IsOpenNow)], choose, tables is null && choice is not null ? choice : open)
                // The popup of a cup can be opened before the cup.
                ?? (choice is null && tables?.LastOrDefault(static table => table.IsAnnouncing) is { } next ? new(() => open(next)) : null));

    private static Destination? To(IReadOnlyList<Tournament> tables, Func<IReadOnlyList<Tournament>, Tournament?> choose, Action<Tournament> open)
    {
        if (tables.Count == 0) return null;
        // A player who already plays at one of the tables is led to their seat.
        if (GamesController.Instance.Games.Where(game => !game.IsFinished && tables.Any(table => table.SaloonId == game.Tournament.SaloonId))
            .MaxBy(static game => game == GamesController.Instance.Active) is { } own)
            return new(() =>
            {
                GamesController.Instance.ActivateView(own);
                GamesControllerEvents.OnLedToTable.Raise();
            });
        var table = choose(tables) ?? tables.MinBy(static table => table.Template.Level)!;
        return SeatChecks.WayTo(table, () => open(table));
    }
}
