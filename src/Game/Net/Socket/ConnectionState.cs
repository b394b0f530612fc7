namespace Quillfern.Game.Net.Socket;

/// <summary>How a table's connection stands. Everything above <see cref="Disconnected"/> can still be lost.</summary>
public enum ConnectionState
{
    /// <summary>Given up on purpose; nothing watches it any more.</summary>
    Killed = 0,

    /// <summary>Lost, or silent for too long: the seat is asked for again as soon as the server can be reached.</summary>
    Disconnected = 1,

    /// <summary>Not yet in its room.</summary>
    Offline = 2,
    Online = 3,
}
