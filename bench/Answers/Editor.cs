/*
 * Hooks into the server's faults and edits each outgoing result and message, either as JSON or as
 * a socket object. Both kinds take the same path: a member's place is turned into a path, its kind
 * is recorded, and then the value is replaced, left out or searched for deeper members. JSON is
 * changed in place, while socket objects are rebuilt as copies. Members has to be read after some
 * traffic, since it only knows what has already passed through here.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Testing;

namespace Quillfern.Answers;

/// <summary>Records the members of everything that the server sends, and sends other values in place of some of them.</summary>
internal sealed class Editor
{
    /// <summary>Members that belong to the connection itself. Without them, nothing arrives.</summary>
    private static readonly string[] m_LeftAlone = ["cmd", "cmdId", "sourceRoom", NumberedRequest.KEY, NumberedRequest.ANSWER, "token"];

    /// <summary>
    /// Held while a whole record is edited, so Send can't swap the wanted values halfway through
    /// one. The private methods that take a path rely on their caller to hold it.
    /// </summary>
    private readonly Lock m_Lock = new();
    private readonly Dictionary<string, JsonValueKind> m_Members = [];
    private Dictionary<string, Variation> m_Wanted = [];

    public Editor(Faults faults)
    {
        faults.EditResult = Edit;
        faults.EditMessage = Edit;
    }

    /// <summary>All members that the server has sent, with the kind of their values.</summary>
    public KeyValuePair<string, JsonValueKind>[] Members
    {
        get
        {
            lock (m_Lock) return [.. m_Members.OrderBy(static one => one.Key, StringComparer.Ordinal)];
        }
    }

    /// <summary>
    /// Replaces all earlier wishes; an empty sequence stops the editing. Two variations of one
    /// member make ToDictionary throw, and the earlier wishes then stay in force.
    /// </summary>
    public void Send(IEnumerable<Variation> wanted)
    {
        var all = wanted.ToDictionary(static one => one.Member);
        lock (m_Lock) m_Wanted = all;
    }

    private void Edit(JsonObject result)
    {
        lock (m_Lock) Edit(result, (string)result["cmd"]!);
    }

    private SocketObject Edit(string command, SocketObject payload)
    {
        lock (m_Lock) return Edit(payload, command);
    }

    private void Edit(JsonObject record, string path)
    {
        // The array is a snapshot, because the loop removes and replaces members of the record
        // that it walks through.
        foreach (var (key, value) in record.ToArray())
        {
            if (m_LeftAlone.Contains(key)) continue;
            var member = Record(path, key, value?.GetValueKind() ?? JsonValueKind.Null);
            // A value that is replaced or removed isn't entered, so the members inside it are
            // neither recorded nor edited this time.
            if (m_Wanted.GetValueOrDefault(member) is not { } other) Enter(value, member);
            else if (other.Value == Instead.Missing) record.Remove(key);
            else record[key] = other.Apply(value);
        }
    }

    private void Enter(JsonNode? value, string path)
    {
        if (value is JsonObject inner) Edit(inner, path);
        else if (value is JsonArray list)
            foreach (var one in list) Enter(one, $"{path}/*");
    }

    private SocketObject Edit(SocketObject record, string path)
    {
        var copy = new SocketObject();
        foreach (var (key, value) in record)
        {
            // A member left alone gets an empty path and isn't recorded itself, but its value is
            // still entered, unlike in the JSON edit.
            var member = m_LeftAlone.Contains(key) ? "" : Record(path, key, KindOf(value.Type));
            if (m_Wanted.GetValueOrDefault(member) is not { } other) copy[key] = Enter(value, member);
            else if (other.Value != Instead.Missing) copy[key] = other.Apply(value);
        }
        return copy;
    }

    private SocketValue Enter(SocketValue value, string path) => value.Type switch
    {
        WireType.Object => Edit(value.Get<SocketObject>(), path),
        WireType.Array => SocketArray.Of(value.Get<SocketArray>(), one => Enter(one, $"{path}/*")),
        _ => value,
    };

    /// <summary>Numbers of things stand for each other, since they have the same record.</summary>
    private string Record(string path, string key, JsonValueKind kind)
    {
        var member = $"{path}/{(long.TryParse(key, out _) ? "*" : key)}";
        // Null tells nothing about the usual kind, so a kind seen earlier stays. Otherwise the
        // latest kind wins.
        if (kind != JsonValueKind.Null) m_Members[member] = kind;
        return member;
    }

    private static JsonValueKind KindOf(WireType type) => type switch
    {
        WireType.Null => JsonValueKind.Null,
        WireType.Bool => JsonValueKind.True,
        WireType.Text => JsonValueKind.String,
        WireType.Array => JsonValueKind.Array,
        WireType.Byte or WireType.Short or WireType.Int or WireType.Long or WireType.Float or WireType.Double => JsonValueKind.Number,
        _ => JsonValueKind.Object,
    };
}
