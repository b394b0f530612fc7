using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Social;

/// <summary>Says that the player's own data has changed.</summary>
public sealed class UpdateMemberData : SocketRecord
{
    /// <summary>Whether it is the name.</summary>
    public bool updateName;

    protected override void Fields(SocketKeys keys) => updateName = keys.Bool("updateName", updateName);
}

/// <summary>Says at which poker table the player sits, or which one they have left.</summary>
public sealed class UpdateRoomStatus : SocketRecord
{
    public const string SITS = "player_update_room_info", HAS_LEFT = "player_left_poker";

    public string gameId = "";
    public int saloonId;

    /// <inheritdoc cref="SFSPlayerRoomData.privacyLevel"/>
    public int privacyLevel;
    public bool seatAvailable;

    /// <summary><see cref="SITS"/> or <see cref="HAS_LEFT"/>.</summary>
    public string action = "";

    protected override void Fields(SocketKeys keys)
    {
        gameId = keys.Text("gameId", gameId);
        saloonId = keys.Int("saloonId", saloonId);
        privacyLevel = keys.Int("privacyLevel", privacyLevel);
        seatAvailable = keys.Bool("seatAvailable", seatAvailable);
        action = keys.Text("action", action);
    }
}
