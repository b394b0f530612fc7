using Quillfern.Protocol.Http;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Protocol.Friends;

/// <summary>Somebody whom the player knows. Whether he is here now is told over the social line.</summary>
public sealed class PlayerData : HttpRecord
{
    public int UserId = -1;
    public string NickName = "";
    public int Level = -1;
    public long Chips;

    /// <summary>A drawing of the client; empty for the picture of the thing that he wears.</summary>
    public string Avatar = "";
    public int AvatarId = -1;
    public LeaguePlace League = LeaguePlace.Unranked;

    // What follows is told of whom a profile is about.

    /// <summary>Server seconds.</summary>
    public long CreatedAt;

    /// <summary>A drawing of the client; empty for somebody of whom nobody knows where he comes from.</summary>
    public string CountryFlag = "";

    protected override void Fields(JsonKeys keys)
    {
        UserId = keys.Int("userId", UserId);
        NickName = keys.Text("nickname", NickName);
        Level = keys.Int("level", Level);
        Chips = keys.Long("chips", Chips);
        Avatar = keys.Text("avatar", Avatar);
        CreatedAt = keys.Long("createdAt", CreatedAt, unless: 0);
        CountryFlag = keys.Text("countryFlagUrl", CountryFlag, unless: "");
        keys.Inside("looks", looks => AvatarId = looks.Int("avatarId", AvatarId));
        League = LeaguePlace.Of(keys, League);
    }
}
