using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;

namespace Quillfern.GameBase.Lobby.Tables;

/// <summary>A seat at one more table.</summary>
/// <param name="BuyIn">The least that the seat costs. A wheel has tickets at several prices, and each of them counts as a seat of its
/// own.</param>
public sealed record MultiTableTournament(Tournament Tournament, long BuyIn)
{
    public MultiTableTournament(Tournament tournament) : this(tournament, tournament.MinBuyin) { }

    /// <summary>Whether the table is in maintenance. The server doesn't report when that ends, so the player may try to sit down.</summary>
    public bool IsClosed => Tournament.State == TournamentState.Maintenance;

    /// <inheritdoc cref="SeatChecks.WhyNot(Tournament, long, string)"/>
    public NoSeat? WhyNot => SeatChecks.WhyNot(Tournament, BuyIn);
}

/// <summary>Suggests one more poker table to a player: of each kind, those with a buy-in close to that of the current table.</summary>
public static class MultiTableSuggestions
{
    private static TournamentManager Tables => TournamentManager.Instance;

    /// <summary>Returns cups first, then cash tables, then the wheels.</summary>
    public static IReadOnlyList<MultiTableTournament> GetMultiTableRecommendedTournaments(long buyIn)
    {
        Tournament[] cash = [.. Tables.GetTournamentsByType(TournamentType.CashGame).Where(static table => !TournamentManager.IsApart(table))];
        MultiTableTournament[] cups =
        [
            .. WithoutDoubles(Tables.GetCurrentActiveTournamentsByType(TournamentType.SitNGo), GamesController.Instance.Active?.Tournament)
                .Select(AsSeat),
        ];
        MultiTableTournament[] spins =
        [
            .. Tables.GetCurrentActiveTournamentsByType(TournamentType.SpinAndPlay)
                .SelectMany(static wheel => wheel.Template.SpinAndPlayConfigs.Select(level => new MultiTableTournament(wheel, level.Buyin)))
                .OrderBy(static seat => seat.BuyIn),
        ];
        return
        [
            .. Around(cups, buyIn),
            .. GetMultiTableCashGameRecommendedTournaments(cash, buyIn).Select(AsSeat),
            .. Wheels(spins, buyIn),
        ];

        static MultiTableTournament AsSeat(Tournament table) => new(table);
    }

    /// <summary>
    /// Returns the most expensive seat that costs no more than the player has brought to their current table, and the next more expensive
    /// seat. If one of them doesn't exist, returns the two cheapest or the two most expensive seats.
    /// </summary>
    /// <param name="seats">The seats, cheapest first.</param>
    /// <param name="buyIn">The chips that the player has brought to their current table.</param>
    public static IReadOnlyList<MultiTableTournament> Around(IReadOnlyList<MultiTableTournament> seats, long buyIn) =>
        [.. seats.Skip(Math.Min(seats.Count(seat => seat.BuyIn <= buyIn) - 1, seats.Count - 2)).Take(2)];

    /// <summary>
    /// Returns the two seats at wheels that suit the player. While a special wheel is open, one of them is always there, since it soon closes
    /// again.
    /// </summary>
    /// <inheritdoc cref="Around"/>
    public static IReadOnlyList<MultiTableTournament> Wheels(IReadOnlyList<MultiTableTournament> seats, long buyIn)
    {
        var kinds = seats.ToLookup(static seat => seat.Tournament.Visuals is { TournamentSpecial: true });
        if (Suited(kinds[true]) is not { } special) return Around(seats, buyIn);
        return Suited(kinds[false]) is { } usual ? [.. new[] { special, usual }.OrderBy(static seat => seat.BuyIn)] : [special];

        MultiTableTournament? Suited(IEnumerable<MultiTableTournament> kind) => kind.LastOrDefault(seat => seat.BuyIn <= buyIn) ?? kind.FirstOrDefault();
    }

    /// <summary>
    /// Thins out tables that cost the same: if one of them is open for a limited time, only one table remains. This is the player's current
    /// table, or otherwise the limited one.
    /// </summary>
    public static IEnumerable<Tournament> WithoutDoubles(IEnumerable<Tournament> tables, Tournament? current) =>
        tables.GroupBy(static table => table.MinBuyin).SelectMany(same => same.FirstOrDefault(static table => table.LimitedTime) is { } limited
            ? [same.FirstOrDefault(table => table.Uid == current?.Uid) ?? limited]
            : same.AsEnumerable());

    /// <summary>Returns the first table that allows the buy-in, and the next one.</summary>
    /// <param name="tables">All cash tables, cheapest first.</param>
    /// <param name="buyIn">The chips that the player has brought to their current table.</param>
    public static IReadOnlyList<Tournament> GetMultiTableCashGameRecommendedTournaments(IReadOnlyList<Tournament> tables, long buyIn)
    {
        if (tables.Count < 2) return tables;
        for (var i = 0; i + 1 < tables.Count; i++)
            if (IsWithin(tables[i])) return [tables[i], tables[i + 1]];
        if (tables[0].MinBuyin >= buyIn) return [tables[0], tables[1]];
        return buyIn >= tables[^1].MaxBuyin || IsWithin(tables[^1]) ? [tables[^2], tables[^1]] : [tables[0]];

        bool IsWithin(Tournament table) => table.MinBuyin <= buyIn && buyIn <= table.MaxBuyin;
    }
}
