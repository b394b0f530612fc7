using System.Globalization;
using System.Text.Json;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Boardwalk;

/// <summary>A reward that a board gives after this many upgrades of its streets.</summary>
public sealed record BoardMark(int Upgrades, Prize Prize)
{
    /// <summary>
    /// Reads the marks of each board, in order. The last one stands for the finished board. Marks without a reward are skipped.
    /// </summary>
    internal static IReadOnlyList<IReadOnlyList<BoardMark>> Read(JsonElement gameData) =>
    [
        .. gameData.Objects("boardwalkPrestigeRewardsConfig").Select(static board => (IReadOnlyList<BoardMark>)
        [
            .. MembersOf(board.Member("levels"))
                .Select(static mark => (
                    Upgrades: int.TryParse(mark.Name, NumberStyles.None, CultureInfo.InvariantCulture, out var upgrades) ? upgrades : 0,
                    Prizes: mark.Value.Objects("rewards").ToArray()))
                .Where(static mark => mark is { Upgrades: > 0, Prizes.Length: > 0 })
                .Select(static mark => new BoardMark(mark.Upgrades, HttpRecord.Read<Prize>(mark.Prizes[0])))
                .OrderBy(static mark => mark.Upgrades),
        ]),
    ];

    private static IEnumerable<JsonProperty> MembersOf(JsonElement levels) => levels.ValueKind == JsonValueKind.Object ? levels.EnumerateObject() : [];
}
