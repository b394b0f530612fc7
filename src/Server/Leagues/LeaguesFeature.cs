using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Boosters;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Items;
using Quillfern.Server.Social;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Leagues;

/// <summary>The leagues, in which players rise by playing hands.</summary>
public sealed class LeaguesFeature : Feature
{
    private const int HAND_POINTS = 2;
    private const int WIN_POINTS = 8;

    private readonly Services m_Services;
    private readonly StandingStore m_Standings;
    private readonly ChallengeKeeper? m_Challenges;

    /// <summary>The standing that each villager had after their last hand at their table.</summary>
    private readonly ConditionalWeakTable<Seat, Standing> m_Seen = [];

    public LeaguesFeature(Services services)
    {
        m_Services = services;
        m_Standings = new(services.Database, services.Clock);
        if (services.Get<ItemsFeature>() is { } items) m_Challenges = new(services, items, m_Standings);
    }

    public override string Name => "leagues";

    public override IReadOnlyList<string> Storage => [.. StandingStore.Storage, ChallengeKeeper.STORAGE, StandingStore.LAST_WEEKS];

    /// <summary>
    /// Returns the factors by which a player's rank raises bonuses. Features that pay such a bonus must use these factors, because the
    /// client calculates with them, too.
    /// </summary>
    public GeneralLeagueOverrideData PerksOf(int player) => Perks.Of(m_Standings.Of(player));

    /// <inheritdoc cref="Perks.LoginPointsOf"/>
    public int LoginPointsOf(int player) => Perks.LoginPointsOf(m_Standings.Of(player));

    /// <summary>Returns the league and rank of a player or villager.</summary>
    public LeaguePlace PlaceOf(int player) => m_Standings.Of(player).Place;

