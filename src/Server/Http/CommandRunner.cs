using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Server.Accounts;
using Quillfern.Server.Catalogue;
using Quillfern.Server.Core;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Http;

/// <summary>
/// Takes a request apart, knows a repeat by its session, number and checksum, and carries out what is new. What a command changes is
/// stored together with its answer.
/// </summary>
public sealed class CommandRunner(
    GameLoop loop, Database database, AccountStore accounts, AnswerStore answers, IReadOnlyDictionary<string, Command> commands, TableCatalogue catalogue,
    ILogger log)
{
    private static readonly Command m_Unknown = new(_ => null);

    /// <summary>
    /// The results as a JSON array. Reads the request on the thread of the caller, so that a large one keeps no table waiting.
    /// </summary>
    /// <param name="number">Serves when the request can't be read.</param>
    public async Task<string> Answer(string path, string request, long number)
    {
        try
        {
            var body = Read(request);
            number = body.Long("cmdId");
            if (number < 1) throw Refusal.Unreadable("The request has no number.");
            return await loop.Run(() => Answer(path, request, number, body));
        }
        catch (Refusal refusal)
        {
            log.LogWarning("{Path} {Number} refused: {Code} {Message}", path, number, refusal.Code, refusal.Message);
            return Result.Error(refusal).Print(number);
        }
    }

    private string Answer(string path, string request, long number, JsonElement body)
    {
        var command = Find(path);
        var call = new CommandCall(body, accounts.OfToken(body.Text("token")));
        if (!call.HasPlayer && !command.IsLogIn) return Carry(path, command, call, number);

        var session = SessionOf(body);
        if (answers.Find(session, number, request, out var isUsed) is { } first)
        {
            command.Repeat?.Invoke(call);
            return first;
        }
        if (isUsed && call.HasPlayer) throw Refusal.Unreadable("Another request had this number.");
        return database.Atomically(() =>
        {
            var answer = Carry(path, command, call, number);
            answers.Keep(session, number, request, answer);
            return answer;
        });
    }

    private Command Find(string path)
    {
        if (commands.TryGetValue(path, out var command)) return command;
        log.LogInformation("Nobody answers {Path}", path);
        return m_Unknown;
    }

    /// <summary>In which numbers are used once. A log-in ends the old token, and its repeat still carries it.</summary>
    private static byte[] SessionOf(JsonElement body) =>
        Secret.DigestOf(body.Text("token") is { Length: > 0 } token ? token : body.Text("deviceId"));

    private string Carry(string path, Command command, CommandCall call, long number)
    {
        Result? result;
        try
        {
            Check(command, call);
            result = database.Partly(() => command.Handle(call));
        }
        catch (Refusal refusal)
        {
            log.LogWarning("{Path} {Number} of {Player} refused: {Code} {Message}", path, number, call.PlayerId, refusal.Code, refusal.Message);
            result = Result.Error(refusal);
        }
        if (result is null) return "[]";
        if (call.TellsBank) result.Fields["bank"] = Bank(accounts.Get(call.PlayerId));
        return result.Print(number);
    }

    private void Check(Command command, CommandCall call)
    {
        if (catalogue.IsServerClosed && !command.TellsMaintenance) throw Refusal.Maintenance();
        if (!command.IsOpen && !call.HasPlayer) throw Refusal.UnknownToken();
        if (call is { HasPlayer: true, Player.IsBanned: true }) throw Refusal.Banned();
    }

    private static JsonElement Read(string request)
    {
        try
        {
            var body = JsonText.Parse(request);
            return Checksum.Holds(request) ? body : throw Refusal.Damaged();
        }
        catch (JsonException fault)
        {
            // Its own message would quote the request, which may hold a secret.
            throw Refusal.Unreadable($"The request can't be read at byte {fault.BytePositionInLine ?? 0}.");
        }
    }

    private static JsonObject Bank(Account player) => new() { ["chips"] = player.Chips, ["gold"] = player.Gold };
}
