using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Net.Http;

/// <summary>A refusal in the server's words. The game acts on <see cref="MessageCode"/>.</summary>
public sealed record ErrorMessageObject
{
    public int MessageCode { get; init; } = -1;
    public string Message { get; init; } = "";
    public string MessageKey { get; init; } = "";
    public string ServiceMethod { get; init; } = "";

    /// <summary>Text key of the name of the table that the refusal is about.</summary>
    public string Table { get; init; } = "";

    /// <summary>
    /// Whether the game can't continue: it has to be updated, the server is in maintenance, or the player is logged in on another device.
    /// </summary>
    public bool EndsThisRun => MessageCode is 108 or 109 or 410 or 817;

    /// <summary>Whether the player can't play at all. They then see the refusal even if they haven't asked for anything.</summary>
    public bool StopsPlayer => EndsThisRun || MessageCode is 403 or 437;

    public static ErrorMessageObject Read(JsonElement from) => new()
    {
        MessageCode = from.Int("messageCode", -1),
        Message = from.Text("message"),
        MessageKey = from.Text("languageKey"),
        ServiceMethod = from.Text("serviceMethod"),
        Table = from.Text("table"),
    };
}
