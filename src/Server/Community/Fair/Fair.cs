using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Boosters;
using Quillfern.Server.Core;
using Quillfern.Server.Items;
using Quillfern.Server.Notices;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Community;

/// <summary>
/// The weekly contest of the clubs. Hands that members play bring points. At the end of the week, members get a chest if they and their
/// club have enough points. Nothing runs at midnight: the old week ends when something is counted or asked for in the new week.
/// </summary>
internal sealed class Fair(Clubs clubs, ClubTalk talk, Services services)
{
    /// <summary>
    /// How many weeks before the server's first start are treated as played, so that clubs already have rosettes for good places.
    /// </summary>
    private const int WEEKS_BEFORE = 10;

    /// <summary>The last place for whose rosette the club's members get a letter. They find the others in the result of the week.</summary>
    private const int CELEBRATED = 3;

    /// <summary>
    /// Seconds that games wait after the end of a week before they ask for the new one, since their clocks may be a little ahead.
    /// </summary>
    private const int UNTIL_NEXT_WEEK = 5;

    private readonly PointStore m_Points = clubs.Points;

    public void Begin()
    {
        if (m_Points.Begun == 0) m_Points.Begun = m_Points.Week.First - 7 * WEEKS_BEFORE;
        Settle();
    }

    public CommunityGetChallengeInfoResponseData InfoOf(int player)
    {
        Settle();
        if (clubs.Store.MateOf(player) is not { } own) return new();
        var points = m_Points.In(own.Club);
        return new()
        {
            Challenge = new()
            {
                ChallengeId = m_Points.Week.First,
                Progress = points.Values.Sum(),
                PersonalProgress = points.GetValueOrDefault(player),
                PointsForWin = FairPlan.HAND_POINTS + FairPlan.WIN_POINTS,
                EndTime = m_Points.Week.Ends,
                CanParticipate = true,
                CommunityRank = m_Points.RankOf(own.Club),
                SendsTotals = true,
                Levels = FairPlan.LevelsWith(m_Points.IsClaimed(own.Club, player)),
                Tiers = FairPlan.Tiers,
            },
            LastChallengeResult = ResultOf(player),
            PrizeProcessingTime = UNTIL_NEXT_WEEK,
        };
    }

    /// <summary>
    /// Counts a finished hand for the clubs of all players who have put in chips of their own. Winners bring more points.
    /// </summary>
    public void Count(PlayedHand hand)
    {
        foreach (var player in hand.Players.Where(static player => player.PutIn > 0))
        {
            var factor = services.Get<BoostersFeature>()?.ClubFactorOf(player.Player) ?? 1;
            var points = (FairPlan.HAND_POINTS + (player.HasWon ? FairPlan.WIN_POINTS : 0)) * factor;
            if (Add(player.Player, points))
                hand.Add(player.Player, CommunityChallengeProgress.NAME, new CommunityChallengeProgress
                {
                    PlayerIndex = player.Seat,
                    Progress = points,
                    Multiplier = factor,
                });
        }
    }

    /// <summary>Adds points to a player's club.</summary>
    /// <returns>False if the player has no club.</returns>
    public bool Add(int player, int amount)
    {
        if (clubs.Store.MateOf(player) is not { } own) return false;
        Settle();
        var points = m_Points.In(own.Club);
        var (before, all) = (points.GetValueOrDefault(player), points.Values.Sum());
        m_Points.Add(own.Club, player, amount);
        clubs.Send(own.Club, CommunityCommands.MEMBER_UPDATED, new CommunityMemberUpdateData
        {
            Member = clubs.Describe(own, before + amount),
            ChallengeId = m_Points.Week.First,
            Progress = all + amount,
        });
        // Villagers' points grow all the time, so a player may take the lead several times a day.
        var best = points.Where(static member => member.Key > 0).DefaultIfEmpty().MaxBy(static member => member.Value);
        if (best.Value > 0 && best.Key != player && before + amount > best.Value && services.Rations.TryTake(player, "club_lead"))
            talk.Report(own.Club, MessageType.MVPChanged, player);
        // Before the club has reached the first size, its members have no chests.
        if (FairPlan.LevelAt(all + amount) >= 0 && FairPlan.TierAt(before + amount) is var tier && tier > FairPlan.TierAt(before))
            talk.Report(own.Club, MessageType.TierUpgrade, player, (TalkArguments.TIER, FairPlan.Tiers[tier].LanguageKeyTierName));
        // Villagers' points grow all the time, so they have often reached the next size before this hand.
        if (FairPlan.LevelAt(all + amount) is >= 0 and var level && m_Points.TryGrow(own.Club, level))
            talk.Report(own.Club, MessageType.CommunityChestUnlocked, player, (TalkArguments.LEVEL, FairPlan.Levels[level].Title));
        return true;
    }

