using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Chat;

/// <summary>The part of the game data that limits the player's chats.</summary>
public sealed class ChatLimits : HttpRecord
{
    /// <summary>The end of the player's chat ban, in server seconds; 0 if there is none.</summary>
    public long BannedUntil;

    /// <summary>The players whose messages the player doesn't want to see.</summary>
    public IReadOnlyList<MutedPlayer> Muted = [];

    protected override void Fields(JsonKeys keys) => keys.Inside(OwnPlayer.KEY, user =>
    {
        var isBanned = user.Bool("chatBanned", BannedUntil > 0);
        BannedUntil = user.Long("chatBannedUntil", BannedUntil);
        if (!isBanned) BannedUntil = 0;
        Muted = user.List("muteList", Muted);
    });
}
