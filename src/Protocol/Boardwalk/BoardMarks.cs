using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>A reward for the player when the streets of a board have been upgraded this many times in total.</summary>
public sealed record BoardMark(int Upgrades, Prize Prize);

/// <summary>The rewards of one board.</summary>
/// <param name="Board">The number of the board, from 1 on.</param>
/// <param name="All">The rewards, sorted by the upgrades that they need. The last one is for finishing the board.</param>
public sealed record BoardMarks(int Board, IReadOnlyList<BoardMark> All)
{
    /// <summary>Reads the rewards of a board. Entries without a prize are skipped.</summary>
    internal static BoardMarks Read(JsonElement board) => new(board.Int("boardwalkId"),
    [
        .. MembersOf(board.Member("levels"))
            .Select(static mark => (
                Upgrades: int.TryParse(mark.Name, NumberStyles.None, CultureInfo.InvariantCulture, out var upgrades) ? upgrades : 0,
                Prizes: mark.Value.Objects("rewards").ToArray()))
            .Where(static mark => mark is { Upgrades: > 0, Prizes.Length: > 0 })
            .Select(static mark => new BoardMark(mark.Upgrades, HttpRecord.Read<Prize>(mark.Prizes[0])))
            .OrderBy(static mark => mark.Upgrades),
    ]);

    internal JsonObject ToJson() => new()
    {
        ["boardwalkId"] = Board,
        ["levels"] = new JsonObject(All.Select(mark => KeyValuePair.Create($"{mark.Upgrades}", (JsonNode?)new JsonObject
        {
            ["boardwalkPrestigeConfigId"] = 100 * Board + mark.Upgrades,
            ["rewards"] = new JsonArray(mark.Prize.ToJson()),
        }))),
    };

    private static IEnumerable<JsonProperty> MembersOf(JsonElement levels) => levels.ValueKind == JsonValueKind.Object ? levels.EnumerateObject() : [];
}
