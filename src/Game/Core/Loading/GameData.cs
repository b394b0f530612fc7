using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Game.Core.Player;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Core.Loading;

/// <summary>The large reply after the log-in. Whatever is missing has its default, so that no gap stops the loading.</summary>
public sealed record GameData
{
    public required JsonObject User { get; init; }
    public required UserStatistics Statistics { get; init; }
    public IReadOnlyList<LevelData>? Levels { get; init; }
    public required IReadOnlyList<RunningTable> RunningTables { get; init; }

    /// <summary>The whole reply, for the managers of features.</summary>
    public required JsonObject All { get; init; }

    /// <summary>A garbled list of running tables is no empty one: it would leave the player in the lobby while he sits at a table.</summary>
    public static GameData Read(JsonObject from)
    {
        var areTablesClear = from["userMultiPlayerRoomInfo"] is not { } tables || tables is JsonArray list && list.All(static table => table is JsonObject);
        if (from["user"] is not (null or JsonObject) || !areTablesClear)
            throw new JsonException("The player or his running tables can't be read.");
        return new GameData
        {
            All = from,
            User = from.Object("user") ?? [],
            Statistics = UserStatistics.Read(from.Object("pokerStats") ?? []),
            Levels = from["levelList"] is null ? null : [.. from.Objects("levelList").Select(ReadLevel)],
            RunningTables = [.. from.Objects("userMultiPlayerRoomInfo").Select(table => new RunningTable(table.Long("game_id"), table.Text("location_uid")))],
        };
    }

    private static LevelData ReadLevel(JsonObject from) => new(
        from.Int("levelId"), from.Int("xpNeeded"),
        [.. from.Objects("rewardList").Select(reward => new RewardData(reward.Text("type"), reward.Long("value")))]);
}
