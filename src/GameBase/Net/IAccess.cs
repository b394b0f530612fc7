namespace Quillfern.GameBase.Net;

/// <summary>
/// What a lost connection has to know before it can be replaced: whether the game server can be reached, and whether the log-in token is
/// still valid.
/// </summary>
public interface IAccess
{
    IReachability Reachability { get; }
    bool IsTokenExpired { get; }
    void CheckTokenExpired();
}
