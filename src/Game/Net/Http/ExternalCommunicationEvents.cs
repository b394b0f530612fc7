using Quillfern.Engine;

namespace Quillfern.Game.Net.Http;

public static class ExternalCommunicationEvents
{
    /// <summary>Every refusal, whoever has asked.</summary>
    public static readonly Event<ErrorMessageObject> OnErrorReceived = new();

    /// <summary>Called with the end of each request for whose answer somebody waits, over whichever line.</summary>
    public static readonly Event<Task> OnAsked = new();
}
