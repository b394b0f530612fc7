using System.Text.Json;
using Quillfern.Game.Core.Player;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Core.Loading;

/// <summary>The large reply after the log-in. Whatever else is missing has its default, so that no gap stops the loading.</summary>
public sealed record GameData
{
    /// <summary>For features to take their part of it.</summary>
    public JsonElement All { get; init; }
    public required JsonElement User { get; init; }
    public required UserStatistics Statistics { get; init; }
    public IReadOnlyList<LevelData>? Levels { get; init; }
    public required IReadOnlyList<RunningTable> RunningTables { get; init; }

    /// <summary>
    /// Without the player the reply is none: he would stand in the lobby without a chip. Nor is a garbled list of running tables an empty one:
    /// he would stand there while he sits at a table.
    /// </summary>
    public static GameData Read(JsonElement from)
    {
        var (user, tables) = (from.Member("user"), from.Array("userMultiPlayerRoomInfo"));
        var areTablesClear = !from.Has("userMultiPlayerRoomInfo") || from.Member("userMultiPlayerRoomInfo").ValueKind == JsonValueKind.Array;
        if (user.ValueKind != JsonValueKind.Object || !areTablesClear || tables.Any(static table => table.ValueKind != JsonValueKind.Object))
            throw new JsonException("The player or his running tables can't be read.");
        return new GameData
        {
            All = from,
            User = user,
            Statistics = UserStatistics.Read(from.Member("pokerStats")),
            Levels = from.Has("levelList") ? [.. from.Objects("levelList").Select(ReadLevel)] : null,
            RunningTables = [.. tables.Select(static table => new RunningTable(table.Long("game_id"), table.Text("location_uid")))],
        };
    }

    private static LevelData ReadLevel(JsonElement from) => new(
        from.Int("levelId"), from.Int("xpNeeded"),
        [.. from.Objects("rewardList").Select(reward => new RewardData(reward.Text("type"), reward.Long("value")))]);
}
