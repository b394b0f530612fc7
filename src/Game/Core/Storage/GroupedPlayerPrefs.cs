using System.Text.Json;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Storage;

namespace Quillfern.Game.Core.Storage;

public sealed record GroupedValue<T>(string Key, T? Value);

/// <summary>The latest values of a kind, whoever plays, in the order in which they came. Each group is one text of the device's store.</summary>
public static class GroupedPlayerPrefs
{
    /// <summary>So many a group keeps.</summary>
    public static int MaxSize => 10;

    private static StoredPreferences Store => SaveAndLoadProxy.Instance.Plain;

    /// <summary>Adds a value, also where the group has one of that key already.</summary>
    public static void SaveData<T>(string group, string key, T value) => Write(group, [.. GetData<T>(group).TakeLast(MaxSize - 1), new(key, value)]);

    /// <summary>Empty where nothing is kept, or nothing that can be read.</summary>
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

    /// <summary>The oldest value of that key. Without one 0, false, null or an empty text.</summary>
    public static T? GetValue<T>(string group, string key) =>
        GetData<T>(group).FirstOrDefault(value => value.Key == key) is { Value: { } found } ? found : typeof(T) == typeof(string) ? (T)(object)"" : default;

    public static bool ValueExists<T>(string group, string key) => GetData<T>(group).Any(value => value.Key == key);

    /// <summary>Takes out every value of that key.</summary>
    public static void RemoveKey<T>(string group, string key)
    {
        if (Store.Has(group)) Write(group, GetData<T>(group).Where(value => value.Key != key));
    }

    public static void RemoveGroup(string group) => Store.Delete(group);

    private static void Write<T>(string group, IEnumerable<GroupedValue<T>> values) => Store.Set(group, JsonSerializer.Serialize(values));
}
