using System.Text.Json;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Storage;

namespace Quillfern.GameBase.Core.Storage;

public sealed record GroupedValue<T>(string Key, T? Value);

/// <summary>
/// Stores short lists of values, called groups, in the preferences. A group contains its latest values, from the oldest to the newest. All
/// players of the device share the groups.
/// </summary>
public static class GroupedPlayerPrefs
{
    /// <summary>The number of values that a group can hold. If there are more, the oldest are deleted.</summary>
    public static int MaxSize => 10;

    private static StoredPreferences Store => SaveAndLoadProxy.Instance.Plain;

    /// <summary>Adds a value, even if the group already has one with the same key.</summary>
    public static void SaveData<T>(string group, string key, T value) => Write(group, [.. GetData<T>(group).TakeLast(MaxSize - 1), new(key, value)]);

    /// <summary>Returns the values of a group. Empty if the group isn't stored or can't be read.</summary>
    public static IReadOnlyList<GroupedValue<T>> GetData<T>(string group)
    {
        try
        {
            return Store.Get(group, "") is { Length: > 0 } text ? JsonSerializer.Deserialize<GroupedValue<T>[]>(text) ?? [] : [];
        }
        catch (JsonException fault)
        {
            Log.Warning($"The stored group {group} can't be read: {fault.Message}");
            return [];
        }
    }

    /// <summary>Returns the oldest value with the key. If there is none, returns 0, false, null or an empty text.</summary>
    public static T? GetValue<T>(string group, string key) =>
        GetData<T>(group).FirstOrDefault(value => value.Key == key) is { Value: { } found } ? found : typeof(T) == typeof(string) ? (T)(object)"" : default;

    public static bool ValueExists<T>(string group, string key) => GetData<T>(group).Any(value => value.Key == key);

    /// <summary>Removes all values with the key.</summary>
    public static void RemoveKey<T>(string group, string key)
    {
        if (Store.Has(group)) Write(group, GetData<T>(group).Where(value => value.Key != key));
    }

    public static void RemoveGroup(string group) => Store.Delete(group);

    private static void Write<T>(string group, IEnumerable<GroupedValue<T>> values) => Store.Set(group, JsonSerializer.Serialize(values));
}
