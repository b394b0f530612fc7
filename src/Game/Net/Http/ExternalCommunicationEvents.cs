namespace Quillfern.Game.Net.Http;

public static class ExternalCommunicationEvents
{
    /// <summary>Every refusal, whoever has asked.</summary>
    public static Action<ErrorMessageObject>? OnErrorReceived;
}
