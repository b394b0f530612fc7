using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Purse;

/// <summary>What a player owns outside the tables. Of two balances the one with the higher number is the newer, whichever way it came.</summary>
/// <param name="Level">0 where nothing is told of it.</param>
/// <param name="Experience">Counts inside the level.</param>
public readonly record struct Balance(long Chips, long BoardMoney, long Number, int Level = 0, long Experience = 0)
{
    /// <summary>Stands in whatever moves the receiver's balance, over HTTP and sockets alike.</summary>
    public const string KEY = "bank";

    private const string CHIPS = "chips";
    private const string BOARD_MONEY = "gold";
    private const string NUMBER = "number";
    private const string LEVEL = "level";
    private const string EXPERIENCE = "xp";

    /// <summary>Null for a message that tells of none.</summary>
    public static Balance? In(JsonElement result) => result.Member(KEY) is { ValueKind: JsonValueKind.Object } bank
        ? new(bank.Long(CHIPS), bank.Long(BOARD_MONEY), bank.Long(NUMBER), bank.Int(LEVEL), bank.Long(EXPERIENCE))
        : null;

    /// <inheritdoc cref="In(JsonElement)"/>
    public static Balance? In(SocketObject payload) =>
        payload.TypeOf(KEY) == WireType.Object ? SocketRecord.Read<Entry>(payload.Object(KEY)!).Value : null;

    public JsonObject ToJson() =>
        new() { [CHIPS] = Chips, [BOARD_MONEY] = BoardMoney, [NUMBER] = Number, [LEVEL] = Level, [EXPERIENCE] = Experience };

    /// <summary>The member of a socket record that tells the receiver's balance, and is left out for everybody else.</summary>
    internal static Balance? Of(SocketKeys keys, Balance? value) => keys.Record(KEY, value is { } own ? new Entry { Value = own } : null)?.Value;

    private sealed class Entry : SocketRecord
    {
        public Balance Value;

        protected override void Fields(SocketKeys keys) =>
            Value = new(keys.Long(CHIPS, Value.Chips), keys.Long(BOARD_MONEY, Value.BoardMoney), keys.Long(NUMBER, Value.Number),
                keys.Int(LEVEL, Value.Level), keys.Long(EXPERIENCE, Value.Experience));
    }
}
