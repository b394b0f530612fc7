using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Items;

/// <summary>Somebody looks different from now on. Told over the social line to all who are there.</summary>
public sealed class AppearanceUpdateData : SocketRecord
{
    public int UserId;
    public string AvatarUrl = "";

    protected override void Fields(SocketKeys keys)
    {
        UserId = keys.Int("userId", UserId);
        AvatarUrl = keys.Text("avatarUrl", AvatarUrl);
    }
}
