using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Quillfern.Protocol.Http;

/// <summary>
/// Reads and writes JSON in the same way on both sides: members in order, whole numbers of 64 bits without loss, at most 32 levels deep, no
/// needless escapes. JSON that was read stays a single piece of text. Trees of nodes are used only for writing, since they take so much
/// memory that collecting a large one delays a frame. The getters return a default for members that are missing or have another type.
/// </summary>
public static class JsonText
{
    public const int MOST_LEVELS = 32;

    private static readonly JsonDocumentOptions m_Reading = new() { MaxDepth = MOST_LEVELS, AllowDuplicateProperties = false };
    private static readonly JsonWriterOptions m_Writing = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>Reads a JSON object. Throws a <see cref="JsonException"/> for anything else.</summary>
    public static JsonElement Parse(ReadOnlySpan<byte> text)
    {
        try
        {
            var found = JsonElement.Parse(text, m_Reading);
            if (found.ValueKind != JsonValueKind.Object) throw new JsonException("An object was expected.");
            Unescape(text);
            return found;
        }
        catch (InvalidOperationException fault)
        {
            throw new JsonException("An escape stands for half a character.", fault);
        }
    }

    /// <inheritdoc cref="Parse(ReadOnlySpan{byte})"/>
    public static JsonElement Parse(string text) => Parse(Encoding.UTF8.GetBytes(text));

    public static string Print(JsonNode node)
    {
        var buffer = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(buffer, m_Writing)) node.WriteTo(writer);
        return Encoding.UTF8.GetString(buffer.WrittenSpan);
    }

    public static bool Has(this JsonElement from, string key) => from.Member(key).ValueKind is not (JsonValueKind.Undefined or JsonValueKind.Null);

    public static string Text(this JsonElement from, string key, string otherwise = "") =>
        from.Member(key) is { ValueKind: JsonValueKind.String } text ? text.GetString()! : otherwise;

    public static bool Bool(this JsonElement from, string key, bool otherwise = false) =>
        from.Member(key) is { ValueKind: JsonValueKind.True or JsonValueKind.False } answer ? answer.GetBoolean() : otherwise;

    /// <summary>Returns a whole number. A fraction is cut off; a number that doesn't fit counts as missing.</summary>
    public static long Long(this JsonElement from, string key, long otherwise = 0) => from.Member(key).ToLong(otherwise);

    public static int Int(this JsonElement from, string key, int otherwise = 0) => from.Member(key).ToInt(otherwise);

    public static double Double(this JsonElement from, string key, double otherwise = 0) => from.Member(key).ToDouble(otherwise);

    /// <inheritdoc cref="Long"/>
    public static long ToLong(this JsonElement number, long otherwise = 0)
    {
        if (number.ValueKind != JsonValueKind.Number) return otherwise;
        if (number.TryGetInt64(out var whole)) return whole;
        return number.TryGetDouble(out var real) && Math.Abs(real) < long.MaxValue ? (long)real : otherwise;
    }

    public static int ToInt(this JsonElement number, int otherwise = 0) =>
        number.ToLong(otherwise) is var value && value is >= int.MinValue and <= int.MaxValue ? (int)value : otherwise;

    public static double ToDouble(this JsonElement number, double otherwise = 0) => number.ValueKind == JsonValueKind.Number ? number.GetDouble() : otherwise;

    /// <summary>Returns a member, or an undefined element if there is none. An undefined element has no members either.</summary>
    public static JsonElement Member(this JsonElement from, string key) =>
        from.ValueKind == JsonValueKind.Object && from.TryGetProperty(key, out var found) ? found : default;

    /// <summary>Returns the elements of an array; none if the array is missing.</summary>
    public static IEnumerable<JsonElement> Array(this JsonElement from, string key) =>
        from.Member(key) is { ValueKind: JsonValueKind.Array } array ? array.EnumerateArray() : [];

    /// <summary>Returns the elements of an array that are objects; none if the array is missing.</summary>
    public static IEnumerable<JsonElement> Objects(this JsonElement from, string key) => from.Member(key).Objects();

    /// <summary>Returns the elements of this array that are objects; none if it is no array.</summary>
    public static IEnumerable<JsonElement> Objects(this JsonElement array) =>
        array.ValueKind == JsonValueKind.Array ? array.EnumerateArray().Where(static element => element.ValueKind == JsonValueKind.Object) : [];

    /// <summary>Returns every member as text, with inner objects and arrays as JSON.</summary>
    public static IEnumerable<KeyValuePair<string, string>> Flatten(this JsonElement from) =>
        from.ValueKind == JsonValueKind.Object ? from.EnumerateObject().Select(static one => KeyValuePair.Create(one.Name, $"{one.Value}")) : [];

    /// <summary>
    /// Throws if the text contains a wrong escape. Without this check, the error would appear only later, when the value is used.
    /// </summary>
    private static void Unescape(ReadOnlySpan<byte> text)
    {
        var reader = new Utf8JsonReader(text);
        while (reader.Read())
            if (reader.ValueIsEscaped) reader.GetString();
    }
}
