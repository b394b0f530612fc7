using System.Globalization;
using System.Text.Json;
using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Net.Http;

/// <param name="CmdId">The command that it answers.</param>
/// <param name="Bank">What the player owns now, where the server tells it.</param>
/// <param name="Error">Why the server refuses.</param>
/// <param name="Value">What the command's reader has made of its own result.</param>
/// <param name="Other">Hands a result that the command hasn't asked for to whoever listens to its name.</param>
internal sealed record Result(int CmdId, Balance? Bank, ErrorMessageObject? Error, object? Value, Action? Other = null);

/// <summary>A reply as it came: the server's time in milliseconds and its results.</summary>
internal sealed record Envelope(double? Time, IReadOnlyList<Result> Results)
{
    /// <summary>Null when the text is no valid reply. Heavy for large ones: not on the game thread.</summary>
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
        var result = new Result(body.Int("cmdId", -1), Balance.In(body), null, null);
        if (body.Text("cmd") == "Error") return result with { Error = ErrorMessageObject.Read(body) };
        var isOwn = result.CmdId == command.Id && (command.Answer is null || command.Answer == body.Text("cmd"));
        try
        {
            return isOwn ? result with { Value = command.Read(body) } : result with { Other = listeners.Read(body) };
        }
        catch (Exception fault)
        {
            // One result that can't be read must not cost the others.
            Log.Error($"The result {body.Text("cmd")} of {command.Path} can't be read.", fault);
            return result;
        }
    }
}