    /// <summary>
    /// Gives the player last week's chest. If there is none, gives them this week's chest, provided that it already is the best possible one.
    /// </summary>
    /// <param name="isOpened">Whether the player gets the contents at once.</param>
    public HttpResult Claim(int player, bool isOpened)
    {
        Settle();
        var info = InfoOf(player);
        var refusal = new ChallengeRewardRefused { Message = ChallengeRewardRefused.ALREADY_CLAIMED };
        if (clubs.Store.MateOf(player) is not { } own || services.Get<ItemsFeature>() is not { } items) return refusal;
        var (week, tier, chest) = info.LastChallengeResult is { IsChestClaimable: true } last ? (last.LastChallengeId, last.Tier!, last.Chest)
            : info.Challenge!.CanClaimFinalReward ? (info.Challenge.ChallengeId, FairPlan.Tiers[^1], FairPlan.Tiers[^1].Chests[^1])
            : default;
        if (chest is null) return refusal;
        m_Points.Claim(week, own.Club, player);
        return new ChallengeRewardClaimed
        {
            AchievementId = tier.Achievement!.AchievementId,
            Level = chest.Level,
            Rewards = chest.Rewards,
            Contents = items.GiveChest(player, chest.ItemReward, isOpened),
        };
    }

    /// <summary>
    /// Moves a leaving member's unopened chest of last week to their belongings, and also this week's chest if it already is the best
    /// possible one. This week's points stay with the club.
    /// </summary>
    public void Leave(Mate mate)
    {
        Settle();
        GiveUnclaimed(m_Points.LastWeek.First, mate.Player);
        if (services.Accounts.Find(mate.Player) is not null && InfoOf(mate.Player).Challenge is { CanClaimFinalReward: true })
            Give(mate.Player, FairPlan.Chests[^1].ItemId);
        m_Points.Leave(mate);
    }

    /// <summary>
    /// Returns how last week ended for the player. Null if the player had no club at its end or has left that club since, or if the club
    /// had no points.
    /// </summary>
    public CommunityChallengeResult? ResultOf(int player)
    {
        Settle();
        var week = m_Points.LastWeek.First;
        var members = m_Points.Of(week);
        if (members.FirstOrDefault(member => member.Player == player) is not { } own) return null;
        var club = members.Where(member => member.Club == own.Club).ToArray();
        if (!RanksIn(members).TryGetValue(own.Club, out var rank)) return null;
        var all = club.Sum(static member => member.Points);
        var (tier, level) = (FairPlan.TierAt(own.Points), FairPlan.LevelAt(all));
        return new()
        {
            LastChallengeId = week,
            IsChestClaimable = tier >= 0 && level >= 0 && !own.IsClaimed,
            IsCompleted = level >= 0,
            Missed = FairPlan.Tiers[0].Chests,
            Tier = FairPlan.Tiers[Math.Max(0, tier)],
            TotalCommunityPoints = all,
            TotalIndividualContribution = own.Points,
            CommunityRank = rank,
            TrophyKey = Rosettes.Of(rank) ?? "",
            UserScores = [.. club.Where(static member => member.Player > 0).Select(member => ScoreOf(member, level))],
        };
    }

    /// <summary>Ends all weeks that are over. Last week's chests and rosettes exist only after that.</summary>
    public void Settle()
    {
        // If the current week lies in the future, the clock was far ahead or has been set back. The week of the present day then begins
        // again. Points of later weeks stay stored until those weeks come.
        if (m_Points.Begun > m_Points.Today + 1)
        {
            m_Points.Begun = Period.Week(m_Points.Today).First;
            foreach (var club in clubs.Store.All) m_Points.Close(m_Points.LastWeek, club.Id);
        }
        while (Period.Week(m_Points.Begun) is var week && week.End <= m_Points.Today)
        {
            End(week);
            m_Points.Begun = week.End;
        }
    }

