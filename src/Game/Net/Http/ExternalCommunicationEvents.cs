using Quillfern.Engine;

namespace Quillfern.Game.Net.Http;

public static class ExternalCommunicationEvents
{
    /// <summary>
    /// Raised when the server refuses something that the player has asked for, and with each refusal that keeps them from playing at all.
    /// </summary>
    public static readonly Event<ErrorMessageObject> OnErrorReceived = new();

    /// <summary>Raised when the player begins to wait for an answer, over HTTP or a socket. The task ends with the answer.</summary>
    public static readonly Event<Task> OnAsked = new();
}
