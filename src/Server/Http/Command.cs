using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;

namespace Quillfern.Server.Http;

/// <summary>Carries out a command. Returns null if there is nothing to answer.</summary>
public delegate Result? CommandHandler(CommandCall call);

/// <summary>
/// Does slow work for a command before the command is carried out, such as checking a password. This runs on the caller's thread, so that
/// no table has to wait. Returns null if the request needs no such work.
/// </summary>
public delegate Task<object?> CommandPreparation(GameLoop loop, JsonElement body);

/// <param name="IsOpen">Whether the command can be used without a valid token.</param>
/// <param name="IsLogIn">
/// Whether the command, such as a log-in, gets its first answer again if it's repeated before there is a session.
/// </param>
/// <param name="TellsMaintenance">Whether the command itself tells the player that the server is closed.</param>
/// <param name="Repeat">Called when the client repeats the request, since it never got the answer. Null for nothing.</param>
public sealed record Command(
    CommandHandler Handle, bool IsOpen = false, bool IsLogIn = false, bool TellsMaintenance = false, Action<CommandCall>? Repeat = null,
    CommandPreparation? Prepare = null);

/// <param name="Name">The name by which clients know the result. Letter case matters.</param>
/// <param name="Fields">The fields of the result, without its name and number.</param>
public sealed record Result(string Name, JsonObject Fields)
{
    public static Result Of(HttpResult record) => new(record.Name, record.ToJson());

    public static Result Error(Refusal refusal) => Of(refusal.ToRecord());

    /// <summary>Writes results as a JSON array, each with its name and the number of the request.</summary>
    public static string Print(long number, params IEnumerable<Result> results) => JsonText.Print(new JsonArray([.. results.Select(result =>
    {
        result.Fields.Insert(0, "cmd", result.Name);
        result.Fields.Insert(1, "cmdId", number);
        return result.Fields;
    })]));
}

/// <param name="Results">The results as a JSON array.</param>
/// <param name="Status">The HTTP status.</param>
public readonly record struct Reply(string Results, int Status = StatusCodes.Status200OK);

/// <summary>Lets tests change or delay answers.</summary>
public interface ICommandFilter
{
    Task<Reply> Pass(string path, long number, int player, Func<Task<Reply>> answer);
}

/// <summary>A request that is valid JSON and has the right checksum. Its contents haven't been checked yet.</summary>
public sealed class CommandCall(JsonElement body, Account? player)
{
    public JsonElement Body => body;

    public bool HasPlayer => player is not null;

    /// <summary>The number of the player to whom the token belongs, 0 for nobody.</summary>
    public int PlayerId => player?.Id ?? 0;

    /// <summary>The player to whom the token belongs. Throws if there is none.</summary>
    public Account Player => player ?? throw Refusal.UnknownToken();

    /// <summary>The result of the command's <see cref="Command.Prepare"/>.</summary>
    public object? Prepared { get; init; }

    /// <summary>The digest of the token with which the command has logged a player in. Null if it hasn't.</summary>
    public byte[]? Opened { get; set; }

    /// <summary>Results that are sent before the command's own.</summary>
    public List<Result> First { get; } = [];

    /// <summary>
    /// Results that are sent after the command's own, for everything else that has happened, such as the progress of a mission.
    /// </summary>
    public List<Result> Others { get; } = [];

    /// <summary>Whether the answer contains what the player owns even if that hasn't changed. This applies to refusals, too.</summary>
    public bool TellsBank { get; set; }
}
