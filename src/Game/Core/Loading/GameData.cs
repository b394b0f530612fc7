using System.Text.Json.Nodes;
using Quillfern.Game.Core.Player;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Core.Loading;

/// <summary>The large reply after the log-in. Whatever is missing has its default, so that no gap stops the loading.</summary>
public sealed record GameData
{
    public required JsonObject User { get; init; }
    public required JsonObject GameStatistics { get; init; }
    public required UserStatistics Statistics { get; init; }
    public IReadOnlyList<LevelData>? Levels { get; init; }
    public IReadOnlyList<RunningTable>? RunningTables { get; init; }

    /// <summary>The whole reply, for the managers of features.</summary>
    public required JsonObject All { get; init; }

    public static GameData Read(JsonObject from)
    {
        var statistics = from.Object("gameStats") ?? [];
        return new GameData
        {
            All = from,
            User = from.Object("user") ?? [],
            GameStatistics = statistics,
            Statistics = ReadStatistics(from.Object("pokerStats") ?? [], statistics),
            Levels = from["levelList"] is null ? null : [.. from.Objects("levelList").Select(ReadLevel)],
            RunningTables = from["userMultiPlayerRoomInfo"] is null
                ? null
                : [.. from.Objects("userMultiPlayerRoomInfo").Select(table => new RunningTable(table.Long("game_id"), table.Text("location_uid")))],
        };
    }

    private static LevelData ReadLevel(JsonObject from) => new(
        from.Int("levelId"), from.Int("xpNeeded"),
        [.. from.Objects("rewardList").Select(reward => new RewardData(reward.Text("type"), reward.Long("value")))]);

    private static UserStatistics ReadStatistics(JsonObject poker, JsonObject game) => new()
    {
        TotalChipsWon = poker.Long("winChips"),
        BiggestPotWon = poker.Long("biggestHandWon"),
        TotalHandsWon = poker.Int("winHand"),
        TotalHandsPlayed = poker.Int("totalHandsPlayed"),
        BestHand = poker.Text("bestHand"),
        TotalHandsWonWithFullHouse = poker.Int("winWithFullhouse"),
        TotalHandsWonWithFlush = poker.Int("winWithFlush"),
        TotalHandsWonWithStraight = poker.Int("winWithStraight"),
        TotalHandsWonWithTwoPairs = poker.Int("winWithTwopairs"),
        TotalHandWonWith72 = poker.Int("winWith72"),
        TotalTimesOnFire = poker.Int("onFire"),
        TotalSitNGoWon = poker.Int("sitngowon"),
        TotalSpinAndPlayWon = poker.Int("spinandplaywon"),
        TotalPlayersBusted = poker.Int("bustPlayer"),
        TotalTimesRebought = poker.Int("rebuy"),
        TotalTimesGottenRoyalFlush = poker.Int("getRoyalFlush"),
        TotalTimesFoldedWithAA = poker.Int("foldwithaa"),
        AchievementsCompleted = game.Int("achievementsCompleted"),
    };
}
