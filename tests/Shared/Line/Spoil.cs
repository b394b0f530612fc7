/*
 * Turns an intact message into a faulty one: Json edits the text of an answer, Frame encodes a
 * socket message and spoils it before or after encoding. For missing and mistyped members both let
 * Pick choose the key, from one counter that all connections share. Faults of timing or of the
 * connection itself leave the content unchanged here.
 */
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Shared.Line;

/// <summary>Damages messages on purpose. Each time, a different member of the message is changed.</summary>
internal static class Spoil
{
    private const int HEAD = 3;

    private static int m_Turn;

    public static string Json(string answer, Fault fault)
    {
        if (fault == Fault.Garbage) return answer[..(answer.Length / 2)];
        if (fault is not (Fault.MissingField or Fault.MistypedField or Fault.Repeats)) return answer;
        var all = JsonNode.Parse(answer)!;
        var results = all["data"]!["responseList"]!.AsArray();
        // The loop runs over a snapshot, because Repeats appends to the same list. The copy is a
        // clone, since a JsonNode can have only one parent.
        foreach (var result in results.OfType<JsonObject>().ToArray())
        {
            if (fault == Fault.Repeats) results.Add(result.DeepClone());
            else if (Pick(result.Select(static member => member.Key)) is not { } key) continue;
            else if (fault == Fault.MissingField) result.Remove(key);
            else result[key] = new JsonArray(1.5, "?");
        }
        return JsonText.Print(all);
    }

    public static byte[] Frame(SocketObject message, Fault fault)
    {
        var frame = Protocol.Sockets.Frame.Write(fault is Fault.MissingField or Fault.MistypedField ? Change(message, fault) : message);
        if (fault == Fault.WrongSize) frame[HEAD - 1] ^= 0x15;
        // Of 103 bytes, the head and the next 50 survive, and bytes 53 to 102 are overwritten. The
        // length stays the same.
        if (fault == Fault.Garbage) frame.AsSpan(HEAD + (frame.Length - HEAD) / 2).Fill(0xEE);
        return frame;
    }

    /// <summary>Changes one member of the payload. The envelope stays as it is.</summary>
    private static SocketObject Change(SocketObject message, Fault fault)
    {
        // Other kinds of messages, and calls with an empty payload, pass unchanged.
        if (Envelope.Read(message) is not ExtensionMessage call || Pick(call.Payload.Select(static member => member.Key)) is not { } key) return message;
        var payload = new SocketObject();
        foreach (var (name, value) in call.Payload)
        {
            if (name != key) payload[name] = value;
            else if (fault == Fault.MistypedField) payload[name] = new[] { 1.5f };
        }
        return (call with { Payload = payload }).ToSocketObject();
    }

    private static string? Pick(IEnumerable<string> keys)
    {
        var all = keys.ToArray();
        // The mask keeps the index from turning negative when the counter overflows. With three
        // keys, turn 7 picks index 1.
        return all.Length == 0 ? null : all[(Interlocked.Increment(ref m_Turn) & int.MaxValue) % all.Length];
    }
}
