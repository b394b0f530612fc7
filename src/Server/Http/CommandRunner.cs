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
    private const string JOIN = "poker/play-game";

    private static readonly HashSet<string> m_LogIns = ["user/do-account-authentication", "user/create-lb-account"];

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
        var player = accounts.OfToken(body.Text("token"));
        var session = SessionOf(path, body, player);
        if (session is null) return Carry(path, body, number, player);

        if (answers.Find(session, number, request, out var isUsed) is { } first)
        {
            commands.GetValueOrDefault(path)?.Repeat?.Invoke(new(body, player));
            return first;
        }
        if (isUsed && player is not null) throw Refusal.Unreadable("Another request had this number.");
        return database.Atomically(() =>
        {
            var answer = Carry(path, body, number, player);
            answers.Keep(session, number, request, answer);
            return answer;
        });
    }

    /// <summary>In which numbers are used once; null where repeats are carried out again.</summary>
    private static byte[]? SessionOf(string path, JsonElement body, Account? player)
    {
        if (player is null && !m_LogIns.Contains(path)) return null;
        // A log-in ends the old token, and its repeat still carries it.
        return Secret.DigestOf(body.Text("token") is { Length: > 0 } token ? token : body.Text("deviceId"));
    }

    private string Carry(string path, JsonElement body, long number, Account? player)
    {
        var call = new CommandCall(body, player);
        Result? result;
        try
        {
            result = database.Partly(() => Find(path, player).Handle(call));
        }
        catch (Refusal refusal)
        {
            log.LogWarning("{Path} {Number} of {Player} refused: {Code} {Message}", path, number, player?.Id, refusal.Code, refusal.Message);
            result = Result.Error(refusal);
        }
        if (result is null) return "[]";
        if (call.TellsBank) result.Fields["bank"] = Bank(accounts.Get(call.Player.Id));
        return result.Print(number);
    }

    private Command Find(string path, Account? player)
    {
        // A join tells about maintenance in its own way.
        if (catalogue.IsServerClosed && path != JOIN) throw Refusal.Maintenance();
        if (!commands.TryGetValue(path, out var command))
        {
            log.LogInformation("Nobody answers {Path}", path);
            command = new(_ => null);
        }
        if (!command.IsOpen && player is null) throw Refusal.UnknownToken();
        return player is not { IsBanned: true } ? command : throw Refusal.Banned();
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
