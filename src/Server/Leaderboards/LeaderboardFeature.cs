using System.Text.Json.Nodes;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Server.Accounts;
using Quillfern.Server.Friends;
using Quillfern.Server.Http;
using Quillfern.Server.Leagues;
using Quillfern.Server.Social;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Leaderboards;

/// <summary>Who is ahead of whom. Villagers stand among the players, so that there is always somebody to overtake.</summary>
public sealed class LeaderboardFeature(Services services) : Feature
{
    private const int CHIPS_WON = 100;

    private readonly People m_People = services.Get<SocialFeature>()?.People ?? new(services.Accounts);

    public override string Name => "leaderboards";

    public override void AddTo(Commands commands) =>
        commands.On<GetLeaderboards, LeaderboardsTold>((call, _) => new() { Leaderboards = [ChipsWon(call.Player.Id)] });

    public override void Tell(Account player, JsonObject gameData) =>
        gameData["availableTrophies"] = new JsonArray([.. Trophies.All.Select(static trophy => trophy.ToJson())]);

    private Leaderboard ChipsWon(int asker)
    {
        var scores = services.Database.Query($"SELECT account, value FROM statistic WHERE name = 'winChips'", static row => KeyValuePair.Create(row.GetInt32(0), row.GetInt64(1)))
            .ToDictionary();
        scores.TryAdd(asker, 0);
        foreach (var villager in Villager.All) scores[villager.Id] = VillagerLife.Of(villager, services.Clock.Seconds).ChipsWon;
        return new()
        {
            ID = CHIPS_WON,
            Type = LeaderboardTypes.ALL_TIME,
            Players = Ranking.Of(scores, asker, Introduce),
            Friends = Ranking.Of(WithFriends(asker, scores), asker, Introduce),
        };
    }

    private IEnumerable<KeyValuePair<int, long>> WithFriends(int asker, Dictionary<int, long> scores)
    {
        int[] friends = [asker, .. services.Get<FriendsFeature>()?.FriendsOf(asker) ?? []];
        return friends.Select(friend => KeyValuePair.Create(friend, scores.GetValueOrDefault(friend)));
    }

    private LeaderboardUser Introduce(int player)
    {
        var place = services.Get<LeagueFeature>()?.PlaceOf(player) ?? default;
        var person = m_People.Find(player);
        return new()
        {
            UserID = player,
            Name = person?.Name ?? "-",
            AvatarID = person?.Avatar ?? -1,
            AvatarURL = person?.Picture ?? "",
            LeagueIndex = place.LeagueIndex,
            RankIndex = place.RankIndex,
            IsUnranked = place.IsUnranked,
        };
    }
}
