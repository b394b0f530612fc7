using Quillfern.Engine;

namespace Quillfern.GameBase.Net;

public enum NetStatus
{
    Offline,
    PendingVerification,
    Error,

    /// <summary>
    /// The answer isn't the expected one. It may come from another server, such as the log-in page of a wireless network.
    /// </summary>
    Mismatch,
    NetVerified,
}

/// <summary>Checks whether the game server can be reached.</summary>
public interface IReachability
{
    NetStatus Status { get; }

    /// <summary>
    /// Raised when a check has another result than the one before, and after each check by <see cref="Verify"/> even if its result is the
    /// same.
    /// </summary>
    Event<NetStatus> StatusChanged { get; }

    void Verify();
}
