namespace Quillfern.Protocol.Sockets;

/// <summary>The client's first message.</summary>
public sealed class HandshakeRequest : SocketRecord
{
    public string Api = "1.0.0";
    public string Client = "Quillfern";
    public bool IsBinary = true;

    protected override void Fields(SocketKeys keys)
    {
        Api = keys.Text("api", Api);
        Client = keys.Text("cl", Client);
        IsBinary = keys.Bool("bin", IsBinary);
    }
}

public sealed class HandshakeAnswer : SocketRecord
{
    public string SessionToken = "";
    /// <summary>Messages whose body has more bytes than this are compressed.</summary>
    public int CompressOver = 1024;

    /// <summary>The longest body of a message.</summary>
    public int MostBytes = Frame.MOST_BYTES;

    protected override void Fields(SocketKeys keys)
    {
        SessionToken = keys.Text("tk", SessionToken);
        CompressOver = keys.Int("ct", CompressOver);
        MostBytes = keys.Int("ms", MostBytes);
    }
}
