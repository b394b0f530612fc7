using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Items;

/// <summary>
/// A player has another portrait, name, ring or level now. Sent to everybody on the social connection, a level only to the others at the
/// player's tables. A player whose connection is back gets one message with everything about each person at their tables.
/// </summary>
public sealed class AppearanceUpdateData : SocketRecord
{
    public int UserId;

    /// <summary>The address of the new portrait; empty if it hasn't changed.</summary>
    public string AvatarUrl = "";

    /// <summary>The new name; empty if it hasn't changed.</summary>
    public string Nickname = "";

    /// <summary>The item number of the new ring; -1 if it hasn't changed, or the player wears none.</summary>
    public int RingId = -1;

    /// <summary>How many rings of this kind the player has.</summary>
    public int RingAmount;

    /// <summary>The new level; 0 if it hasn't changed.</summary>
    public int Level;

    protected override void Fields(SocketKeys keys)
    {
        UserId = keys.Int("userId", UserId);
        AvatarUrl = keys.Text("avatarUrl", AvatarUrl, unless: "");
        Nickname = keys.Name("nickname", Nickname, unless: "");
        RingId = keys.Int("ringId", RingId, unless: -1);
        RingAmount = keys.Int("ringAmount", RingAmount, unless: 0);
        Level = keys.Int("level", Level, unless: 0);
    }
}
