using System.Globalization;
using System.Text.Json;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Boardwalk;

/// <summary>A reward for the player when the streets of a board have been upgraded this many times in total.</summary>
public sealed record BoardMark(int Upgrades, Prize Prize)
{
    /// <summary>
    /// Reads the rewards of each board, sorted by the upgrades that they need. A board's last reward is for finishing the board. Entries
    /// without a prize are skipped.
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
