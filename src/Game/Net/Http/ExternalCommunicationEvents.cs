using Quillfern.Engine;

namespace Quillfern.Game.Net.Http;

public static class ExternalCommunicationEvents
{
    /// <summary>Every refusal, whoever has asked.</summary>
    public static readonly Event<ErrorMessageObject> OnErrorReceived = new();
}
