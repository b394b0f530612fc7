using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Members;

/// <summary>The part of the game data about the player's name and e-mail account.</summary>
public sealed class MemberData : HttpRecord
{
    /// <summary>When the player can change their name again, in server seconds; 0 if they can do so now.</summary>
    public long NextNameChangeAllowed;

    /// <summary>The chips that the player gets when they connect an e-mail address; 0 if they have had them.</summary>
    public long SigningGift;

    protected override void Fields(JsonKeys keys) => keys.Inside(OwnPlayer.KEY, user =>
    {
        NextNameChangeAllowed = user.Long("nextNameChangeAllowed", NextNameChangeAllowed);
        SigningGift = user.Long("signingGift", SigningGift);
    });
}
