namespace Quillfern.Protocol.Hosting;

/// <summary>What a game writes to the standard input of its own server.</summary>
public static class ServerOrders
{
    /// <summary>The player closes the game, and nothing has failed: what he has begun counts.</summary>
    public const string PLAY_OUT = "play out";
}
