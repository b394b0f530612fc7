using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Protocol.Friends;

/// <summary>
/// A player as shown in lists of friends and in profiles. Whether the player is online is sent separately, on the social connection.
/// </summary>
public sealed class PlayerData : HttpRecord
{
    public int UserId = -1;
    public string NickName = "";
    public int Level = -1;
    public long Chips;

    /// <summary>
    /// The address of the portrait, which is one of the client's drawings. If the address is empty, the client chooses a drawing by the
    /// player's number.
    /// </summary>
    public string Avatar = "";
    public int AvatarId = -1;
    public LeaguePlace League = LeaguePlace.Unranked;

    // Only profiles have the following fields.

    /// <summary>When the account was made, in server seconds.</summary>
    public long CreatedAt;

    /// <summary>The address of the country's flag, which is one of the client's drawings; empty if the country is unknown.</summary>
    public string CountryFlag = "";

    protected override void Fields(JsonKeys keys)
    {
        UserId = keys.Int("userId", UserId);
        NickName = keys.Name("nickname", NickName);
        Level = keys.Int("level", Level);
        Chips = keys.Long("chips", Chips);
        Avatar = keys.Text("avatar", Avatar);
        CreatedAt = keys.Long("createdAt", CreatedAt, unless: 0);
        // Some servers send the address with backslashes.
        CountryFlag = keys.Text("countryFlagUrl", CountryFlag, unless: "").Replace("\\", "", StringComparison.Ordinal);
        keys.Inside("looks", looks => AvatarId = looks.Int("avatarId", AvatarId));
        Avatar = Portraits.AddressOf(Avatar, AvatarId);
        League = LeaguePlace.Of(keys, League);
    }
}
