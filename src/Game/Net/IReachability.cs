using Quillfern.Engine;

namespace Quillfern.Game.Net;

public enum NetStatus
{
    Offline,
    PendingVerification,
    Error,

    /// <summary>Something answered, but not our server.</summary>
    Mismatch,
    NetVerified,
}

/// <summary>Tells whether the game server can be reached at all.</summary>
public interface IReachability
{
    NetStatus Status { get; }

    /// <summary>Every change, and the end of every forced check even when nothing has changed.</summary>
    Event<NetStatus> StatusChanged { get; }

    void Verify();
}
