using System.Text.Json;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Profiles;

/// <summary>Asks for the profile of any player, including the player's own.</summary>
public sealed class GetProfile : HttpRequest<ProfileResult>
{
    /// <summary>The player's number; 0 for the player who asks.</summary>
    public int UserId;

    public override string Path => "user/get-profile";

    protected override void Fields(JsonKeys keys) => UserId = keys.Int("queriedUserId", UserId);
}

public sealed class ProfileResult : HttpResult
{
    public Profile? Profile;

    /// <summary>What the player did for their club last week. Null if they earned no points.</summary>
    public LastWeekOfPlayer? LastWeek;

    public override string Name => "GetProfile";

    protected override void Fields(JsonKeys keys)
    {
        Profile = keys.Record("profile", Profile);
        LastWeek = keys.Record(LastWeekOfPlayer.KEY, LastWeek);
        // Some servers send it inside the profile, with the player's own data.
        LastWeek ??= JsonKeys.Reading(keys.All.Member("profile").Member(OwnPlayer.KEY)).Record(LastWeekOfPlayer.KEY, LastWeek);
    }

    protected override void Check()
    {
        if (Profile is not { User: not null }) throw new JsonException("A profile has no player.");
    }
}

/// <summary>
/// What all players may know about a player. The fields below are those that the whole game needs; each feature reads its own part from
/// <see cref="All"/>.
/// </summary>
public sealed class Profile : HttpRecord
{
    /// <summary>The name of the member with the number of friends.</summary>
    public const string FRIENDS = "buddyCount";

    /// <summary>The whole profile, from which features read their parts.</summary>
    public JsonElement All;
    public PlayerData? User;

    /// <summary>The player's results. Everything is 0 if the server hasn't sent any.</summary>
    public UserStatistics Statistics = new();

    protected override void Fields(JsonKeys keys)
    {
        All = keys.All;
        User = keys.Record(OwnPlayer.KEY, User);
        Statistics = keys.Record("pokerStatistics", Statistics) ?? new();
        // Some servers have other results for the players whom they play themselves.
        if (All.Member(OwnPlayer.KEY).Member("botStats") is not { ValueKind: JsonValueKind.Object } bot) return;
        (Statistics.TotalHandsPlayed, Statistics.TotalSitAndGoWon) = (bot.Int("totalHandsPlayed"), bot.Int("totalSitAndGoWon"));
    }
}
