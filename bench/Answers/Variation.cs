using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Answers;

/// <summary>What a member has instead of its usual value.</summary>
internal enum Instead
{
    Missing,
    Null,
    Zero,
    MinusOne,
    Huge,
    UnknownWord,
    EmptyWord,
    EmptyList,
    Reversed,
    Twice,
}

/// <summary>
/// One unusual value of one member, in all elements of the lists on the way to it.
/// </summary>
/// <param name="Member">The result or command and the keys that lead to the member, such as <c>GetItems/items/*/name</c>.</param>
internal sealed record Variation(string Member, Instead Value)
{
    private const int HUGE = 2_000_000_000;

    /// <summary>How all words begin that no part of the game can know.</summary>
    public const string UNKNOWN = "xyzzy";

    /// <summary>The unknown word of this member. Wherever it can be read, the member is known.</summary>
    public string Word { get; } = UNKNOWN + string.Concat(Member.Aggregate(7u, static (sum, letter) => sum * 31 + letter).ToString("x8").Select(static digit => (char)(digit + (digit > '9' ? 10 : 'a' - '0'))));

    public static IEnumerable<Instead> Of(JsonValueKind kind) => kind switch
    {
        JsonValueKind.Number => [Instead.Missing, Instead.Zero, Instead.MinusOne, Instead.Huge],
        JsonValueKind.String => [Instead.Missing, Instead.UnknownWord, Instead.EmptyWord],
        JsonValueKind.Array => [Instead.Missing, Instead.EmptyList, Instead.Reversed, Instead.Twice],
        _ => [Instead.Missing],
    };

    public JsonNode? Apply(JsonNode? usual) => Value switch
    {
        Instead.Zero => 0,
        Instead.MinusOne => -1,
        Instead.Huge => HUGE,
        Instead.UnknownWord => Word,
        Instead.EmptyWord => "",
        Instead.EmptyList => new JsonArray(),
        Instead.Reversed => new JsonArray([.. usual!.AsArray().Reverse().Select(static one => one?.DeepClone())]),
        Instead.Twice => new JsonArray([.. usual!.AsArray().Take(1).Concat(usual.AsArray()).Select(static one => one?.DeepClone())]),
        _ => null,
    };

    public SocketValue Apply(SocketValue usual) => Value switch
    {
        Instead.Zero => Number(usual.Type, 0),
        Instead.MinusOne => Number(usual.Type, -1),
        Instead.Huge => Number(usual.Type, HUGE),
        Instead.UnknownWord => Word,
        Instead.EmptyWord => "",
        Instead.EmptyList => new SocketArray(),
        Instead.Reversed => SocketArray.Of(usual.Get<SocketArray>().Reverse(), static one => one),
        Instead.Twice => SocketArray.Of(usual.Get<SocketArray>().Take(1).Concat(usual.Get<SocketArray>()), static one => one),
        _ => default,
    };

    private static SocketValue Number(WireType type, int value) => type switch
    {
        WireType.Byte => (SocketValue)(sbyte)Math.Min(value, sbyte.MaxValue),
        WireType.Short => (SocketValue)(short)Math.Min(value, short.MaxValue),
        WireType.Long => (SocketValue)(long)value,
        WireType.Float => (SocketValue)(float)value,
        WireType.Double => (SocketValue)(double)value,
        _ => (SocketValue)value,
    };

    public override string ToString() => $"{Member} {Value}";
}
