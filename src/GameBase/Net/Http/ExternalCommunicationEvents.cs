using Quillfern.Engine;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Net.Http;

public static class ExternalCommunicationEvents
{
    /// <summary>
    /// Raised with each refusal of the server, unless the code that has sent the request handles refusals itself. A refusal that keeps the
    /// player from playing at all is reported in any case.
    /// </summary>
    public static readonly Event<ErrorMessageObject> OnErrorReceived = new();

    /// <summary>
    /// Raised when the player begins to wait for an answer, over HTTP or a socket. The task ends with the answer, or when the wait is given
    /// up.
    /// </summary>
    public static readonly Event<Task> OnAsked = new();
}
