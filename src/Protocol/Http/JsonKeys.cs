using System.Diagnostics.CodeAnalysis;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Quillfern.Protocol.Http;

/// <summary>
/// Goes through the members of a record, one line for both ways: <c>Amount = keys.Int("amount", Amount)</c>. While reading, a call gives
/// what the object holds, or the value handed in when the member is missing or of another type. While writing, it puts that value, save
/// when it equals "unless".
/// </summary>
public sealed class JsonKeys
{
    private readonly JsonElement m_From;
    private readonly JsonObject? m_To;

    private JsonKeys(JsonElement from, JsonObject? to) => (m_From, m_To) = (from, to);

    public static JsonKeys Reading(JsonElement from) => new(from, null);
    public static JsonKeys Writing(JsonObject to) => new(default, to);

    /// <summary>While reading, the whole object, for those who know more of it than its record.</summary>
    public JsonElement All => m_From;

    public bool Bool(string key, bool value, bool? unless = null) => m_To is null ? m_From.Bool(key, value) : Put(key, value, value, value == unless);
    public int Int(string key, int value, int? unless = null) => m_To is null ? m_From.Int(key, value) : Put(key, value, value, value == unless);
    public long Long(string key, long value, long? unless = null) => m_To is null ? m_From.Long(key, value) : Put(key, value, value, value == unless);

    public double Double(string key, double value, double? unless = null) =>
        m_To is null ? m_From.Double(key, value) : Put(key, value, value, value.Equals(unless));

    public string Text(string key, string value, string? unless = null) =>
        m_To is null ? m_From.Text(key, value) : Put(key, value, value, value == unless);

    /// <summary>An array, element by element. A missing array keeps the value, an empty one doesn't.</summary>
    public IReadOnlyList<T> List<T>(string key, IReadOnlyList<T> value, Func<JsonElement, T> read, Func<T, JsonNode?> write)
    {
        if (m_To is not null) return Put(key, new JsonArray([.. value.Select(write)]), value);
        return m_From.Has(key) ? [.. m_From.Array(key).Select(read)] : value;
    }

    /// <summary>An array of records. What is no object is passed over. Null is left out, for lists that keep when they are missing.</summary>
    [return: NotNullIfNotNull(nameof(value))]
    public IReadOnlyList<T>? List<T>(string key, IReadOnlyList<T>? value) where T : HttpRecord, new()
    {
        if (m_To is not null) return Put(key, value is null ? null : new JsonArray([.. value.Select(static record => record.ToJson())]), value, value is null);
        return m_From.Has(key) ? [.. m_From.Objects(key).Select(HttpRecord.Read<T>)] : value;
    }

    /// <summary>What is no number counts as 0, so that all others keep their places.</summary>
    public IReadOnlyList<int> Ints(string key, IReadOnlyList<int> value) => List(key, value, static one => one.ToInt(), static one => one);

    /// <inheritdoc cref="Ints"/>
    public IReadOnlyList<long> Longs(string key, IReadOnlyList<long> value) => List(key, value, static one => one.ToLong(), static one => one);

    public IReadOnlyList<string> Texts(string key, IReadOnlyList<string> value) => List(key, value, static one => $"{one}", static one => one);

    /// <summary>An object of texts whose names are no part of the record. Null is left out.</summary>
    public IReadOnlyList<KeyValuePair<string, string>>? Pairs(string key, IReadOnlyList<KeyValuePair<string, string>>? value)
    {
        if (m_To is not null)
            return Put(
                key,
                value is null ? null : new JsonObject(value.Select(static pair => KeyValuePair.Create(pair.Key, (JsonNode?)pair.Value))),
                value,
                value is null);
        return m_From.Has(key) ? [.. m_From.Member(key).Flatten()] : value;
    }

    /// <summary>A record of its own under one key, if there is one.</summary>
    public T? Record<T>(string key, T? value) where T : HttpRecord, new()
    {
        if (m_To is not null) return Put(key, value?.ToJson(), value, value is null);
        return m_From.Member(key).ValueKind == JsonValueKind.Object ? HttpRecord.Read<T>(m_From.Member(key)) : value;
    }

    /// <summary>A record whose members stand among the others of this object.</summary>
    public T Among<T>(T value) where T : HttpRecord, new()
    {
        if (m_To is null) return HttpRecord.Read<T>(m_From);
        value.AddTo(m_To);
        return value;
    }

    /// <summary>A record whose members stand among the others, if the member that tells of it is there.</summary>
    public T? Among<T>(string telling, T? value) where T : HttpRecord, new()
    {
        if (m_To is null) return m_From.Has(telling) ? HttpRecord.Read<T>(m_From) : value;
        value?.AddTo(m_To);
        return value;
    }

    /// <summary>Members that stand in an inner object.</summary>
    public void Inside(string key, Action<JsonKeys> fields)
    {
        if (m_To is null)
        {
            fields(Reading(m_From.Member(key)));
            return;
        }
        var inner = new JsonObject();
        fields(Writing(inner));
        m_To[key] = inner;
    }

    private T Put<T>(string key, JsonNode? sent, T value, bool isLeftOut = false)
    {
        if (!isLeftOut) m_To![key] = sent;
        return value;
    }
}
