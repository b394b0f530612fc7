using System.Text.Json.Nodes;
using Quillfern.Server.Accounts;

namespace Quillfern.Server.Http;

/// <summary>What a path does. No result means that the command is done and nothing follows.</summary>
public delegate Result? CommandHandler(CommandCall call);

/// <param name="IsOpen">Answered without a valid token.</param>
public sealed record Command(CommandHandler Handle, bool IsOpen = false);

/// <param name="Name">As the client knows it, in exact case.</param>
/// <param name="Fields">The result's own.</param>
public sealed record Result(string Name, JsonObject Fields);

/// <summary>A request whose form has been checked; its contents have not.</summary>
public sealed class CommandCall(JsonObject body, Account? player)
{
    public JsonObject Body => body;

    public bool HasPlayer => player is not null;

    /// <summary>Who the token belongs to.</summary>
    public Account Player => player ?? throw Refusal.UnknownToken();

    /// <summary>The answer, also a refusal, tells what the player owns now.</summary>
    public bool TellsBank { get; set; }
}
