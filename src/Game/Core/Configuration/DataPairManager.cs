using System.Globalization;
using System.Text.Json;
using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Core.Configuration;

/// <summary>The server's switches and limits, key to text. A reader names a value to fall back on and never fails.</summary>
public sealed class DataPairManager : Singleton<DataPairManager>
{
    private Dictionary<string, string>? m_DataPairs;

    public void Init(IEnumerable<KeyValuePair<string, string>> pairs) => m_DataPairs = new Dictionary<string, string>(pairs);

    public bool HasKey(string key) => m_DataPairs?.ContainsKey(key) == true;

    /// <summary>Texts that hold JSON arrive with their quotes escaped: ask for them without backslashes.</summary>
    public string GetString(string key, bool removeBackslash = false)
    {
        var value = m_DataPairs?.GetValueOrDefault(key) ?? "";
        return removeBackslash ? value.Replace("\\", "") : value;
    }

    public bool GetBool(string key) => bool.TryParse(GetString(key), out var value) && value;

    public int GetInt(string key, int defaultValue) =>
        int.TryParse(GetString(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : defaultValue;

    /// <summary>A value that is written as JSON; as new when there is none that can be read.</summary>
    public T GetRecord<T>(string key) where T : HttpRecord, new() => Parse(key) is { ValueKind: JsonValueKind.Object } told ? HttpRecord.Read<T>(told) : new();

    /// <inheritdoc cref="GetRecord"/>
    public IReadOnlyList<T> GetRecords<T>(string key) where T : HttpRecord, new() =>
        Parse(key) is { ValueKind: JsonValueKind.Array } told ? [.. told.EnumerateArray().Select(HttpRecord.Read<T>)] : [];

    private JsonElement Parse(string key)
    {
        var text = GetString(key, removeBackslash: true);
        try
        {
            return text.Length == 0 ? default : JsonElement.Parse(text);
        }
        catch (JsonException fault)
        {
            Log.Warning($"The value of {key} can't be read: {fault.Message}");
            return default;
        }
    }
}
