using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Net.Http;

/// <summary>A refusal as the server words it. The game acts on <see cref="MessageCode"/>.</summary>
public sealed record ErrorMessageObject
{
    public int MessageCode { get; init; } = -1;
    public string Message { get; init; } = "";
    public string MessageKey { get; init; } = "";
    public string ServiceMethod { get; init; } = "";

    /// <summary>The key of a table's name.</summary>
    public string Table { get; init; } = "";

    /// <summary>Whether nothing can follow but an update, the end of a maintenance, or the end of the game elsewhere.</summary>
    public bool EndsThisRun => MessageCode is 108 or 109 or 410 or 817;

    /// <summary>Whether the player is kept from playing, and has to know, whatever was asked for.</summary>
    public bool BarsTheWay => EndsThisRun || MessageCode is 403 or 437;

    public static ErrorMessageObject Read(JsonElement from) => new()
    {
        MessageCode = from.Int("messageCode", -1),
        Message = from.Text("message"),
        MessageKey = from.Text("languageKey"),
        ServiceMethod = from.Text("serviceMethod"),
        Table = from.Text("table"),
    };
}
