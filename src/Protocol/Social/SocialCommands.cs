namespace Quillfern.Protocol.Social;

/// <summary>The social line's own commands. Each feature brings those by which it speaks over it.</summary>
public static class SocialCommands
{
    public const string ZONE = "SocialLayerZone";

    /// <summary>From the server, after the log-in.</summary>
    public const string ON_ZONE_JOINED = "onZoneJoined";

    /// <summary>From the client, in answer to that.</summary>
    public const string JOIN_SERVER = "joinServer";

    /// <summary>From the server: the player counts as online from now on.</summary>
    public const string ON_SERVER_JOINED = "onServerJoined";

    /// <summary>From the server: something has changed for the player that nobody has told him. His client asks how he stands.</summary>
    public const string ON_STANDING_CHANGED = "onStandingChanged";
}
