using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Core.Player;

/// <summary>How a player has fared at the tables so far.</summary>
public sealed record UserStatistics
{
    public int TotalHandsPlayed { get; init; }

    /// <summary>As the servers name hands; empty before the first.</summary>
    public string BestHand { get; init; } = "";
    public int TotalHandsWon { get; init; }
    public long BiggestPotWon { get; init; }
    public int TotalSitAndGoWon { get; init; }
    public int TotalPlayersBusted { get; init; }

    public static UserStatistics Read(JsonElement from) => new()
    {
        TotalHandsPlayed = from.Int("totalHandsPlayed"),
        BestHand = from.Text("bestHand"),
        TotalHandsWon = from.Int("winHand"),
        BiggestPotWon = from.Long("biggestHandWon"),
        TotalSitAndGoWon = from.Int("totalSitAndGoWon"),
        TotalPlayersBusted = from.Int("bustPlayer"),
    };
}
