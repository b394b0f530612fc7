using System.Globalization;
using System.Text.Json;
using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.GameBase.Net.Http;

/// <param name="CmdId">The id of the command that the result answers. If the server hasn't sent it, the command with this reply is meant.</param>
/// <param name="Bank">The player's balance; null if the server hasn't sent it.</param>
/// <param name="Error">The server's refusal; null if it has accepted the command.</param>
/// <param name="Value">The command's own result as a record. Null for any other result, and if the result can't be read.</param>
/// <param name="Other">
/// Passes a result that the command hasn't asked for to its listeners. Null if there are none, and for the command's own result.
/// </param>
internal sealed record Result(string Name, int CmdId, Balance? Bank, ErrorMessageObject? Error, object? Value, Action? Other = null);

/// <summary>A reply of the server, with the server's time in milliseconds, or null if the reply doesn't contain a valid time.</summary>
internal sealed record Envelope(double? Time, IReadOnlyList<Result> Results)
{
    /// <summary>Returns null if the text isn't a valid reply. Must not run on the game thread, since large replies take long.</summary>
    public static Envelope? Read(byte[] text, Command command, ResultListeners listeners)
    {
        try
        {
            var data = JsonText.Parse(text).Member("data");
            if (data.Member("responseList").ValueKind != JsonValueKind.Array) return null;
            return new Envelope(ReadTime(data), [.. data.Objects("responseList").Select(body => ReadOne(body, command, listeners))]);
        }
        catch (Exception fault) when (fault is JsonException or ArgumentException or InvalidOperationException)
        {
            return null;
        }
    }

    private static double? ReadTime(JsonElement data) =>
        double.TryParse(data.Text("time"), NumberStyles.Float, CultureInfo.InvariantCulture, out var time) && time > 0 && double.IsFinite(time) ? time : null;

    private static Result ReadOne(JsonElement body, Command command, ResultListeners listeners)
    {
        var result = new Result(body.Text("cmd"), body.Int("cmdId", command.Id), Balance.In(body), null, null);
        if (result.Name == ErrorMessageObject.NAME) return result with { Error = HttpRecord.Read<ErrorMessageObject>(body) };
        // News can be in the reply to any command. If the name of the answer isn't known, all results with listeners are news.
        var isOwn = result.CmdId == command.Id && (command.Answer is { } answer ? answer == result.Name : !listeners.Has(result.Name));
        try
        {
            return isOwn ? result with { Value = command.Read(body) } : result with { Other = listeners.Read(body) };
        }
        catch (Exception fault)
        {
            // One unreadable result must not keep the others from being delivered.
            Log.Error($"The result {result.Name} of {command.Path} can't be read.", fault);
            return result;
        }
    }
}
