using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Engine.Hosting;

namespace Quillfern.Engine.Storage;

/// <summary>
/// Small values by key, kept in one file. A value that was stored as another type than the one asked for counts as missing. Changes are
/// written in the background within half a second; <see cref="Flush"/> writes them immediately. A file that can't be read is put aside
/// instead of overwritten.
/// </summary>
public sealed class StoredPreferences : IDisposable
{
    private static readonly TimeSpan m_Delay = TimeSpan.FromSeconds(0.5);

    private readonly string m_Path;
    private readonly Dictionary<string, object> m_Values = [];
    private readonly Lock m_Gate = new();
    private readonly Lock m_Writing = new();
    private readonly Timer m_Timer;
    private bool m_Changed, m_IsDue;

    /// <summary>Whether the file exists but couldn't be opened. It is then put aside before the first write.</summary>
    private bool m_IsUnread;

    public StoredPreferences(string path)
    {
        m_Path = path;
        m_Timer = new Timer(_ => WriteGuarded());
        if (File.Exists(path)) Read();
    }

    /// <summary>A copy of all keys.</summary>
    public IReadOnlyList<string> Keys
    {
        get
        {
            lock (m_Gate) return [.. m_Values.Keys];
        }
    }

    public bool Has(string key)
    {
        lock (m_Gate) return m_Values.ContainsKey(key);
    }

    /// <summary>
    /// Returns the value of a key or, if there is none, <paramref name="otherwise"/>. Values can be int, long, float, double or string.
    /// </summary>
    public T Get<T>(string key, T otherwise) where T : notnull
    {
        lock (m_Gate) return m_Values.TryGetValue(key, out var value) && value is T stored ? stored : otherwise;
    }

    public void Set<T>(string key, T value) where T : notnull
    {
        if (value is not (int or long or float or double or string)) throw new NotSupportedException($"{typeof(T).Name} can't be stored.");
        Change(() => m_Values[key] = value);
    }

    public void Delete(string key) => Change(() => m_Values.Remove(key));

    public void DeleteAllBut(IReadOnlySet<string> keys) => Change(() =>
    {
        foreach (var key in m_Values.Keys.Where(key => !keys.Contains(key)).ToArray()) m_Values.Remove(key);
    });

    public void Flush()
    {
        lock (m_Writing)
        {
            byte[] content;
            lock (m_Gate)
            {
                if (!m_Changed) return;
                content = Print();
                m_Changed = false;
            }
            try
            {
                if (m_IsUnread) PutAside();
                SafeFile.Write(m_Path, content);
            }
            catch
            {
                lock (m_Gate) m_Changed = true;
                throw;
            }
        }
    }

    public void Dispose()
    {
        m_Timer.Dispose();
        Flush();
    }

    private void Change(Action change)
    {
        lock (m_Gate)
        {
            change();
            m_Changed = true;
            if (!m_IsDue) m_Timer.Change(m_Delay, Timeout.InfiniteTimeSpan);
            m_IsDue = true;
        }
    }

    private void WriteGuarded()
    {
        lock (m_Gate) m_IsDue = false;
        try
        {
            Flush();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The preferences could not be written: {fault.Message}");
        }
    }

    private byte[] Print()
    {
        var all = new JsonObject();
        foreach (var (key, value) in m_Values)
        {
            all[key] = value switch
            {
                int number => number,
                string text => text,
                long number => new JsonObject { ["long"] = number },
                float number => new JsonObject { ["float"] = BitConverter.SingleToInt32Bits(number) },
                double number => new JsonObject { ["double"] = BitConverter.DoubleToInt64Bits(number) },
                _ => throw new NotSupportedException(value.GetType().Name),
            };
        }
        return JsonSerializer.SerializeToUtf8Bytes(all);
    }

    private void Read()
    {
        try
        {
            using var document = JsonDocument.Parse(File.ReadAllBytes(m_Path));
            foreach (var entry in document.RootElement.EnumerateObject()) m_Values[entry.Name] = ValueOf(entry.Value);
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException or FormatException or KeyNotFoundException)
        {
            m_Values.Clear();
            PutAside();
            Log.Warning($"The preferences were unreadable, and the file has been renamed: {fault.Message}");
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // Another program may be reading the file, for instance.
            m_IsUnread = true;
            Log.Warning($"The preferences can't be opened: {fault.Message}");
        }
    }

    private void PutAside()
    {
        if (File.Exists(m_Path)) File.Move(m_Path, m_Path + ".unreadable", overwrite: true);
        m_IsUnread = false;
    }

    private static object ValueOf(JsonElement value)
    {
        if (value.ValueKind == JsonValueKind.String) return value.GetString()!;
        if (value.ValueKind == JsonValueKind.Number) return value.GetInt32();
        var typed = value.EnumerateObject().First();
        return typed.Name switch
        {
            "long" => (object)typed.Value.GetInt64(),
            "float" => BitConverter.Int32BitsToSingle(typed.Value.GetInt32()),
            "double" => BitConverter.Int64BitsToDouble(typed.Value.GetInt64()),
            _ => throw new FormatException($"unknown type {typed.Name}"),
        };
    }
}
