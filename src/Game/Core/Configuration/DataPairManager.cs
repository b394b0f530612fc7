using System.Globalization;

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
}
