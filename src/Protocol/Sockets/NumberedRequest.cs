namespace Quillfern.Protocol.Sockets;

/// <summary>
/// The keys of requests that pay or say something. Such a request has a number, so that the client can send it again if the answer is lost:
/// the server carries it out only once, and repeats the first answers. Each answer has a number of its own, too, so that the client handles
/// it only once.
/// </summary>
public static class NumberedRequest
{
    /// <summary>The number of the request: a random text of up to <see cref="LONGEST"/> letters. Its answers on the social connection have it, too.</summary>
    public const string KEY = "requestId";

    /// <summary>The number of the answer, an int, from 1 on for each request.</summary>
    public const string ANSWER = "answerNumber";
    public const int LONGEST = 64;

    /// <summary>Sent by the server when the request has been carried out, with a <see cref="RequestDone"/>.</summary>
    public const string DONE = "onRequestDone";

    /// <summary>
    /// The parameter by which a server's answer to the log-in says that the server knows numbered requests. All others ignore the numbers, and
    /// would carry out a repeated request twice.
    /// </summary>
    public const string KNOWN = "knowsRequestIds";
}

public sealed class RequestDone : SocketRecord
{
    public string RequestId = "";

    /// <summary>How many answers the request has got.</summary>
    public int Answers;

    protected override void Fields(SocketKeys keys) => (RequestId, Answers) = (keys.Text(NumberedRequest.KEY, RequestId), keys.Int("answers", Answers));
}
