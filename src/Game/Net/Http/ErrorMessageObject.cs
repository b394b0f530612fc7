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

    public static ErrorMessageObject Read(JsonElement from) => new()
    {
        MessageCode = from.Int("messageCode", -1),
        Message = from.Text("message"),
        MessageKey = from.Text("languageKey"),
        ServiceMethod = from.Text("serviceMethod"),
    };
}
