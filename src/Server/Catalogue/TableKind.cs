namespace Quillfern.Server.Catalogue;

/// <summary>What a location of the catalogue offers: all its tables are alike.</summary>
/// <param name="SaloonId">The location's number, by which players join.</param>
/// <param name="BankLow">The lowest bank that the table is offered to.</param>
public sealed record TableKind(
    int SaloonId, int Level, int SmallBlind, int BigBlind, long MinBuyIn, long MaxBuyIn, long BankLow, long BankHigh, int SeatCount, int XpMultiplier)
{
    public string Uid => UidOf(SaloonId);

    /// <summary>The type of the location, by the name of the wire.</summary>
    public string Saloon => "CASHGAME_SALOON";

    public int Template => 500 + SaloonId % 1000;

    public int DecisionSeconds { get; init; } = 15;

    /// <summary>How many of these tables a player may sit at.</summary>
    public int MostTables { get; init; } = 4;

    public static string UidOf(int saloonId) => $"r3a0l{saloonId}";
}
