using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Purse;

/// <summary>
/// What a player owns outside the tables. Each change raises the number, so of two balances, the one with the higher number is newer.
/// </summary>
/// <param name="Level">The player's level; 0 if the message doesn't contain it.</param>
/// <param name="Experience">The experience that the player has gained since they reached their level.</param>
public readonly record struct Balance(long Chips, long BoardMoney, long Number, int Level = 0, long Experience = 0)
{
    /// <summary>
    /// The name of the member for the receiver's balance. Answers and messages that report a new balance have this member.
    /// </summary>
    public const string KEY = "bank";

    private const string CHIPS = "chips";
    private const string BOARD_MONEY = "gold";
    private const string NUMBER = "number";
    private const string LEVEL = "level";
    private const string EXPERIENCE = "xp";

    /// <summary>
    /// Reads the balance in an answer or a message. Null if there is none. One without a number counts as none: it may be older than the last
    /// one, and the game asks such a server for the balance anyway, after it has begun to show what the player has won.
    /// </summary>
    public static Balance? In(JsonElement result) => result.Member(KEY) is var bank && bank.Has(NUMBER)
        ? new(bank.Long(CHIPS), bank.Long(BOARD_MONEY), bank.Long(NUMBER), bank.Int(LEVEL), bank.Long(EXPERIENCE))
        : null;

    /// <inheritdoc cref="In(JsonElement)"/>
    public static Balance? In(SocketObject payload) =>
        payload.TypeOf(KEY) == WireType.Object && payload.Object(KEY)!.Contains(NUMBER) ? SocketRecord.Read<Entry>(payload.Object(KEY)!).Value : null;

    public JsonObject ToJson() =>
        new() { [CHIPS] = Chips, [BOARD_MONEY] = BoardMoney, [NUMBER] = Number, [LEVEL] = Level, [EXPERIENCE] = Experience };

    /// <summary>
    /// Reads or writes the balance in a socket record. The member is left out if the value is null. Some servers send only the number of chips
    /// under its name, which is no balance.
    /// </summary>
    internal static Balance? Of(SocketKeys keys, Balance? value) =>
        keys.HoldsObject(KEY) ? keys.Record(KEY, value is { } own ? new Entry { Value = own } : null)?.Value : value;

    private sealed class Entry : SocketRecord
    {
        public Balance Value;

        protected override void Fields(SocketKeys keys) =>
            Value = new(keys.Long(CHIPS, Value.Chips), keys.Long(BOARD_MONEY, Value.BoardMoney), keys.Long(NUMBER, Value.Number),
                keys.Int(LEVEL, Value.Level), keys.Long(EXPERIENCE, Value.Experience));
    }
}
