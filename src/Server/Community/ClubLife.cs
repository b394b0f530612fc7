using Quillfern.Protocol.Community;
using Quillfern.Server.Core;
using Quillfern.Server.Friends;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Community;

/// <summary>
/// What villagers do in clubs with players among the members: they apply, join, are promoted, and now and then one leaves. These steps
/// happen one at a time, and only while a player of the club is connected. The more villagers a club has, the longer the pause between two
/// steps. Villagers who lead a club also promote its players, without such a pause.
/// </summary>
internal sealed class ClubLife(Clubs clubs, Membership membership, Services services)
{
    public const string STORAGE = "CREATE TABLE club_life (club INTEGER PRIMARY KEY, next_at INTEGER NOT NULL, step INTEGER NOT NULL) STRICT";

    /// <summary>Stores the villagers who have been invited and are on their way to the club.</summary>
    public const string GUESTS = "CREATE TABLE club_guest (villager INTEGER PRIMARY KEY, club INTEGER NOT NULL) STRICT";

    private const int PAUSE = 5 * 60, LONGEST = 4 * 60 * 60;
    private const int MOST_REQUESTS = 3, STEPS = 5, ENOUGH = 6;

    /// <summary>The points that members need within one week to be promoted: rookies to members, and members to managers.</summary>
    private const int FOR_MEMBERS = 60, FOR_MANAGERS = 600;

    /// <summary>Villagers become managers only while a club has fewer than this. Players need nothing but the points.</summary>
    private const int MOST_MANAGERS = 3;

    private static readonly TimeSpan m_Round = TimeSpan.FromMinutes(1);

    private const long BETWEEN_INVITATIONS = 12 * 60 * 60, SHORTEST_STAY = 2 * SecondsIn.DAY;

    private readonly ClubStore m_Store = clubs.Store;

    /// <summary>Limits how often villagers invite the same player to their clubs.</summary>
    private readonly Pauses<int> m_Invitations = new(services.Clock, BETWEEN_INVITATIONS);

    public void Begin()
    {
        membership.Invited += Consider;
        services.Get<FriendsFeature>()?.Enjoyed += Invite;
        // Villagers who were on their way when the server stopped join now.
        foreach (var (villager, club) in services.Database.Query($"SELECT villager, club FROM club_guest", static row => (row.GetInt32(0), row.GetInt32(1))))
            Come(villager, club);
        GameLoop.Every(services.Clock, m_Round, () =>
        {
            foreach (var club in clubs.Social.Line.Players.Select(m_Store.NumberFor).Where(static club => club > 0).Distinct().ToArray())
                services.Database.Atomically(() => LookAfter(club));
        });
    }

    /// <summary>
    /// Lets an invited villager join after 5 to 20 seconds, if the club still has room and the villager hasn't joined another club.
    /// </summary>
    private void Consider(int club, Villager invited)
    {
        services.Database.Execute($"INSERT OR REPLACE INTO club_guest VALUES ({invited.Id}, {club})");
        GameLoop.Start(async () =>
        {
            await services.Clock.Wait(TimeSpan.FromSeconds(Random.Shared.Next(5, 21)));
            services.Database.Atomically(() => Come(invited.Id, club));
        });
    }

    private void Come(int villager, int club)
    {
        services.Database.Execute($"DELETE FROM club_guest WHERE villager = {villager}");
        membership.Come(villager, club);
    }

    /// <summary>
    /// Lets a villager invite a player to the villager's own club, if the two are friends and have enjoyed playing together.
    /// </summary>
    private void Invite(int player, Villager friend)
    {
        if (m_Store.MateOf(friend.Id) is not { } own || services.Accounts.Get(player).Level < ClubRules.LEVEL
            || services.Get<FriendsFeature>()?.AreFriends(player, friend.Id) != true)
            return;
        if (m_Invitations.AreOver(player) && membership.Invite(own.Player, player)) m_Invitations.TryBegin(player);
    }

