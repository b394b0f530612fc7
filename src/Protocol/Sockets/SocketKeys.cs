using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Sockets;

/// <summary>
/// Reads or writes the fields of a record. The same line does both: <c>index = keys.Int("index", index)</c>. When reading, a method returns
/// the value in the payload, or the given value if the key is missing. When writing, it stores the given value, but leaves the key out if
/// the value equals "unless".
/// </summary>
public sealed class SocketKeys
{
    private readonly SocketObject m_Payload;
    private readonly Action<string>? m_OnMissing;

    private SocketKeys(SocketObject payload, Action<string>? onMissing) => (m_Payload, m_OnMissing) = (payload, onMissing);

    private bool IsWriting => m_OnMissing is null;

    public static SocketKeys Reading(SocketObject payload, Action<string> onMissing) => new(payload, onMissing);
    public static SocketKeys Writing(SocketObject payload) => new(payload, null);

    public bool Bool(string key, bool value, bool? unless = null) => Value(key, value, unless, static sent => sent);
    public short Short(string key, short value, short? unless = null) => Value(key, value, unless, static sent => sent);
    public int Int(string key, int value, int? unless = null) => Value(key, value, unless, static sent => sent);
    public long Long(string key, long value, long? unless = null) => Value(key, value, unless, static sent => sent);
    public double Double(string key, double value, double? unless = null) => Value(key, value, unless, static sent => sent);

    public string Text(string key, string value, string? unless = null) =>
        IsWriting ? Put(key, value, value, value == unless) : Holds(key, unless is not null) ? m_Payload.Text(key, value) : value;

    /// <inheritdoc cref="Http.JsonKeys.Success"/>
    public bool Success(string key, bool value) => IsWriting ? Put(key, value, value) : m_Payload.Bool("success") || m_Payload.Bool("result");

    /// <summary>Reads or writes the name of a player. When reading, letters that the sender has escaped are decoded.</summary>
    public string Name(string key, string value, string? unless = null) =>
        IsWriting ? Text(key, value, unless) : EscapedNames.ReformatName(Text(key, value, unless));

    /// <summary>Whether an object can be read from this key. True when writing.</summary>
    public bool HoldsObject(string key) => IsWriting || m_Payload.TypeOf(key) == WireType.Object;

    public SocketObject Object(string key, SocketObject value) =>
        IsWriting ? Put(key, value, value) : Holds(key) ? m_Payload.Object(key) ?? value : value;

    /// <summary>Reads or writes an array of any elements.</summary>
    public List<T> List<T>(string key, List<T> value, Func<SocketValue, T> read, Func<T, SocketValue> write)
    {
        if (IsWriting) return Put(key, SocketArray.Of(value, write), value);
        if (!Holds(key)) return value;
        // No LINQ here: it would be compiled for each new T while the first hand is played.
        var all = new List<T>();
        foreach (var element in m_Payload.Array(key) ?? []) all.Add(read(element));
        return all;
    }

    /// <summary>Reads or writes an array of numbers.</summary>
    /// <param name="isTyped">Whether the array is sent with one type for all numbers, and not with a type for each.</param>
    public List<int> Ints(string key, List<int> value, bool isTyped = false)
    {
        if (IsWriting && isTyped) return Put(key, value.ToArray(), value);
        return !IsWriting && m_Payload.TypeOf(key) == WireType.Ints
            ? [.. m_Payload[key].Get<int[]>()]
            : List(key, value, static element => element.Get<int>(), static number => number);
    }

    /// <summary>Reads or writes an array of records.</summary>
    public List<T> List<T>(string key, List<T> value) where T : SocketRecord, new() =>
        List(key, value, static element => SocketRecord.Read<T>(element.Get<SocketObject>()), static record => record.ToSocketObject());

    /// <inheritdoc cref="List{T}(string, List{T})"/>
    /// <param name="also">Another spelling of the key, which some servers use.</param>
    public List<T> List<T>(string key, List<T> value, string also) where T : SocketRecord, new() =>
        List(!IsWriting && !m_Payload.Contains(key) && m_Payload.Contains(also) ? also : key, value);

    /// <summary>Reads or writes a record as an object of its own. If the value is null, the key is left out.</summary>
    public T? Record<T>(string key, T? value) where T : SocketRecord, new()
    {
        if (IsWriting) return Put(key, value?.ToSocketObject(), value, value is null);
        return Holds(key) && m_Payload.Object(key) is { } found ? SocketRecord.Read<T>(found) : value;
    }

    /// <summary>
    /// Reads or writes a record that is also used over HTTP, as an object of its own. If the value is null, the key is left out.
    /// </summary>
    public T? Json<T>(string key, T? value) where T : HttpRecord, new()
    {
        if (IsWriting) return Put(key, value is null ? default : SocketObject.FromJson(JsonText.Print(value.ToJson())), value, value is null);
        return m_Payload.Object(key) is { } found ? Read<T>(found) : value;
    }

    /// <summary>Reads or writes a record whose keys belong directly to this object, and not to an inner one.</summary>
    public T Among<T>(T value) where T : SocketRecord, new()
    {
        if (!IsWriting) return SocketRecord.Read<T>(m_Payload);
        foreach (var (key, sent) in value.ToSocketObject()) m_Payload[key] = sent;
        return value;
    }

    /// <summary>Reads or writes the keys of an inner object. Throws if the object is missing.</summary>
    public void Inside(string key, Action<SocketKeys> fields)
    {
        var inner = IsWriting ? [] : m_Payload.Object(key) ?? throw new SocketDataException($"\"{key}\" is missing.");
        fields(new SocketKeys(inner, m_OnMissing));
        if (IsWriting) m_Payload[key] = inner;
    }

    private static T Read<T>(SocketObject payload) where T : HttpRecord, new()
    {
        try
        {
            return HttpRecord.Read<T>(JsonText.Parse(payload.ToJson()));
        }
        catch (JsonException fault)
        {
            throw new SocketDataException("The record is unusable.", fault);
        }
    }

    private T Value<T>(string key, T value, T? unless, Func<T, SocketValue> write) where T : struct
    {
        if (IsWriting) return Put(key, write(value), value, Nullable.Equals(value, unless));
        return Holds(key, unless is not null) ? m_Payload.Get(key, value) : value;
    }

    /// <summary>Whether the payload has the key. A missing key is reported, unless it is optional.</summary>
    private bool Holds(string key, bool isOptional = false)
    {
        if (m_Payload.Contains(key)) return true;
        if (!isOptional) m_OnMissing?.Invoke(key);
        return false;
    }

    private T Put<T>(string key, SocketValue sent, T value, bool isLeftOut = false)
    {
        if (!isLeftOut) m_Payload[key] = sent;
        return value;
    }
}
