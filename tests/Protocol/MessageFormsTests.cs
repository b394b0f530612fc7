/*
 * Runs the examples of an embedded JSON file through the HTTP and socket records and compares the
 * members each example names. The file is parsed once into a static array, and the theory receives
 * only an index and a record name. Reflection finds the record type and calls the matching generic
 * Read. Compare then walks through the expected JSON and the object read side by side, using
 * MemberOf to look up members by name.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Text.Json;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tests;

/// <summary>
/// Reads messages in each form in which a server may send them. MessageForms.json has an example of each: the record, what is sent, and the
/// members that matter, with the values that the game has to read.
/// </summary>
public sealed class MessageFormsTests
{
    private static readonly JsonElement[] m_Examples = [.. JsonText.Parse(ReadFile()).Array("examples")];

    /// <summary>
    /// Finding the method by name alone works only while there is a single public Read; an overload
    /// would make GetMethod throw.
    /// </summary>
    private static readonly MethodInfo m_ReadHttp = typeof(HttpRecord).GetMethod(nameof(HttpRecord.Read))!;
    private static readonly MethodInfo m_ReadSocket = typeof(SocketRecord).GetMethod(nameof(SocketRecord.Read))!;

    public static TheoryData<int, string> Examples => [.. m_Examples.Select(static (example, at) => (at, example.Text("record")))];

    [Theory]
    [MemberData(nameof(Examples))]
    public void Each_form_of_a_message_is_understood(int example, string record)
    {
        // The record name includes the part of the namespace after Quillfern.Protocol, if there is
        // one. A misspelled name throws here instead of passing unnoticed.
        var type = typeof(HttpRecord).Assembly.GetType($"Quillfern.Protocol.{record}", throwOnError: true)!;
        var sent = m_Examples[example].Member("sent").GetRawText();
        // The type is known only at run time, so Read has to be closed over it by reflection. An
        // exception from Read arrives wrapped in a TargetInvocationException.
        var read = type.IsAssignableTo(typeof(HttpRecord))
            ? m_ReadHttp.MakeGenericMethod(type).Invoke(null, [JsonText.Parse(sent)])
            : m_ReadSocket.MakeGenericMethod(type).Invoke(null, [SocketObject.FromJson(sent)]);
        Compare(m_Examples[example].Member("read"), read, record);
    }

    /// <summary>
    /// Only members named in the expected JSON are checked, so an example may leave out the rest.
    /// Arrays, in contrast, have to match in length and order. The path grows with each step and
    /// tells in a failure which value was wrong.
    /// </summary>
    private static void Compare(JsonElement expected, object? value, string path)
    {
        switch (expected.ValueKind)
        {
            case JsonValueKind.Object:
                foreach (var member in expected.EnumerateObject()) Compare(member.Value, MemberOf(value, member.Name, path), $"{path}.{member.Name}");
                break;
            case JsonValueKind.Array:
                object?[] items = [.. Assert.IsAssignableFrom<IEnumerable>(value)];
                Assert.True(expected.GetArrayLength() == items.Length, $"{path} has {items.Length} elements.");
                for (var i = 0; i < items.Length; i++) Compare(expected[i], items[i], $"{path}[{i}]");
                break;
            default:
                // Values are compared as text, so the file has to write a number as .NET prints
                // it: 1.5 and not 1.50. Enums match by name, and both sides print a boolean as
                // True or False. The invariant culture keeps the decimal point on machines with
                // other settings.
                var isRight = expected.ValueKind == JsonValueKind.Null ? value is null : expected.ToString() == Convert.ToString(value, CultureInfo.InvariantCulture);
                Assert.True(isRight, $"{path} is {value ?? "null"}, not {expected}.");
                break;
        }
    }

    private static object? MemberOf(object? owner, string name, string path)
    {
        Assert.True(owner is not null, $"{path} is null.");
        // Records expose some values as public fields and others as properties, so both are tried.
        // A name that is neither is a mistake in the example and throws.
        return owner.GetType().GetField(name) is { } field ? field.GetValue(owner)
            : (owner.GetType().GetProperty(name) ?? throw new MissingMemberException($"{path} has no {name}.")).GetValue(owner);
    }

    private static string ReadFile()
    {
        using var stream = typeof(MessageFormsTests).Assembly.GetManifestResourceStream("MessageForms.json")!;
        using var reader = new StreamReader(stream);
        return reader.ReadToEnd();
    }
}
