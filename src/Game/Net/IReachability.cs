using Quillfern.Engine;

namespace Quillfern.Game.Net;

public enum NetStatus
{
    Offline,
    PendingVerification,
    Error,

    /// <summary>Another server has answered, such as the log-in page of a wireless network.</summary>
    Mismatch,
    NetVerified,
}

/// <summary>Checks whether the game server can be reached.</summary>
public interface IReachability
{
    NetStatus Status { get; }

    /// <summary>Raised when the status changes, and after each check by <see cref="Verify"/> even if it is the same as before.</summary>
    Event<NetStatus> StatusChanged { get; }

    void Verify();
}
