using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Sockets;

/// <summary>
/// Named values in the order in which they were added. The getters return the given default if a key is missing or its value is null, and
/// throw if the value has another type.
/// </summary>
public sealed class SocketObject : IEnumerable<KeyValuePair<string, SocketValue>>
{
    private readonly OrderedDictionary<string, SocketValue> m_Members = [];

    public int Count => m_Members.Count;
    public IReadOnlyList<string> Keys => m_Members.Keys;

    public SocketValue this[string key]
    {
        get => m_Members.GetValueOrDefault(key);
        set => m_Members[key] = value;
    }

    public bool Contains(string key) => m_Members.ContainsKey(key);
    public WireType TypeOf(string key) => this[key].Type;

    public bool Bool(string key, bool otherwise = false) => Get(key, otherwise);
    public sbyte Byte(string key, sbyte otherwise = 0) => Get(key, otherwise);
    public short Short(string key, short otherwise = 0) => Get(key, otherwise);
    public int Int(string key, int otherwise = 0) => Get(key, otherwise);
    public long Long(string key, long otherwise = 0) => Get(key, otherwise);
    public float Float(string key, float otherwise = 0) => Get(key, otherwise);
    public double Double(string key, double otherwise = 0) => Get(key, otherwise);
    public string Text(string key, string otherwise = "") => Find<string>(key) ?? otherwise;

    /// <summary>Returns the name of a player. Letters that the sender has escaped are decoded.</summary>
    public string Name(string key) => EscapedNames.ReformatName(Text(key));

    public SocketArray? Array(string key) => Find<SocketArray>(key);
    public SocketObject? Object(string key) => Find<SocketObject>(key);

    public IEnumerator<KeyValuePair<string, SocketValue>> GetEnumerator() => m_Members.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public static SocketObject FromJson([StringSyntax(StringSyntaxAttribute.Json)] string text) => SocketJson.Read(text);
    public string ToJson() => SocketJson.Print(this);

    /// <summary>Returns a copy whose numbers can be read as any type of number, since other servers send some of them with other types.</summary>
    public SocketObject WithLooseNumbers() => FromJson(ToJson());

    public override string ToString() => ToJson();

    internal T Get<T>(string key, T otherwise) where T : struct
    {
        if (TypeOf(key) == WireType.Null) return otherwise;
        try
        {
            return this[key].Get<T>();
        }
        catch (SocketDataException fault)
        {
            throw new SocketDataException($"\"{key}\": {fault.Message}");
        }
    }

    private T? Find<T>(string key) where T : class => TypeOf(key) == WireType.Null ? null : this[key].Get<T>();
}
