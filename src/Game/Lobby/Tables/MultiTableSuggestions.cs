using Quillfern.Game.Lobby.Catalogue;

namespace Quillfern.Game.Lobby.Tables;

/// <summary>Which tables suit a player who wants one more: those around the buy-in of the one at hand.</summary>
public static class MultiTableSuggestions
{
    /// <summary>The same, and when none of them is open to the player, first the dearest table that is.</summary>
    public static IReadOnlyList<Tournament> Offer(IReadOnlyList<Tournament> tables, long buyIn, Func<Tournament, bool> isOpen)
    {
        var suited = GetMultiTableCashGameRecommendedTournaments(tables, buyIn);
        return suited.Any(isOpen) || tables.LastOrDefault(isOpen) is not { } payable ? suited : [payable, .. suited];
    }

    /// <param name="tables">All cash tables, cheapest first.</param>
    /// <param name="buyIn">What the player has brought to his table.</param>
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
