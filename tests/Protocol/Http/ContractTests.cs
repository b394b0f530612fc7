using System.Reflection;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Profiles;

namespace Quillfern.Protocol.Tests.Http;

public sealed partial class ContractTests
{
    private const string START = "{\"cmd\":";

    /// <summary>Results without a class of their own.</summary>
    private static readonly string[] m_Classless = ["Error", "Heartbeat", "OnSaloonMaintenance", "PlayBlackjackGame", "PlayPokerGame"];

    /// <summary>Members that belong to the answer, and not to the result's class.</summary>
    private static readonly string[] m_Outer = ["cmd", "cmdId", "bank"];

    private static readonly MethodInfo m_Read = typeof(HttpRecord).GetMethod(nameof(HttpRecord.Read))!;

    /// <summary>The classes of the results by name. Two of them are called GetConfig.</summary>
    private static readonly ILookup<string, Type> m_Classes = typeof(HttpResult).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(HttpResult)) && !type.IsAbstract)
        .ToLookup(static type => ((HttpResult)Activator.CreateInstance(type)!).Name);

    /// <summary>Reads each result in the server contract as the game does, and writes it again as the server does.</summary>
    [Fact]
    public void Examples_in_the_contract_have_exactly_the_members_that_are_sent()
    {
        var faults = new List<string>();
        foreach (var file in ContractDocuments.Files)
            foreach (var rest in File.ReadAllText(file).Split(START).Skip(1))
            {
                var reader = new Utf8JsonReader(Encoding.UTF8.GetBytes(START + rest));
                var example = JsonNode.Parse(ref reader)!.AsObject();
                var name = (string)example["cmd"]!;
                if (m_Classless.Contains(name)) continue;
                foreach (var member in m_Outer) example.Remove(member);
                var differences = m_Classes[name].Select(type => Compare(example, type)).MinBy(static found => found.Length) ?? ["no class has this name"];
                faults.AddRange(differences.Select(difference => $"{Path.GetFileName(file)}, {name}: {difference}"));
            }
        if (faults.Count > 0) Assert.Fail(string.Join('\n', faults));
    }

    /// <summary>The documents leave all members of messages to the classes that they link.</summary>
    [Fact]
    public void Links_in_the_documents_lead_to_the_classes_that_they_name()
    {
        var broken = from file in ContractDocuments.Files
                     from Match link in Link().Matches(File.ReadAllText(file))
                     let target = Path.Combine(Path.GetDirectoryName(file)!, link.Groups["path"].Value)
                     where !Path.Exists(target) || link.Groups["type"] is { Success: true } type && target.EndsWith(".cs", StringComparison.Ordinal)
                         && !Regex.IsMatch(File.ReadAllText(target), $@"\b(class|struct|record|enum) {type}\b")
                     select $"{Path.GetFileName(file)}: {link}";
        Assert.Equal([], broken);
    }

    private static string[] Compare(JsonObject example, Type type)
    {
        var record = (HttpRecord)m_Read.MakeGenericMethod(type).Invoke(null, [JsonText.Parse(JsonText.Print(example))])!;
        var (shown, sent) = (Values(example).ToArray(), Values(record.ToJson()).ToArray());
        // Features add their parts to a profile, so its class knows only some of the members.
        var unknown = record is ProfileResult ? [] : shown.Except(sent);
        return [.. sent.Except(shown).Select(static value => $"{value} is missing"), .. unknown.Select(static value => $"{value} is never sent")];
    }

    /// <summary>Lists all values with their paths.</summary>
    private static IEnumerable<string> Values(JsonNode? json) => json switch
    {
        JsonObject { Count: > 0 } members => members.SelectMany(static member => Values(member.Value)),
        JsonArray { Count: > 0 } elements => elements.SelectMany(Values),
        _ => [$"{json?.GetPath()} {json?.ToJsonString()}"],
    };

    [GeneratedRegex(@"\[(`(?<type>\w+)`|[^\]]*)\]\((?!http)(?<path>[^)#]+)")]
    private static partial Regex Link();
}
