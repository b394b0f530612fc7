using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Items;

/// <summary>Somebody looks different from now on, or has another name. Told over the social line to all who are there.</summary>
public sealed class AppearanceUpdateData : SocketRecord
{
    public int UserId;

    /// <summary>Empty when the player's face is the same as before.</summary>
    public string AvatarUrl = "";

    /// <summary>Empty when the player is called as before.</summary>
    public string Nickname = "";

    /// <summary>-1 when the player has put on no other ring.</summary>
    public int RingId = -1;

    /// <summary>How many of the ring the player has.</summary>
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
