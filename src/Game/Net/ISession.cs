namespace Quillfern.Game.Net;

/// <summary>What a table must know of the line to the game server before it asks for its seat again.</summary>
public interface ISession
{
    IReachability Reachability { get; }
    bool IsTokenExpired { get; }
    void CheckTokenExpired();
}
