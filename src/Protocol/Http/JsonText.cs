using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Quillfern.Protocol.Http;

/// <summary>
/// JSON as both sides read and print it: members in order, whole numbers of 64 bits exact, at most 32 levels deep, no needless escapes.
/// The getters take what is missing, or of another type, for the value to fall back on.
/// </summary>
public static class JsonText
{
    public const int MOST_LEVELS = 32;

    private static readonly JsonDocumentOptions m_Reading = new() { MaxDepth = MOST_LEVELS, AllowDuplicateProperties = false };
    private static readonly JsonWriterOptions m_Writing = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>Throws <see cref="JsonException"/> for anything but one JSON object.</summary>
    public static JsonObject Parse(ReadOnlySpan<byte> text)
    {
        try
        {
            var found = JsonNode.Parse(text, null, m_Reading) as JsonObject ?? throw new JsonException("An object was expected.");
            Unescape(text);
            return found;
        }
        catch (InvalidOperationException fault)
        {
            throw new JsonException("An escape stands for half a character.", fault);
        }
    }

    /// <inheritdoc cref="Parse(ReadOnlySpan{byte})"/>
    public static JsonObject Parse(string text) => Parse(Encoding.UTF8.GetBytes(text));

    public static string Print(JsonNode node)
    {
        var buffer = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(buffer, m_Writing)) node.WriteTo(writer);
        return Encoding.UTF8.GetString(buffer.WrittenSpan);
    }

    public static string Text(this JsonObject from, string key, string otherwise = "") => Get(from, key, otherwise);
    public static bool Bool(this JsonObject from, string key, bool otherwise = false) => Get(from, key, otherwise);

    /// <summary>A number with a fraction is cut towards zero; one that doesn't fit counts as missing.</summary>
    public static long Long(this JsonObject from, string key, long otherwise = 0)
    {
        if (from[key] is not JsonValue value || value.GetValueKind() != JsonValueKind.Number) return otherwise;
        if (value.TryGetValue(out long whole)) return whole;
        if (value.TryGetValue(out int small)) return small;
        return value.TryGetValue(out double real) && Math.Abs(real) < long.MaxValue ? (long)real : otherwise;
    }

    public static int Int(this JsonObject from, string key, int otherwise = 0) =>
        Long(from, key, otherwise) is var value && value is >= int.MinValue and <= int.MaxValue ? (int)value : otherwise;

    public static double Double(this JsonObject from, string key, double otherwise = 0) =>
        from[key] is JsonValue value && value.GetValueKind() == JsonValueKind.Number ? value.GetValue<double>() : otherwise;

    public static JsonObject? Object(this JsonObject from, string key) => from[key] as JsonObject;

    /// <summary>The objects of an array; empty when there is none.</summary>
    public static IEnumerable<JsonObject> Objects(this JsonObject from, string key) =>
        from[key] is JsonArray array ? array.OfType<JsonObject>() : [];

    /// <summary>Every member as text, inner objects and arrays as their JSON.</summary>
    public static IEnumerable<KeyValuePair<string, string>> Flatten(this JsonObject from)
    {
        foreach (var (key, value) in from)
        {
            var text = value is JsonValue one && one.GetValueKind() == JsonValueKind.String ? one.GetValue<string>() : value?.ToJsonString();
            yield return new KeyValuePair<string, string>(key, text ?? "");
        }
    }

    private static T Get<T>(JsonObject from, string key, T otherwise) =>
        from[key] is JsonValue value && value.TryGetValue(out T? found) ? found : otherwise;

    /// <summary>Throws where an escape is wrong. Without this, it would only show itself when somebody looks at the text.</summary>
    private static void Unescape(ReadOnlySpan<byte> text)
    {
        var reader = new Utf8JsonReader(text);
        while (reader.Read())
            if (reader.ValueIsEscaped) reader.GetString();
    }
}
