using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;

namespace Quillfern.Protocol.Chat;

/// <summary>A player whose messages another player doesn't want to see.</summary>
public sealed class MutedPlayer : HttpRecord
{
    public int UserId;
    public string Nickname = "";
    public int AvatarId = -1;
    public string AvatarUrl = "";

    protected override void Fields(JsonKeys keys)
    {
        UserId = keys.Int("userId", UserId);
        Nickname = keys.Name("nickname", Nickname);
        AvatarId = keys.Int("avatarId", AvatarId);
        AvatarUrl = Portraits.AddressOf(keys.Text("avatarUrl", AvatarUrl), AvatarId);
    }
}

/// <summary>The whole list of muted players after a change.</summary>
public abstract class MutedPlayers : HttpResult
{
    /// <summary>Null if the answer has no list. The player's list then hasn't changed.</summary>
    public IReadOnlyList<MutedPlayer>? Players;

    protected override void Fields(JsonKeys keys)
    {
        Players = keys.List("muteList", Players);
        // Some servers put the list into the player's data.
        if (keys.All.Member("user") is var user && user.Has("muteList")) Players = [.. user.Objects("muteList").Select(Read<MutedPlayer>)];
    }
}

public sealed class PlayerMuted : MutedPlayers
{
    public override string Name => "Mute";
}

public sealed class PlayerUnmuted : MutedPlayers
{
    public override string Name => "UnMute";
}

public sealed class MutePlayer : HttpRequest<PlayerMuted>
{
    public override string Path => "user/mute";

    public int UserId;

    protected override void Fields(JsonKeys keys) => UserId = keys.Int("toMuteUserId", UserId);
}

public sealed class UnmutePlayer : HttpRequest<PlayerUnmuted>
{
    public override string Path => "user/un-mute";

    public int UserId;

    protected override void Fields(JsonKeys keys) => UserId = keys.Int("toUnMuteUserId", UserId);
}
