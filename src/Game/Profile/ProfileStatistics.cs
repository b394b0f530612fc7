using System.Text.Json.Nodes;
using Quillfern.Game.Core.Player;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Profile;

/// <summary>What a profile tells of a player's evenings at the tables.</summary>
public sealed record ProfileStatistics
{
    public int TotalHandsPlayed { get; init; }

    /// <summary>As the servers name hands; empty before the first.</summary>
    public string BestHand { get; init; } = "";
    public int TotalHandsWon { get; init; }
    public long BiggestPotWon { get; init; }
    public int TotalPlayersBusted { get; init; }

    /// <summary>Those that came with the log-in.</summary>
    public static ProfileStatistics Of(UserStatistics user) => new()
    {
        TotalHandsPlayed = user.TotalHandsPlayed,
        BestHand = user.BestHand,
        TotalHandsWon = user.TotalHandsWon,
        BiggestPotWon = user.BiggestPotWon,
        TotalPlayersBusted = user.TotalPlayersBusted,
    };

    /// <summary>Null when the reply has none.</summary>
    public static ProfileStatistics? Read(JsonObject reply) => reply.Object("profile")?.Object("pokerStatistics") is not { } from ? null : new()
    {
        TotalHandsPlayed = from.Int("totalHandsPlayed"),
        BestHand = from.Text("bestHand"),
        TotalHandsWon = from.Int("winHand"),
        BiggestPotWon = from.Long("biggestHandWon"),
        TotalPlayersBusted = from.Int("bustPlayer"),
    };
}
