namespace Quillfern.Protocol.Social;

/// <summary>Commands of the social line itself. Features that use the line have their own.</summary>
public static class SocialCommands
{
    public const string ZONE = "SocialLayerZone";

    /// <summary>Sent by the server after the log-in.</summary>
    public const string ON_ZONE_JOINED = "onZoneJoined";

    /// <summary>Sent by the client in answer to <see cref="ON_ZONE_JOINED"/>.</summary>
    public const string JOIN_SERVER = "joinServer";

    /// <summary>Sent by the server. From now on, the player counts as online.</summary>
    public const string ON_SERVER_JOINED = "onServerJoined";

    /// <summary>
    /// Sent by the server when something has changed for the player that no table could report. The client then asks for their present
    /// state.
    /// </summary>
    public const string ON_STANDING_CHANGED = "onStandingChanged";
}
