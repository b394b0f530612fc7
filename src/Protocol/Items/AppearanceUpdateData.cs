using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Items;

/// <summary>A player looks different now, or has another name. Sent to everybody on the social line.</summary>
public sealed class AppearanceUpdateData : SocketRecord
{
    public int UserId;

    /// <summary>Empty if the portrait hasn't changed.</summary>
    public string AvatarUrl = "";

    /// <summary>Empty if the name hasn't changed.</summary>
    public string Nickname = "";

    /// <summary>-1 if the ring hasn't changed.</summary>
    public int RingId = -1;

    /// <summary>How many rings of this kind the player has.</summary>
    public int RingAmount;

    protected override void Fields(SocketKeys keys)
    {
        UserId = keys.Int("userId", UserId);
        AvatarUrl = keys.Text("avatarUrl", AvatarUrl, unless: "");
        Nickname = keys.Text("nickname", Nickname, unless: "");
        RingId = keys.Int("ringId", RingId, unless: -1);
        RingAmount = keys.Int("ringAmount", RingAmount, unless: 0);
    }
}