    private void LookAfter(int club)
    {
        if (m_Store.Find(club) is not { } found || m_Store.MatesIn(club) is not [var leader, ..] mates) return;
        var isLedByVillager = IsVillager(leader);
        if (isLedByVillager) Promote(mates, static mate => !IsVillager(mate));
        if (NextStep(club, mates.Count(IsVillager)) is not { } step) return;
        if (step % STEPS == STEPS - 1 && mates.Count(IsVillager) > ENOUGH) SayFarewell(mates);
        else if (step % STEPS == STEPS - 2 && isLedByVillager) Promote(mates, IsVillager);
        else Join(found, mates, step);
    }

    /// <summary>Returns the number of the step that is due, and schedules the next one. Null if no step is due yet.</summary>
    private int? NextStep(int club, int villagers)
    {
        var now = services.Clock.Seconds;
        var known = services.Database.Query($"SELECT next_at, step FROM club_life WHERE club = {club}", static row =>
            (At: row.GetInt64(0), Step: row.GetInt32(1)));
        // If the next step is further away than the longest pause, the clock has been set back since it was scheduled. The step is then due
        // now.
        if (known is [var next] && next.At > now && next.At <= now + LONGEST) return null;
        var step = known is [var due] ? due.Step : -1;
        services.Database.Execute($"INSERT OR REPLACE INTO club_life VALUES ({club}, {now + Math.Min(LONGEST, PAUSE * (1 + villagers))}, {step + 1})");
        return step < 0 ? null : step;
    }

    /// <summary>
    /// Lets one villager leave the club. Villagers who lead or manage it, who have friends there, or who joined only lately, stay.
    /// </summary>
    private void SayFarewell(IReadOnlyList<Mate> mates)
    {
        var leaving = mates.LastOrDefault(mate => IsVillager(mate) && mate.Rank > RankType.Manager
            && services.Clock.Seconds - mate.Since > SHORTEST_STAY && !HasFriend(mate.Player, mates));
        if (leaving is not null) membership.Leave(leaving.Player);
    }

    private bool HasFriend(int villager, IReadOnlyList<Mate> mates) =>
        services.Get<FriendsFeature>()?.FriendsOf(villager).Any(friend => mates.Any(mate => mate.Player == friend)) == true;

    /// <summary>Lets a further villager join or apply. Friends of members come first, then villagers who are in the village.</summary>
    private void Join(Club club, IReadOnlyList<Mate> mates, int step)
    {
        if (club.Type == CommunityType.Closed || m_Store.Applications.Count(application => application.Club == club.Id) >= MOST_REQUESTS) return;
        var comer = Villager.All.Where(villager => m_Store.ApplicationOf(villager.Id) == 0 && membership.WhyNot(villager.Id, club.Id, club.Type).Length == 0)
            .MinBy(villager => (
                !HasFriend(villager.Id, mates),
                !services.Floor.Village.IsHere(villager),
                (villager.Number * 37 + club.Id * 11 + step * 61) % Villager.All.Count));
        if (comer is null) return;
        if (club.Type == CommunityType.Open) membership.Join(comer.Id, club.Id);
        else membership.Apply(comer.Id, club.Id);
    }

    /// <summary>Lets the villager who leads a club promote one member who has earned enough points this week.</summary>
    /// <param name="isMeant">Whether a member can be chosen.</param>
    private void Promote(IReadOnlyList<Mate> mates, Func<Mate, bool> isMeant)
    {
        var (leader, points) = (mates[0], clubs.Points.In(mates[0].Club));
        var hasRoom = mates.Count(static mate => mate.Rank == RankType.Manager) < MOST_MANAGERS;
        var risen = mates.FirstOrDefault(mate => isMeant(mate) && points.GetValueOrDefault(mate.Player) is var done
            && (mate.Rank == RankType.Rookie && done >= FOR_MEMBERS
                || mate.Rank == RankType.Member && done >= FOR_MANAGERS && (hasRoom || !IsVillager(mate))));
        if (risen is not null) membership.ChangeRank(leader.Player, risen.Player, risen.Rank - 1);
    }

    private static bool IsVillager(Mate mate) => Villager.Find(mate.Player) is not null;
}
