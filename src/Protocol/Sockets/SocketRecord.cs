namespace Quillfern.Protocol.Sockets;

/// <summary>A message with named fields, or a part of one. <see cref="Fields"/> lists its keys once, for reading and for writing.</summary>
public abstract class SocketRecord
{
    /// <summary>Raised when a record reports that a key is missing. The text is a line for the log.</summary>
    public static event Action<string>? OnMissingKey;

    public static T Read<T>(SocketObject payload) where T : SocketRecord, new()
    {
        var record = new T();
        record.ParseDict(payload);
        return record;
    }

    /// <summary>Reads the fields from a payload. Fields that are missing there keep their values.</summary>
    public void ParseDict(SocketObject payload) => Fields(SocketKeys.Reading(payload, ParseError));

    public SocketObject ToSocketObject()
    {
        var payload = new SocketObject();
        Fields(SocketKeys.Writing(payload));
        return payload;
    }

    protected abstract void Fields(SocketKeys keys);

    /// <summary>Called when a key is missing in the payload. Does nothing, unless a record overrides it to report the key.</summary>
    protected virtual void ParseError(string key) { }

    protected static void Report(string key) => OnMissingKey?.Invoke($"Parse Error: Missing {key}.");
}
