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
        var kinds = new HashSet<string>();
        return new GameData
        {
            All = from,
            User = user,
            Statistics = UserStatistics.Read(from.Member("pokerStats")),
            Levels = from.Has("levelList") ? [.. from.Objects("levelList").Select(level => ReadLevel(level, kinds))] : null,
            RunningTables = [.. tables.Select(static table => new RunningTable(table.Long("game_id"), table.Text("location_uid")))],
        };
    }

    /// <summary>There may be thousands, read while the game moves: the fewer objects stay, the shorter the pauses for collecting memory.</summary>
    private static LevelData ReadLevel(JsonElement from, HashSet<string> kinds) => new(
        from.Int("levelId"), from.Int("xpNeeded"),
        from.Objects("rewardList").Select(reward => new RewardData(Known(reward.Text("type"), kinds), reward.Long("value"))).ToArray());

    private static string Known(string kind, HashSet<string> kinds)
    {
        if (kinds.TryGetValue(kind, out var known)) return known;
        kinds.Add(kind);
        return kind;
    }
}
