namespace Quillfern.Protocol.Sockets;

/// <summary>
/// The keys of requests that pay or say something. Such a request has a number, so that it can be sent again if its answer is lost: the
/// server carries it out only once, and repeats the first answers. Each answer has the request's number and one of its own, so that the
/// client handles it only once.
/// </summary>
public static class NumberedRequest
{
    public const string KEY = "requestId";
    public const string ANSWER = "answerNumber";
    public const int LONGEST = 64;

    /// <summary>Sent by the server when the request has been carried out.</summary>
    public const string DONE = "onRequestDone";
}

public sealed class RequestDone : SocketRecord
{
    public string RequestId = "";

    /// <summary>How many answers the request has got.</summary>
    public int Answers;

    protected override void Fields(SocketKeys keys) => (RequestId, Answers) = (keys.Text(NumberedRequest.KEY, RequestId), keys.Int("answers", Answers));
}
