using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;

namespace Quillfern.Server.Http;

/// <summary>What a path does. No result means that the command is done and nothing follows.</summary>
public delegate Result? CommandHandler(CommandCall call);

/// <summary>
/// Slow work on a request that needs no table to wait for it, such as comparing a password: done on the thread of the caller, before it is the
/// command's turn. Null when this request doesn't need it.
/// </summary>
/// <param name="sender">The address from which the request has come.</param>
public delegate Task<object?> CommandPreparation(GameLoop loop, JsonElement body, string sender);

/// <param name="IsOpen">Answered without a valid token.</param>
/// <param name="IsLogIn">A repeat gets the first answer, though there is no session yet.</param>
/// <param name="TellsMaintenance">Says in its own way that the server is closed.</param>
/// <param name="Repeat">Called when the client asks for an answer again that it never got.</param>
public sealed record Command(
    CommandHandler Handle, bool IsOpen = false, bool IsLogIn = false, bool TellsMaintenance = false, Action<CommandCall>? Repeat = null,
    CommandPreparation? Prepare = null);

/// <param name="Name">As the client knows it, in exact case.</param>
/// <param name="Fields">The result's own.</param>
public sealed record Result(string Name, JsonObject Fields)
{
    public static Result Of(HttpResult record) => new(record.Name, record.ToJson());

    public static Result Error(Refusal refusal) => new("Error", refusal.ToJson());

    /// <summary>As a list, each with the number of its request.</summary>
    public static string Print(long number, params IEnumerable<Result> results) => JsonText.Print(new JsonArray([.. results.Select(result =>
    {
        result.Fields.Insert(0, "cmd", result.Name);
        result.Fields.Insert(1, "cmdId", number);
        return result.Fields;
    })]));
}

/// <param name="Results">A JSON array.</param>
/// <param name="Status">That of HTTP.</param>
public readonly record struct Reply(string Results, int Status = StatusCodes.Status200OK);

/// <summary>What tests can do to answers.</summary>
public interface ICommandFilter
{
    Task<Reply> Pass(string path, long number, int player, Func<Task<Reply>> answer);
}

/// <summary>A request whose form has been checked; its contents have not.</summary>
public sealed class CommandCall(JsonElement body, Account? player)
{
    public JsonElement Body => body;

    public bool HasPlayer => player is not null;

    /// <summary>0 for nobody.</summary>
    public int PlayerId => player?.Id ?? 0;

    /// <summary>Who the token belongs to.</summary>
    public Account Player => player ?? throw Refusal.UnknownToken();

    /// <summary>What the command's <see cref="Command.Prepare"/> has found out.</summary>
    public object? Prepared { get; init; }

    /// <summary>The session that the command has begun, as <see cref="AnswerStore"/> knows it.</summary>
    public byte[]? Opened { get; set; }

    /// <summary>Told before the command's own result.</summary>
    public List<Result> First { get; } = [];

    /// <summary>What else has happened by it, such as a mission's progress. Told after the command's own result.</summary>
    public List<Result> Others { get; } = [];

    /// <summary>The answer, also a refusal, tells what the player owns now, even if that hasn't changed.</summary>
    public bool TellsBank { get; set; }
}
