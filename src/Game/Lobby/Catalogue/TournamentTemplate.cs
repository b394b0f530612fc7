using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Lobby.Catalogue;

public sealed record BlindLevel(long SmallBlind, long BigBlind);

public sealed record BlackjackLevel(long Value);

/// <summary>The money rules of a kind of table, as the server sets them.</summary>
public sealed record TournamentTemplate
{
    private const int MOST_TABLES_AT_ONCE = 4;

    public int WorldTemplateId { get; init; }

    /// <summary>Address of the picture that stands for the table; the game has its own where it is empty.</summary>
    public string LocationIconUrl { get; init; } = "";

    /// <summary>The player's level that unlocks the table.</summary>
    public int Level { get; init; }
    public int SeatCount { get; init; }

    /// <summary>With fewer nobody is dealt cards.</summary>
    public int MinPlayersRequired { get; init; } = 2;
    public long MinBuyInValue { get; init; }
    public long MaxBuyInValue { get; init; }

    /// <summary>The table is offered to players whose chips are in this range; the upper end isn't in it.</summary>
    public long PlayNowBrLow { get; init; }
    public long PlayNowBrHigh { get; init; }
    public int MaxTablesForMultitable { get; init; }
    public double XpMultiplier { get; init; }
    public IReadOnlyList<BlindLevel> BlindLevels { get; init; } = [];

    /// <summary>What can be laid down at a blackjack table, in rising order.</summary>
    public IReadOnlyList<BlackjackLevel> BlackjackLevels { get; init; } = [];

    public static TournamentTemplate Read(JsonElement from) => new()
    {
        WorldTemplateId = from.Int("worldTemplateId"),
        LocationIconUrl = from.Text("locationIconUrl"),
        Level = from.Int("level"),
        SeatCount = from.Int("seatCount"),
        MinPlayersRequired = from.Int("minPlayersRequired", 2),
        MinBuyInValue = from.Long("minBuyInValue"),
        MaxBuyInValue = from.Long("maxBuyInValue"),
        PlayNowBrLow = from.Long("playNowBrLow"),
        PlayNowBrHigh = from.Long("playNowBrHigh"),
        MaxTablesForMultitable = Math.Min(from.Int("maxTablesForMultitable"), MOST_TABLES_AT_ONCE),
        XpMultiplier = from.Double("xpMultiplier"),
        BlindLevels = [.. from.Objects("blindLevels").Select(level => new BlindLevel(level.Long("smallBlind"), level.Long("bigBlind")))],
        BlackjackLevels = [.. from.Objects("blackjackLevels").Select(static level => new BlackjackLevel(level.Long("value")))],
    };
}
