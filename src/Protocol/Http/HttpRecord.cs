using System.Text.Json;
using System.Text.Json.Nodes;

namespace Quillfern.Protocol.Http;

/// <summary>
/// A JSON object with named members, or a part of one. <see cref="Fields"/> lists its keys once, for reading and for writing.
/// </summary>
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

    /// <summary>Writes the record into an object that has other members, too.</summary>
    public void AddTo(JsonObject json) => Fields(JsonKeys.Writing(json));

    protected abstract void Fields(JsonKeys keys);

    /// <summary>Throws a <see cref="JsonException"/> if the record that was read is unusable.</summary>
    protected virtual void Check() { }
}

/// <summary>The answer to a command. Client and server recognise its type by its name.</summary>
public abstract class HttpResult : HttpRecord
{
    /// <summary>The name of the result, in exact case.</summary>
    public abstract string Name { get; }
}

/// <summary>A command to the server. It names its path and the type of its result.</summary>
public abstract class HttpRequest<TResult> : HttpRecord where TResult : HttpResult, new()
{
    /// <summary>The path of the command, such as "user/catch-up".</summary>
    public abstract string Path { get; }

    public virtual Delivery Delivery => Delivery.Awaited;

    /// <summary>Does nothing, since many commands have no fields of their own.</summary>
    protected override void Fields(JsonKeys keys) { }
}
