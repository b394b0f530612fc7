using System.Text.Json.Nodes;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Protocol.Leagues;
using Quillfern.Server.Community;
using Quillfern.Server.Core;
using Quillfern.Server.Friends;
using Quillfern.Server.Http;
using Quillfern.Server.Items;
using Quillfern.Server.Leagues;
using Quillfern.Server.Social;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Leaderboards;

/// <summary>The leaderboards of players and clubs. Villagers are listed as well, so that there is always somebody to overtake.</summary>
public sealed class LeaderboardsFeature : Feature
{
    private const int CHIPS_WON = 100, MEMBERS_OF_CLUBS = 301;

    private readonly Services m_Services;
    private readonly People m_People;
    private readonly RingBoards m_Rings;
    private readonly TrophyShelf m_Trophies;

    public LeaderboardsFeature(Services services)
    {
        m_Services = services;
        m_People = services.Get<SocialFeature>()?.People ?? new(services.Accounts);
        m_Rings = new(services.Database, services.Clock);
        m_Trophies = new(services, m_Rings);
    }

    /// <summary>
    /// All players ranked by the chips they have won, for pages that don't know who is reading them. The last row stands for the reader and has
    /// neither name nor chips.
    /// </summary>
    public Leaderboard BestPlayers => ChipsWon(0);

    public override string Name => "leaderboards";

    public override IReadOnlyList<string> Storage => [RingBoards.STORAGE, .. TrophyShelf.Storage];

    public override void Begin() => m_Services.Get<ItemsFeature>()?.Gained += m_Rings.Count;

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig) => dataPairs[LeaderboardSettings.HAS_RUBY_TROPHY] = "true";

    public override void AddTo(Commands commands) => commands.On<GetLeaderboards, LeaderboardsResult>((call, _) => new()
    {
        Leaderboards = [ChipsWon(call.PlayerId), .. ClubPoints(call.PlayerId), .. RingsWon(call.PlayerId)],
    });

    public override void AddGameData(Account player, JsonObject gameData)
    {
        m_Trophies.Count(player.Id);
        new AvailableTrophies { Trophies = Trophies.All }.AddTo(gameData);
    }

    public override void Describe(int player, JsonObject profile) => new WonTrophies { Trophies = [.. m_Trophies.Of(player)] }.AddTo(profile);

    private Leaderboard ChipsWon(int asker)
    {
        var scores = m_Services.Database.Query(
            $"SELECT account, value FROM statistic WHERE name = 'winChips'", static row => KeyValuePair.Create(row.GetInt32(0), row.GetInt64(1)))
            .ToDictionary();
        foreach (var villager in Villager.All) scores[villager.Id] = VillagerLife.Of(villager, m_Services.Clock.Seconds).ChipsWon;
        return Rank(new() { ID = CHIPS_WON, Type = LeaderboardTypes.ALL_TIME }, scores, asker);
    }

    private IEnumerable<Leaderboard> ClubPoints(int asker)
    {
        if (m_Services.Get<CommunityFeature>() is not { } clubs) yield break;
        var best = clubs.BestClubs(asker);
        yield return best;
        var members = Rank(new() { ID = MEMBERS_OF_CLUBS, Type = LeaderboardTypes.COMMUNITY_POINTS_PERSONAL }, clubs.PointsOfMembers, asker);
        // A leaderboard that has a reset time when it's ranked gets trophies. This one gets its reset time only now, because the trophies
        // are for the clubs and not for their members.
        members.ResetTime = best.ResetTime;
        foreach (var row in members.Players.Concat(members.Friends)) row.CommunityBadge = clubs.BannerOf(row.UserID);
        yield return members;
    }

    private IEnumerable<Leaderboard> RingsWon(int asker) =>
        from ring in m_Services.Get<ItemsFeature>()?.Catalogue.All ?? []
        where ring.AppearanceType == AppearanceTypes.RING
        from board in m_Rings.Of(ring.ItemId)
        select Rank(board.Board, board.Scores, asker);

    private Leaderboard Rank(Leaderboard board, Dictionary<int, long> scores, int asker)
    {
        int[] friends = [asker, .. m_Services.Get<FriendsFeature>()?.FriendsOf(asker) ?? []];
        scores.TryAdd(asker, 0);
        board.Players = Ranking.Of(scores, asker, Introduce);
        board.Friends = Ranking.Of(friends.Select(friend => KeyValuePair.Create(friend, scores.GetValueOrDefault(friend))), asker, Introduce);
        return AddTrophies(board);
    }

    private static Leaderboard AddTrophies(Leaderboard board)
    {
        if (board.ResetTime > 0)
            foreach (var row in board.Players.Where(static row => row.Score > 0)) row.TrophyKey = Trophies.Of(row.Rank)?.TrophyKey ?? "";
        return board;
    }

    private LeaderboardUser Introduce(int player)
    {
        var person = m_People.Find(player);
        return new()
        {
            UserID = player,
            Name = person?.Name ?? "-",
            AvatarID = person?.Avatar ?? -1,
            AvatarURL = person?.Picture ?? "",
            League = m_Services.Get<LeaguesFeature>()?.PlaceOf(player) ?? LeaguePlace.Unranked,
        };
    }
}
