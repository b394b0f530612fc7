namespace Quillfern.GameBase.Net.Socket;

/// <summary>State of a connection. The states above <see cref="Disconnected"/> are those of a connection that hasn't been lost.</summary>
public enum ConnectionState
{
    /// <summary>The connection was given up on purpose, and nothing watches it any more.</summary>
    Killed = 0,

    /// <summary>
    /// The connection is lost or has been silent for too long. The game replaces it as soon as the server can be reached.
    /// </summary>
    Disconnected = 1,

    /// <summary>The connection hasn't joined its room yet.</summary>
    Offline = 2,
    Online = 3,
}
