/*
 * Translates between JSON text and the typed values of socket messages. Read parses the text, and
 * Value and Object call each other to build the nested values. Print goes the other way: Write
 * picks the JSON form by wire type, and Object and Many call it again for what they contain. JSON
 * has fewer types, so they can change on the way there and back: a short returns as an int, and a
 * typed array as a SocketArray.
 */
using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Sockets;

/// <summary>
/// Converts socket objects to JSON text and back. A whole number becomes an int if it fits, otherwise a long, so that it stays exact.
/// </summary>
internal static class SocketJson
{
    private static readonly JsonWriterOptions m_Writing = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static SocketObject Read(string text)
    {
        try
        {
            return Object(JsonText.Parse(text));
        }
        catch (JsonException fault)
        {
            // Callers can treat malformed text like any other unusable socket data; the parser's
            // exception stays inside.
            throw new SocketDataException("The text is no JSON object.", fault);
        }
    }

    public static string Print(SocketObject value)
    {
        var buffer = new ArrayBufferWriter<byte>();
        // The writer must be disposed before the buffer is read, since it holds back text until it
        // is flushed.
        using (var writer = new Utf8JsonWriter(buffer, m_Writing)) Write(writer, value);
        return Encoding.UTF8.GetString(buffer.WrittenSpan);
    }

    /// <summary>
    /// The order of the number cases matters: 5 fits an int, 3000000000 only a long, and 1.5 or a
    /// number beyond the range of long ends up as a double, which can lose digits. A JSON null
    /// becomes the default value.
    /// </summary>
    private static SocketValue Value(JsonElement element) => element.ValueKind switch
    {
        JsonValueKind.True or JsonValueKind.False => element.GetBoolean(),
        JsonValueKind.String => element.GetString(),
        JsonValueKind.Number when element.TryGetInt32(out var whole) => SocketValue.FromJson(whole),
        JsonValueKind.Number when element.TryGetInt64(out var whole) => SocketValue.FromJson(whole),
        JsonValueKind.Number => SocketValue.FromJson(element.GetDouble()),
        JsonValueKind.Array => SocketArray.Of(element.EnumerateArray(), Value),
        JsonValueKind.Object => Object(element),
        _ => default,
    };

    private static SocketObject Object(JsonElement element)
    {
        var found = new SocketObject();
        foreach (var member in element.EnumerateObject()) found[member.Name] = Value(member.Value);
        return found;
    }

    private static void Write(Utf8JsonWriter writer, SocketValue value)
    {
        switch (value.Type)
        {
            case WireType.Bool: writer.WriteBooleanValue(value.Get<bool>()); break;
            case WireType.Byte: writer.WriteNumberValue(value.Get<sbyte>()); break;
            case WireType.Short: writer.WriteNumberValue(value.Get<short>()); break;
            case WireType.Int: writer.WriteNumberValue(value.Get<int>()); break;
            case WireType.Long: writer.WriteNumberValue(value.Get<long>()); break;
            // The float is widened to a double, so 0.1 is printed as 0.10000000149011612.
            case WireType.Float: Real(writer, value.Get<float>()); break;
            case WireType.Double: Real(writer, value.Get<double>()); break;
            case WireType.Text: writer.WriteStringValue(value.Get<string>()); break;
            case WireType.Bools: Many(writer, value.Get<bool[]>(), v => v); break;
            // These elements are unsigned, unlike a single Byte: as a short, 200 stays 200, while
            // an sbyte would make it -56.
            case WireType.Bytes: Many(writer, value.Get<byte[]>(), v => (short)v); break;
            case WireType.Shorts: Many(writer, value.Get<short[]>(), v => v); break;
            case WireType.Ints: Many(writer, value.Get<int[]>(), v => v); break;
            case WireType.Longs: Many(writer, value.Get<long[]>(), v => v); break;
            case WireType.Floats: Many(writer, value.Get<float[]>(), v => v); break;
            case WireType.Doubles: Many(writer, value.Get<double[]>(), v => v); break;
            case WireType.Texts: Many(writer, value.Get<string[]>(), v => v); break;
            case WireType.Array: Many(writer, value.Get<SocketArray>(), v => v); break;
            case WireType.Object: Object(writer, value.Get<SocketObject>()); break;
            default: writer.WriteNullValue(); break;
        }
    }

    private static void Object(Utf8JsonWriter writer, SocketObject value)
    {
        writer.WriteStartObject();
        foreach (var (key, member) in value)
        {
            writer.WritePropertyName(key);
            Write(writer, member);
        }
        writer.WriteEndObject();
    }

    /// <summary>
    /// Each element goes back through Write as a value of its own, so nested arrays work, and reals
    /// get the same check as single ones.
    /// </summary>
    private static void Many<T>(Utf8JsonWriter writer, IEnumerable<T> items, Func<T, SocketValue> value)
    {
        writer.WriteStartArray();
        foreach (var item in items) Write(writer, value(item));
        writer.WriteEndArray();
    }

    // JSON has neither infinity nor NaN.
    private static void Real(Utf8JsonWriter writer, double value)
    {
        // WriteNumberValue throws for other numbers, which would lose the whole text. A null keeps
        // the member or the place in the array.
        if (double.IsFinite(value)) writer.WriteNumberValue(value);
        else writer.WriteNullValue();
    }
}