    private void End(Period week)
    {
        GiveUnclaimed(week.First - 7);
        var all = clubs.Store.All;
        foreach (var club in all) m_Points.Close(week, club.Id);
        m_Points.DeleteBefore(week.First);
        var members = m_Points.Of(week.First);
        var ranks = RanksIn(members);
        var (honoured, celebrated) = (new List<int>(), new Dictionary<int, string>());
        foreach (var (club, rank) in ranks)
        {
            if (Rosettes.Of(rank) is not { } rosette || !m_Points.Honour(club, week.First, rosette)) continue;
            honoured.Add(club);
            if (rank <= CELEBRATED) celebrated[club] = rosette;
        }
        // Nobody is told about weeks that ended long ago.
        if (week.End + 7 <= m_Points.Today) return;
        foreach (var club in honoured.Select(clubs.Store.Find).OfType<Club>())
            clubs.Send(club.Id, CommunityCommands.TROPHIES_UPDATED, new CommunityTrophyUpdate { Community = clubs.Describe(club) });
        foreach (var member in members)
            if (celebrated.TryGetValue(member.Club, out var rosette) && services.Accounts.Find(member.Player) is not null)
                services.Get<NoticesFeature>()?.Send(member.Player, new Notice
                {
                    Type = LeaderboardNotices.COMMUNITY,
                    User = new()
                    {
                        TrophyKey = rosette,
                        LeaderboardLanguageKey = "BEST_CLUBS",
                        CommunityId = member.Club,
                        CommunityName = clubs.Store.Find(member.Club)?.Name ?? "",
                    },
                });
        foreach (var club in all)
        {
            if (talk.Knows(week.Ends, club.Id, MessageType.CommunityChallengeStarted)) continue;
            if (ranks.TryGetValue(club.Id, out var rank))
                talk.Report(week.Ends, club.Id, MessageType.CommunityChallengeEnded, ClubTalk.NOBODY, (TalkArguments.PLACE, $"{rank}"));
            if (members.FirstOrDefault(member => member.Club == club.Id && member is { Player: > 0, Points: > 0 }) is { } best)
                talk.Report(week.Ends, club.Id, MessageType.CommunityChallengeMVP, best.Player);
            talk.Report(week.Ends, club.Id, MessageType.CommunityChallengeStarted, ClubTalk.NOBODY);
        }
    }

    private UserScore ScoreOf(PastPoints member, int level)
    {
        var (person, tier) = (clubs.Social.People.Find(member.Player), FairPlan.TierAt(member.Points));
        return new()
        {
            UserId = member.Player,
            Name = person?.Name ?? "-",
            AvatarUrl = person?.Picture ?? "",
            AvatarId = person?.Avatar ?? -1,
            PersonalContribution = member.Points,
            Rewards = tier < 0 || level < 0 ? [] : [Prize.Item(FairPlan.ChestOf(tier, level))],
        };
    }

    /// <summary>Moves chests that weren't opened to their owners' belongings.</summary>
    /// <param name="only">The only player whose chest is moved; null for all players.</param>
    private void GiveUnclaimed(int week, int? only = null)
    {
        var members = m_Points.Of(week);
        foreach (var member in members.Where(member => !member.IsClaimed && (only ?? member.Player) == member.Player && Villager.Find(member.Player) is null))
        {
            var (tier, level) =
                (FairPlan.TierAt(member.Points), FairPlan.LevelAt(members.Where(mate => mate.Club == member.Club).Sum(static mate => mate.Points)));
            if (tier < 0 || level < 0 || services.Accounts.Find(member.Player) is null) continue;
            Give(member.Player, FairPlan.ChestOf(tier, level));
            m_Points.Claim(week, member.Club, member.Player);
        }
    }

    private void Give(int player, int item)
    {
        var chest = Prize.Item(item);
        services.Purse.Give(player, chest);
        services.Get<NoticesFeature>()?.Renew(player, new Notice { Type = ClubNotices.CHEST_KEPT, Request = new(chest) });
    }

    /// <summary>Returns the places of the clubs, from 1 on. Clubs without points are left out.</summary>
    private static Dictionary<int, int> RanksIn(IReadOnlyList<PastPoints> members) =>
        members.GroupBy(static member => member.Club, static member => member.Points)
            .Where(static club => club.Sum() > 0)
            .OrderByDescending(static club => club.Sum()).ThenBy(static club => club.Key)
            .Select(static (club, i) => KeyValuePair.Create(club.Key, i + 1)).ToDictionary();
}
