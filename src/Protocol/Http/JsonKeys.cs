using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Quillfern.Protocol.Http;

/// <summary>
/// Reads or writes the members of a record. The same line does both: <c>Amount = keys.Int("amount", Amount)</c>. When reading, a method
/// returns the member's value, or the given value if the member is missing or has another type. Only a list is empty if its member has
/// another type. When writing, a method stores the given value, but leaves the member out if the value equals "unless".
/// </summary>
public sealed class JsonKeys
{
    private readonly JsonElement m_From;
    private readonly JsonObject? m_To;

    private JsonKeys(JsonElement from, JsonObject? to) => (m_From, m_To) = (from, to);

    public static JsonKeys Reading(JsonElement from) => new(from, null);
    public static JsonKeys Writing(JsonObject to) => new(default, to);

    /// <summary>The whole object that is being read, for features that need more of it than the record has.</summary>
    public JsonElement All => m_From;

    public bool Bool(string key, bool value, bool? unless = null) => m_To is null ? m_From.Bool(key, value) : Put(key, value, value, value == unless);
    public int Int(string key, int value, int? unless = null) => m_To is null ? m_From.Int(key, value) : Put(key, value, value, value == unless);
    public long Long(string key, long value, long? unless = null) => m_To is null ? m_From.Long(key, value) : Put(key, value, value, value == unless);

    public double Double(string key, double value, double? unless = null) =>
        m_To is null ? m_From.Double(key, value) : Put(key, value, value, value.Equals(unless));

    public string Text(string key, string value, string? unless = null) =>
        m_To is null ? m_From.Text(key, value) : Put(key, value, value, value == unless);

    /// <summary>Reads or writes a whole number that is sent as a text. Some servers send it as a number, so both are read.</summary>
    public long TextOfNumber(string key, long value) => m_To is not null ? Put(key, value.ToString(CultureInfo.InvariantCulture), value)
        : long.TryParse(m_From.Text(key), CultureInfo.InvariantCulture, out var number) ? number : m_From.Long(key, value);

    /// <summary>Reads or writes whether a request has succeeded. Some servers call this "success", others "result", so both names are read.</summary>
    /// <param name="key">The name that is written.</param>
    public bool Success(string key, bool value) => m_To is null ? m_From.Bool("success") || m_From.Bool("result") : Put(key, value, value);

    /// <summary>Reads or writes a name, such as a player's. When reading, letters that the sender has escaped are decoded.</summary>
    public string Name(string key, string value, string? unless = null) => Named(key, value, unless, EscapedNames.ReformatName);

    /// <summary>Reads or writes the name of a club. When reading, all escapes are decoded.</summary>
    public string ClubName(string key, string value, string? unless = null) =>
        Named(key, value, unless, EscapedNames.DecodeEncodedNonAsciiCharacters);

    /// <summary>
    /// Reads or writes an array of any elements. If the array is missing, the given value is returned; an empty array replaces it.
    /// </summary>
    public IReadOnlyList<T> List<T>(string key, IReadOnlyList<T> value, Func<JsonElement, T> read, Func<T, JsonNode?> write)
    {
        if (m_To is not null) return Put(key, new JsonArray([.. value.Select(write)]), value);
        return m_From.Has(key) ? [.. m_From.Array(key).Select(read)] : value;
    }

    /// <summary>
    /// Reads or writes an array of records. Elements that aren't objects are skipped. If the value is null, the member is left out.
    /// </summary>
    [return: NotNullIfNotNull(nameof(value))]
    public IReadOnlyList<T>? List<T>(string key, IReadOnlyList<T>? value) where T : HttpRecord, new()
    {
        if (m_To is not null) return Put(key, value is null ? null : new JsonArray([.. value.Select(static record => record.ToJson())]), value, value is null);
        return m_From.Has(key) ? [.. m_From.Objects(key).Select(HttpRecord.Read<T>)] : value;
    }

    /// <summary>
    /// Reads or writes an array of numbers. Elements that aren't numbers count as 0, so that all others keep their index.
    /// </summary>
    public IReadOnlyList<int> Ints(string key, IReadOnlyList<int> value) => List(key, value, static one => one.ToInt(), static one => one);

    /// <inheritdoc cref="Ints"/>
    public IReadOnlyList<long> Longs(string key, IReadOnlyList<long> value) => List(key, value, static one => one.ToLong(), static one => one);

    public IReadOnlyList<string> Texts(string key, IReadOnlyList<string> value) => List(key, value, static one => $"{one}", static one => one);

    /// <summary>Reads or writes an object whose members are texts with any names. If the value is null, the member is left out.</summary>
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

    /// <summary>Reads or writes a record as an object of its own. If the value is null, the member is left out.</summary>
    public T? Record<T>(string key, T? value) where T : HttpRecord, new()
    {
        if (m_To is not null) return Put(key, value?.ToJson(), value, value is null);
        return m_From.Member(key).ValueKind == JsonValueKind.Object ? HttpRecord.Read<T>(m_From.Member(key)) : value;
    }

    /// <summary>Reads or writes a record whose members belong directly to this object, and not to an inner one.</summary>
    public T Among<T>(T value) where T : HttpRecord, new()
    {
        if (m_To is null) return HttpRecord.Read<T>(m_From);
        value.AddTo(m_To);
        return value;
    }

    /// <summary>
    /// Reads or writes a record whose members belong directly to this object. When reading, the record exists only if the object has the
    /// member <paramref name="telling"/>.
    /// </summary>
    public T? Among<T>(string telling, T? value) where T : HttpRecord, new()
    {
        if (m_To is null) return m_From.Has(telling) ? HttpRecord.Read<T>(m_From) : value;
        value?.AddTo(m_To);
        return value;
    }

    /// <summary>
    /// Reads or writes members of an inner object that isn't a record. When writing, members that others have written there stay.
    /// </summary>
    /// <returns>False if there is no such object to read.</returns>
    public bool Inside(string key, Action<JsonKeys> fields)
    {
        if (m_To is null)
        {
            var from = m_From.Member(key);
            fields(Reading(from));
            return from.ValueKind == JsonValueKind.Object;
        }
        if (m_To[key] is not JsonObject inner) m_To[key] = inner = [];
        fields(Writing(inner));
        return true;
    }

    private string Named(string key, string value, string? unless, Func<string, string> decode) =>
        m_To is null ? decode(Text(key, value)) : Text(key, value, unless);

    private T Put<T>(string key, JsonNode? sent, T value, bool isLeftOut = false)
    {
        if (!isLeftOut) m_To![key] = sent;
        return value;
    }
}
