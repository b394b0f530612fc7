using System.Globalization;
using System.Text.Json;
using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Core.Configuration;

/// <summary>
/// Settings that the server has sent, such as switches and limits. Each setting is a text with a key. Reading never fails: if a key is
/// missing or its text can't be read, the caller gets a default value.
/// </summary>
public sealed class DataPairManager : Singleton<DataPairManager>
{
    private Dictionary<string, string>? m_DataPairs;

    public void Init(IEnumerable<KeyValuePair<string, string>> pairs) => m_DataPairs = new Dictionary<string, string>(pairs);

    public bool HasKey(string key) => m_DataPairs?.ContainsKey(key) == true;

    /// <summary>
    /// Returns a text, or an empty one if there is none. Servers may escape the quotes in texts that contain JSON, so read these texts with
    /// <paramref name="removeBackslash"/>.
    /// </summary>
    public string GetString(string key, bool removeBackslash = false)
    {
        var value = m_DataPairs?.GetValueOrDefault(key) ?? "";
        return removeBackslash ? value.Replace("\\", "") : value;
    }

    public bool GetBool(string key) => bool.TryParse(GetString(key), out var value) && value;

    public int GetInt(string key, int defaultValue) =>
        int.TryParse(GetString(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : defaultValue;

    public float GetFloat(string key, float defaultValue) =>
        float.TryParse(GetString(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : defaultValue;

    /// <summary>
    /// Returns a value that is written as JSON. If the value is missing or can't be read, returns <paramref name="otherwise"/>. If that is
    /// null, returns a new record.
    /// </summary>
    public T GetRecord<T>(string key, T? otherwise = null) where T : HttpRecord, new() =>
        Read(key, GetString(key, removeBackslash: true), JsonValueKind.Object, HttpRecord.Read<T>) ?? otherwise ?? new();

    /// <summary>Returns the records of a JSON array. Empty if the array is missing or can't be read.</summary>
    public IReadOnlyList<T> GetRecords<T>(string key) where T : HttpRecord, new() => ReadRecords<T>(key, GetString(key, removeBackslash: true));

    /// <summary>Reads records from a text that is stored on the device.</summary>
    public static IReadOnlyList<T> ReadRecords<T>(string key, string text) where T : HttpRecord, new() =>
        Read(key, text, JsonValueKind.Array, static json => json.EnumerateArray().Select(HttpRecord.Read<T>).ToArray()) ?? [];

    private static T? Read<T>(string key, string text, JsonValueKind kind, Func<JsonElement, T> read) where T : class
    {
        if (text.Length == 0) return null;
        try
        {
            var json = JsonElement.Parse(text);
            return json.ValueKind == kind ? read(json) : null;
        }
        catch (JsonException fault)
        {
            Log.Warning($"The value of {key} can't be read: {fault.Message}");
            return null;
        }
    }
}
