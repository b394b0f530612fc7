using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Server.Http;

namespace Quillfern.Server.Testing;

/// <summary>Changes, delays or withholds answers over HTTP, as tests have ordered.</summary>
public sealed class HttpFaults(Faults faults) : ICommandFilter
{
    private const string LOG_IN = "user/do-account-authentication";

    public async Task<Reply> Pass(string path, long number, int player, Func<Task<Reply>> answer)
    {
        Fault? NextFault(string kind) => faults.NextFault(kind, true, path, player);

        if (NextFault("silent") is { } silence) await silence.Released;
        var reply = path == LOG_IN && NextFault("refuse") is not null ? Error(number, Refusal.Banned())
            : NextFault("error") is { } error ? Error(number, error.Order)
            : await answer();
        if (NextFault("answer") is { } change) reply = reply with { Results = AnswerChange.Apply(reply.Results, change.Order) };
        if (faults.EditResult is { } edit) reply = reply with { Results = Edit(reply.Results, edit) };
        if (NextFault("break") is { } fault) reply = reply with { Results = Break(reply.Results, fault.Order.Text("how"), fault.Order.Text("key")) };
        if (NextFault("hold") is { } hold) await hold.Released;
        if (NextFault("delay") is { } delay) await faults.Until(faults.Uptime + TimeSpan.FromMilliseconds(delay.Order.Int("milliseconds")));
        return reply;
    }

    private static Reply Error(long number, JsonElement order) => order.Int("status") is > 0 and var status
        ? new("", status)
        : Error(number, new Refusal(order.Int("messageCode"), order.Text("message", "Something went wrong."), order.Text("languageKey")));

    private static Reply Error(long number, Refusal refusal) => new(Result.Print(number, Result.Error(refusal)));

    private static string Edit(string results, Action<JsonObject> edit)
    {
        if (!IsList(results)) return results;
        var list = AnswerChange.Parse(results);
        foreach (var result in list.OfType<JsonObject>().ToArray())
        {
            edit(result);
            if (result.Count == 0) list.Remove(result);
        }
        return JsonText.Print(list);
    }

    private static string Break(string results, string how, string key)
    {
        if (how == "json") return results[..(results.Length / 2)];
        if (!IsList(results)) return results;
        var list = AnswerChange.Parse(results);
        foreach (var result in list.OfType<JsonObject>().Where(result => result.ContainsKey(key)))
            if (how == "missing") result.Remove(key);
            else result[key] = new JsonArray(1.5);
        return JsonText.Print(list);
    }

    /// <summary>Whether a command is answered. Pages and the store send no list of results.</summary>
    private static bool IsList(string results) => results.StartsWith('[');
}
