using System.Text.Json;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Profiles;
using Quillfern.Protocol.Rings;

namespace Quillfern.GameBase.Core.Player;

/// <summary>The public data of a player. Features read their own parts from <see cref="All"/>.</summary>
public sealed record PlayerProfile
{
    public JsonElement All { get; init; }
    public long UserId { get; init; }
    public string Name { get; init; } = "";
    public int Level { get; init; }
    public long Chips { get; init; }

    /// <summary>The address of the player's picture.</summary>
    public string Avatar { get; init; } = "";
    public long CreationDate { get; init; }

    /// <summary>The address of the picture of the country's flag; empty if the country is unknown.</summary>
    public string Flag { get; init; } = "";

    /// <summary>Null if there are no leagues.</summary>
    public LeaguePlace? League { get; init; }
    public UserStatistics Statistics { get; init; } = new();
    public IReadOnlyList<UserTrophyData> Trophies { get; init; } = [];

    /// <summary>Number of friends; null if unknown.</summary>
    public int? Friends { get; init; }

    public ClubOfPlayer Club => HttpRecord.Read<ClubOfPlayer>(All);

    /// <summary>What the player did for their club last week. Null if they earned no points.</summary>
    public LastWeekOfPlayer? LastWeek { get; init; }

    /// <summary>What the player owns of the things that everybody may see.</summary>
    public IEnumerable<OwnedItem> Things => All.Objects(OwnedItem.LIST).Concat(BotRings).Select(HttpRecord.Read<OwnedItem>);

    /// <summary>The item number of the ring that the player wears; -1 if they wear none.</summary>
    public int Ring => BotRings.FirstOrDefault(static ring => ring.Bool("equipped")).Int("itemId", HttpRecord.Read<RingOfPlayer>(All).Item);

    /// <summary>How many rings of that kind the player has.</summary>
    public long RingCount => Things.Where(own => own.ItemId == Ring).Sum(static own => own.Amount);

    /// <summary>The rings of a player whom the server plays. Other servers list them separately.</summary>
    private IEnumerable<JsonElement> BotRings => All.Member(OwnPlayer.KEY).Member("botStats").Objects("pokerRings");

    public static PlayerProfile Of(ProfileResult result)
    {
        var data = result.Profile!;
        var (profile, user) = (data.All, data.User!);
        return new()
        {
            All = profile,
            UserId = user.UserId,
            Name = user.NickName,
            Level = user.Level,
            Chips = user.Chips,
            Avatar = user.Avatar,
            CreationDate = user.CreatedAt,
            Flag = user.CountryFlag,
            LastWeek = result.LastWeek,
            League = LeaguePlace.In(profile),
            Statistics = data.Statistics,
            Trophies = HttpRecord.Read<WonTrophies>(profile).Trophies,
            Friends = profile.Has(Profile.FRIENDS) ? Math.Max(0, profile.Int(Profile.FRIENDS)) : null,
        };
    }
}
