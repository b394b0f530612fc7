using System.Text.Json;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Core;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Http;

/// <summary>
/// Carries out the requests of clients. A repeated request is recognised by its session, number and checksum, and gets its first answer
/// again. What a command changes is stored together with its answer.
/// </summary>
/// <param name="playerOf">Returns the player to whom a token belongs, null for none.</param>
/// <param name="isClosed">Whether the whole server is in maintenance.</param>
public sealed class CommandRunner(
    GameLoop loop, Database database, Func<string, Account?> playerOf, Func<int, Balance> balanceOf, AnswerStore answers, Commands commands,
    Func<bool> isClosed, FeatureSet features, ILogger log)
{
    private static readonly Command m_Unknown = new(_ => null, IsOpen: true);

    /// <summary>
    /// Returns the results as a JSON array. The request is parsed on the thread of the caller, so that a large one keeps no table waiting.
    /// </summary>
    /// <param name="number">The number for the answer if the request can't be read.</param>
    public async Task<string> Answer(string path, string request, long number)
    {
        try
        {
            var body = Read(request);
            number = body.Long("cmdId");
            if (number < 1) throw Refusal.Unreadable("The request has no number.");
            var prepared = commands.Find(path)?.Prepare is { } prepare ? await prepare(loop, body) : null;
            // Requests that need preparation contain a password. Only a code is stored for them, so that nobody can find out the password
            // from it.
            var key = prepared is null ? request : answers.Blind(request);
            return await loop.Run(() => Answer(path, key, number, body, prepared));
        }
        catch (Refusal refusal)
        {
            log.LogWarning("{Path} {Number} refused: {Code} {Message}", path, number, refusal.Code, refusal.Message);
            return Result.Print(number, Result.Error(refusal));
        }
        catch (Exception fault) when (Refusal.OfDisk(fault) is { } refusal)
        {
            log.LogError("{Path} {Number} can't be stored: {Why}", path, number, fault.Message);
            return Result.Print(number, Result.Error(refusal));
        }
    }

    private string Answer(string path, string request, long number, JsonElement body, object? prepared)
    {
        var command = Find(path);
        var call = new CommandCall(body, playerOf(body.Text("token"))) { Prepared = prepared };
        if (!call.HasPlayer && !command.IsLogIn) return Execute(path, command, call, number);

        var session = SessionOf(body);
        if (answers.Find(session, number, request, out var isUsed) is { } first)
        {
            command.Repeat?.Invoke(call);
            return first;
        }
        // A restart of the server changes the codes that stand for requests with a password. If such a request is repeated after that, it is
        // carried out again.
        if (isUsed && call.HasPlayer && prepared is null) throw Refusal.Unreadable("Another request had this number.");
        return database.Atomically(() =>
        {
            var answer = Execute(path, command, call, number);
            answers.Save(session, number, request, answer, call.Opened);
            return answer;
        });
    }

    private Command Find(string path)
    {
        if (commands.Find(path) is { } command) return command;
        log.LogInformation("There is no command {Path}", path);
        return m_Unknown;
    }

    /// <summary>
    /// Returns the session of a request. Within a session, each request has its own number. A repeated log-in still contains the old token,
    /// so its first answer is found.
    /// </summary>
    private static byte[] SessionOf(JsonElement body) =>
        Secret.DigestOf(body.Text("token") is { Length: > 0 } token ? token : body.Text("deviceId"));

    private string Execute(string path, Command command, CommandCall call, long number)
    {
        Result? result;
        var before = call.HasPlayer ? balanceOf(call.PlayerId).Number : 0;
        try
        {
            Check(command, call);
            result = database.InSavepoint(() => command.Handle(call));
        }
        catch (Refusal refusal)
        {
            log.LogWarning("{Path} {Number} of {Player} refused: {Code} {Message}", path, number, call.PlayerId, refusal.Code, refusal.Message);
            result = Undo(call, refusal);
        }
        catch (Exception fault) when (!Database.IsBeyondRepair(fault))
        {
            // The client is told that only this command has failed. After an HTTP error, the player would have to restart the game.
            log.LogError(fault, "{Path} {Number} of {Player} failed", path, number, call.PlayerId);
            result = Undo(call, Refusal.Failed());
        }
        if (result is null) return "[]";
        if (command.IsLogIn && result.Fields["token"] is { } token) call.Opened = Secret.DigestOf(token.GetValue<string>());
        if (call.HasPlayer && balanceOf(call.PlayerId) is var balance && (call.TellsBank || balance.Number != before))
        {
            result.Fields[Balance.KEY] = balance.ToJson();
            if (balance.Number != before) features.Each(feature => feature.AddChangedItems(call));
        }
        return Result.Print(number, [.. call.First, result, .. call.Others]);
    }

    /// <summary>Replaces all results by the refusal, since what they report has been undone.</summary>
    private static Result Undo(CommandCall call, Refusal why)
    {
        call.First.Clear();
        call.Others.Clear();
        return Result.Error(why);
    }

    private void Check(Command command, CommandCall call)
    {
        if (isClosed() && !command.TellsMaintenance) throw Refusal.Maintenance();
        if (!command.IsOpen && !call.HasPlayer) throw Refusal.UnknownToken();
        // Until somebody else has logged in, a game still sends the token of its last player.
        if (!command.IsLogIn && call is { HasPlayer: true, Player.IsBanned: true }) throw Refusal.Banned();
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
            // The exception's own message would quote the request, which may hold a secret.
            throw Refusal.Unreadable($"The request can't be read at byte {fault.BytePositionInLine ?? 0}.");
        }
    }
}
