namespace Quillfern.Game.Net;

/// <summary>What a table has to know about the game server before it asks for its seat again.</summary>
public interface ISession
{
    IReachability Reachability { get; }
    bool IsTokenExpired { get; }
    void CheckTokenExpired();
}
