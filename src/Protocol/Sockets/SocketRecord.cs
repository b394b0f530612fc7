namespace Quillfern.Protocol.Sockets;

/// <summary>A message with named fields, or a part of one. <see cref="Fields"/> tells its keys once, to read and to write.</summary>
public abstract class SocketRecord
{
    /// <summary>Told about every absent key that a record reports, with the line for the log.</summary>
    public static event Action<string>? OnMissingKey;

    public static T Read<T>(SocketObject payload) where T : SocketRecord, new()
    {
        var record = new T();
        record.ParseDict(payload);
        return record;
    }

    /// <summary>Takes over what the payload holds; what is absent keeps its value.</summary>
    public void ParseDict(SocketObject payload) => Fields(SocketKeys.Reading(payload, ParseError));

    public SocketObject ToSocketObject()
    {
        var payload = new SocketObject();
        Fields(SocketKeys.Writing(payload));
        return payload;
    }

    protected abstract void Fields(SocketKeys keys);

    /// <summary>Called for an absent key. Most records take that in silence.</summary>
    protected virtual void ParseError(string key) { }

    protected static void Report(string key) => OnMissingKey?.Invoke($"Parse Error: Missing {key}.");
}