    public override void Begin()
    {
        m_Services.Get<SocialFeature>()?.Presence.Describing += user => user.league = PlaceOf(user.userId);
        m_Services.Get<BoostersFeature>()?.IsFor[ItemTags.LEAGUE_BOOSTER] = player => !m_Standings.Of(player).IsUnranked;
    }

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig)
    {
        if (m_Challenges is not null) dataPairs[LeagueSettings.HAS_CHALLENGE] = "true";
    }

    public override void AddTo(Commands commands)
    {
        commands.On<GetLeague, LeagueResult>((call, _) => Describe(Settle(call.Player.Id)));
        commands.On<GetLeagueOverrides, LeagueOverridesResult>(static (_, _) => new() { Data = Perks.All });
        if (m_Challenges is null) return;
        commands.On<GetLeagueChallengeProgress, LeagueChallengeProgress>((call, _) => new() { Challenge = m_Challenges.Of(call.PlayerId)?.ToData() });
        commands.On<ClaimLeagueChallengeChest, LeagueChallengeChestClaimed>(m_Challenges.Claim);
    }

    public override void AddGameData(Account player, JsonObject gameData)
    {
        new LeagueOfPlayer { Result = Describe(Settle(player.Id)) }.AddTo(gameData);
        new LeagueLadder
        {
            Leagues = Ladder.Describe(),
            Config = new()
            {
                numHandsLeaveUnranked = Standing.HANDS_TO_RANK,
                timeBeforeUnrankedReset = Standing.WEEK,
                numDemotionsUntilUnranked = Standing.MOST_FALLS,
            },
        }.AddTo(gameData);
        new LeagueChallengeProgress { Challenge = m_Challenges?.Of(player.Id)?.ToData() }.AddTo(gameData);
    }

    public override void CatchUp(CommandCall call)
    {
        call.Others.Add(Result.Of(Describe(m_Standings.Of(call.PlayerId))));
        if (m_Challenges?.Running(call.PlayerId) is { } challenge) call.Others.Add(Result.Of(new LeagueChallengeProgress { Challenge = challenge.ToData() }));
    }

    public override void Describe(int player, JsonObject profile) =>
        new LeagueOfPlayer { Result = Describe(m_Standings.Of(player)) }.AddTo(profile);

    public override void Introduce(PokerPlayerData seated) => seated.League = PlaceOf(seated.UserID);

    public override void Count(PlayedHand hand)
    {
        if (hand.LeagueMultiplier == 0) return;
        var updates = hand.Players.Select(player => Count(hand, player)).ToArray();
        foreach (var own in updates) hand.Add(own.userId, LeagueCommands.ON_PLAYER_UPDATED, own);
        var moved = updates.Where(static own => own.HasMoved).ToList();
        foreach (var own in moved) m_Services.Get<SocialFeature>()?.Presence.Change(own.userId);
        moved.AddRange(MovedVillagers(hand.Table));
        if (moved.Count > 0) hand.TellAll(LeagueCommands.ON_PLAYERS_MOVED, new PlayersLeagueData { Data = moved });
    }

    /// <summary>Returns the villagers at a table whose rank has changed since the last hand there.</summary>
    private IEnumerable<LeagueUpdateDataSFS> MovedVillagers(int table)
    {
        foreach (var seat in m_Services.Floor.Find(table)?.Seats.Taken.Where(static seat => seat.IsBot) ?? [])
        {
            var now = m_Standings.Of(seat.PlayerId);
            if (m_Seen.TryGetValue(seat, out var before) && before.Place != now.Place) yield return Update(seat.PlayerId, seat.Number, before, now);
            m_Seen.AddOrUpdate(seat, now);
        }
    }

    public override void Audit(int player, JsonObject ledger)
    {
        var standing = m_Standings.Of(player);
        ledger["league"] = new JsonObject
        {
            ["rank"] = standing.Rank,
            ["points"] = standing.Points,
            ["isUnranked"] = standing.IsUnranked,
            ["hands"] = standing.ToUnranked().handsPlayed
        };
        if (m_Challenges?.Running(player) is { } challenge) ledger["leagueChest"] = challenge.Points;
    }

    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "league") return null;
        var player = order.Int("userId");
        var rank = Ladder.RankAt(order.Int("leagueIndex"), order.Int("rankIndex"));
        if (rank < 0 || rank > Ladder.Last) throw new FormatException("There is no such rank.");
        var isUnranked = order.Has("handsPlayed");
        m_Standings.Save(player, Standing.New(m_Services.Clock.Seconds) with
        {
            Rank = rank,
            Points = order.Long("points"),
            // A player without a rank who isn't at the lowest one has lost it by falling.
            Highest = !isUnranked ? rank : rank == 0 ? -1 : Math.Min(rank + Standing.MOST_FALLS, Ladder.Last),
            IsUnranked = isUnranked,
            Hands = order.Int("handsPlayed"),
        });
        m_Challenges?.Add(player, order.Long("chestPoints"));
        return [];
    }

    private static LeagueResult Describe(Standing standing) => new() { League = standing.ToLeague(), Unranked = standing.ToUnranked() };

    /// <summary>
    /// Stores the player's current standing. If their week has ended with a fall, shows their new rank to their friends and at their tables.
    /// </summary>
    private Standing Settle(int player)
    {
        var before = m_Standings.Stored(player);
        var standing = m_Standings.Settle(player);
        if (before is not null && before.Place != standing.Place) m_Services.Database.Afterwards(() => Announce(player, before, standing));
        return standing;
    }

    private void Announce(int player, Standing before, Standing after)
    {
        foreach (var table in m_Services.Floor.Tables)
            if (table.Seats.Of(player) is { } seat)
                table.Announcer.Send(LeagueCommands.ON_PLAYERS_MOVED, new PlayersLeagueData { Data = [Update(player, seat.Number, before, after)] }, pause: 0);
        m_Services.Get<SocialFeature>()?.Presence.Change(player);
    }

    private static LeagueUpdateDataSFS Update(int player, int seat, Standing before, Standing after) => new()
    {
        playerSeatIndex = seat,
        userId = player,
        totalLeaguePoints = (int)after.Points,
        totalHandsPlayed = after.IsUnranked ? after.Hands : Standing.HANDS_TO_RANK,
        leagueIndex = after.Place.LeagueIndex,
        rankIndex = after.Place.RankIndex,
        previousLeagueIndex = before.Place.LeagueIndex,
        previousRankIndex = before.Place.RankIndex,
        newUnrankedState = after.IsUnranked,
        leagueResetTime = (int)after.Deadline,
        unrankedResetTime = after.IsUnranked ? (int)after.Deadline : 0,
        HasMoved = after.Place != before.Place,
    };

    private LeagueUpdateDataSFS Count(PlayedHand hand, PlayerHand player)
    {
        var points = player.PutIn == 0 ? 0
            : (HAND_POINTS + (player.HasWon ? WIN_POINTS : 0)) * hand.LeagueMultiplier
                * (m_Services.Get<BoostersFeature>()?.LeagueFactorOf(player.Player) ?? 1);
        var before = m_Standings.Stored(player.Player) ?? Standing.New(m_Services.Clock.Seconds);
        var settled = before.At(m_Services.Clock.Seconds);
        var after = settled.Play(points, m_Services.Clock.Seconds);
        m_Standings.Save(player.Player, after);
        var challenge = m_Challenges?.Add(player.Player, settled.IsUnranked ? 0 : points);
        var update = Update(player.Player, player.Seat, before, after);
        (update.addedLeaguePoints, update.addedHandsPlayed) = settled.IsUnranked ? (0, 1) : (points, 0);
        update.challengeProgress = challenge?.ToData() ?? new();
        return update;
    }
}
