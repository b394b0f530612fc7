using System.Text.Json;
using System.Text.Json.Nodes;

namespace Quillfern.Protocol.Http;

/// <summary>A JSON object with named members, or a part of one. <see cref="Fields"/> tells its keys once, to read and to write.</summary>
public abstract class HttpRecord
{
    public static T Read<T>(JsonElement from) where T : HttpRecord, new()
    {
        var record = new T();
        record.Fields(JsonKeys.Reading(from));
        record.Check();
        return record;
    }

    public JsonObject ToJson()
    {
        var json = new JsonObject();
        AddTo(json);
        return json;
    }

    /// <summary>Writes the record into an object that holds more.</summary>
    public void AddTo(JsonObject json) => Fields(JsonKeys.Writing(json));

    protected abstract void Fields(JsonKeys keys);

    /// <summary>Throws <see cref="JsonException"/> when what has been read is of no use.</summary>
    protected virtual void Check() { }
}

/// <summary>What a command brings back. Both sides know it by its name.</summary>
public abstract class HttpResult : HttpRecord
{
    /// <summary>In exact case.</summary>
    public abstract string Name { get; }
}

/// <summary>A command, with the path under which it is asked for and the result that it brings.</summary>
public abstract class HttpRequest<TResult> : HttpRecord where TResult : HttpResult, new()
{
    /// <summary>Without the version in front and the ending.</summary>
    public abstract string Path { get; }

    public virtual Delivery Delivery => Delivery.Awaited;

    /// <summary>Most commands need nothing but their name.</summary>
    protected override void Fields(JsonKeys keys) { }
}
