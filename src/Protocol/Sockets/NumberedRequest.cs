namespace Quillfern.Protocol.Sockets;

/// <summary>
/// A request that pays or says something bears a number of its own, so that it can be sent again when its answer is lost: it is carried out
/// once, and gets its first answers. These bear the number, too, and one of their own, by which each is taken once.
/// </summary>
public static class NumberedRequest
{
    public const string KEY = "requestId";
    public const string ANSWER = "answerNumber";
    public const int LONGEST = 64;

    /// <summary>From the server, when the request has been carried out.</summary>
    public const string DONE = "onRequestDone";
}

public sealed class RequestDone : SocketRecord
{
    public string RequestId = "";

    /// <summary>How many answers the request has had.</summary>
    public int Answers;

    protected override void Fields(SocketKeys keys) => (RequestId, Answers) = (keys.Text(NumberedRequest.KEY, RequestId), keys.Int("answers", Answers));
}
