using System.Text.Json.Nodes;

namespace Quillfern.Game.Net.Http;

public static class ExternalCommunicationEvents
{
    /// <summary>Every result of every reply, by name, in the server's order.</summary>
    public static Action<string, JsonObject>? OnSMFResponse;

    /// <summary>Every refusal, whoever has asked.</summary>
    public static Action<ErrorMessageObject>? OnErrorReceived;

    /// <summary>The path of a command that was given up.</summary>
    public static Action<string>? OnCallFailed;
}
