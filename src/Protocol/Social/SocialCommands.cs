namespace Quillfern.Protocol.Social;

/// <summary>Commands that manage the social connection. Features that use the connection have their own commands.</summary>
public static class SocialCommands
{
    public const string ZONE = "SocialLayerZone";

    /// <summary>Sent by the server when the client has logged in to the connection.</summary>
    public const string ON_ZONE_JOINED = "onZoneJoined";

    /// <summary>Sent by the client in answer to <see cref="ON_ZONE_JOINED"/>.</summary>
    public const string JOIN_SERVER = "joinServer";

    /// <summary>Sent by the server. From now on, the player counts as online.</summary>
    public const string ON_SERVER_JOINED = "onServerJoined";

    /// <summary>Sent by the client when the player's name, level or chips have changed, with an <see cref="UpdateMemberData"/>.</summary>
    public const string UPDATE_MEMBER = "updateMemberData";

    /// <summary>
    /// Sent by the client when the player sits down at a poker table, when others come or go there, and when the player leaves, with an
    /// <see cref="UpdateRoomStatus"/>.
    /// </summary>
    public const string UPDATE_ROOM = "updateRoomStatus";

    /// <summary>
    /// Sent by a server that goes into maintenance. The client closes the connection and tries again every few seconds. This server
    /// never sends it.
    /// </summary>
    public const string ON_MAINTENANCE = "onMaintenance";

    /// <summary>
    /// Sent by the server when data of the player has changed and no table can report it. The client then asks for the player's present
    /// state.
    /// </summary>
    public const string ON_STANDING_CHANGED = "onStandingChanged";
}
