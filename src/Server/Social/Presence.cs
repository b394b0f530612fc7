using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Social;

/// <summary>
/// Tells players which of the people they know are online, and at which tables these people sit. Everybody is in lists of users, and friends
/// are also in each other's buddy lists.
/// </summary>
public sealed class Presence
{
    /// <summary>If somebody's status changes several times within this time, it is sent only once.</summary>
    private static readonly TimeSpan m_Pause = TimeSpan.FromSeconds(0.5);

    /// <summary>
    /// How often everybody's status is compared with the one before. Nothing reports when villagers come and go, when players have more
    /// chips, or when a reserved seat is free again because nobody came.
    /// </summary>
    private static readonly TimeSpan m_Round = TimeSpan.FromSeconds(15);

    private readonly HashSet<int> m_Changed = [];

    /// <summary>
    /// By the number of a player or villager, their status at the last comparison, as text; empty for people who are offline. Only people
    /// whom a player who is online knows are included.
    /// </summary>
    private readonly Dictionary<int, string> m_LastSent = [];
    private readonly SocialLine m_Line;
    private readonly People m_People;
    private readonly Floor m_Floor;
    private readonly ServerClock m_Clock;

    public Presence(SocialLine line, People people, Floor floor, ServerClock clock)
    {
        (m_Line, m_People, m_Floor, m_Clock) = (line, people, floor, clock);
        floor.SeatChanged += Change;
        line.Joining += SendBuddies;
        line.Joined += Greet;
        line.Left += Change;
    }

    /// <summary>Returns the friends of a player or villager.</summary>
    public Func<int, IEnumerable<int>> FriendsOf { get; set; } = static _ => [];

    /// <summary>
    /// Each function returns the people whom a player knows without being their friend, such as club members. These people must know the
    /// player, too.
    /// </summary>
    public List<Func<int, IEnumerable<int>>> Circles { get; } = [];

    /// <summary>Raised whenever somebody's status is put together, so that features can add their part to it.</summary>
    public event Action<SFSGameServerUser>? Describing;

    public bool IsOnline(int id) => Villager.Find(id) is { } villager ? m_Floor.Village.IsHere(villager) : m_Line.IsOnline(id);

    /// <summary>
    /// Starts to compare everybody's status with the one before, at regular intervals. This finds changes that nothing reports.
    /// </summary>
    public void Open() => GameLoop.Every(m_Clock, m_Round, SendChanges);

    /// <summary>Sends somebody's new status to everybody who knows them, half a second later.</summary>
    public void Change(int id)
    {
        if (!m_Changed.Add(id)) return;
        GameLoop.Start(async () =>
        {
            await m_Clock.Pause(m_Pause);
            m_Changed.Remove(id);
            int[] here = [.. AllKnownTo(id).Append(id).Where(m_Line.IsOnline)];
            if (here.Length > 0) Send(here, id);
        });
    }

    public IEnumerable<Table> TablesOf(int id) => m_Floor.Tables.Where(table => table.Seats.Of(id) is not null);

    /// <summary>Whether somebody sits at this table and a seat is free there, as those who know them see it.</summary>
    public bool HasSeatBeside(int id, string gameId) => Describe(id).roomStatusList.Exists(room => room.seatAvailable && room.gameId == gameId);

    /// <summary>Sends somebody's status to those of these players who know them.</summary>
    public void Send(IEnumerable<int> players, int about)
    {
        var buddy = ToBuddy(Describe(about));
        // A friend who comes online is already shown at their table, since the variables are sent first.
        m_Line.Send(players.Intersect(FriendsOf(about)), buddy.ToVariables(), buddy.ToOnline());
        foreach (var player in players.Intersect(AllKnownTo(about).Append(about)).Where(m_Line.IsOnline)) SendStatus(player, about);
    }

    /// <summary>Adds two people who have become friends to each other's buddy lists.</summary>
    public void Befriend(int one, int other)
    {
        m_Line.Send([one], ToBuddy(Describe(other)).ToAdded());
        m_Line.Send([other], ToBuddy(Describe(one)).ToAdded());
        SendStatus(one, other);
        SendStatus(other, one);
    }

    /// <summary>Removes two people who aren't friends any more from each other's buddy lists.</summary>
    public void Unfriend(int one, int other)
    {
        m_Line.Send([one], Buddy.ToRemoved($"{other}"));
        m_Line.Send([other], Buddy.ToRemoved($"{one}"));
        Part(one, [other]);
    }

    /// <summary>Sends a player the status of everybody online whom they know, and sends the player's status to all who know them.</summary>
    public void Greet(int player)
    {
        SendList(player, AllKnownTo(player).Where(IsOnline));
        Change(player);
    }

    /// <summary>
    /// Removes the status of people who don't know each other any more from their lists of users, since they get no further changes of it.
    /// Called when the player has left one of their circles, or has lost a friend.
    /// </summary>
    /// <param name="others">The people in that circle, or the friend. Those whom the player still knows are left out.</param>
    public void Part(int player, IEnumerable<int> others)
    {
        int[] strangers = [.. others.Except(AllKnownTo(player)).Where(other => other != player)];
        if (strangers.Length == 0) return;
        SendRemoval(player, strangers);
        foreach (var stranger in strangers.Where(m_Line.IsOnline)) SendRemoval(stranger, player);
    }

    private void SendStatus(int player, int about)
    {
        if (IsOnline(about)) SendList(player, [about]);
        else SendRemoval(player, about);
    }

    /// <summary>Removes people from a player's list of users. The player's own status follows, since it can't be in the same message.</summary>
    private void SendRemoval(int player, params int[] people)
    {
        m_Line.Send(player, PlayerStatusUpdate.NAME, new PlayerStatusUpdate
        {
            removeUser = true,
            userUpdateList = [.. people.Select(static id => new SFSGameServerUser { userId = id })],
        });
        SendList(player, []);
    }

    /// <summary>
    /// Sends a player the status of some people and their own. Without their own, some games would think that the player's application to a
    /// club has ended.
    /// </summary>
    private void SendList(int player, IEnumerable<int> people) => m_Line.Send(
        player, PlayerStatusUpdate.NAME, new PlayerStatusUpdate { userUpdateList = [.. people.Except([player]).Append(player).Select(Describe)] });

    private IEnumerable<int> CircleOf(int id) => Circles.SelectMany(circle => circle(id)).Distinct();

    private IEnumerable<int> AllKnownTo(int id) => FriendsOf(id).Union(CircleOf(id));

    private void SendBuddies(int player)
    {
        Buddy[] buddies = [.. FriendsOf(player).Select(friend => ToBuddy(Describe(friend)))];
        // Some games read the list only when a buddy comes online, so this is reported, too.
        m_Line.Send([player], [Buddy.ToList(buddies), .. buddies.Where(static buddy => buddy.IsOnline).Select(static buddy => buddy.ToOnline())]);
    }

    private Buddy ToBuddy(SFSGameServerUser user)
    {
        var isHere = IsOnline(user.userId);
        var variables = FriendVariables.Of(user).ToSocketObject();
        variables[Buddy.ONLINE] = isHere;
        return new($"{user.userId}", isHere ? user.userId : Buddy.OFFLINE, variables);
    }

    private SFSGameServerUser Describe(int id)
    {
        var person = m_People.Find(id);
        var user = new SFSGameServerUser
        {
            userId = id,
            nickname = person?.Name ?? "",
            level = person?.Level ?? 0,
            chips = person?.Chips ?? 0,
            roomStatusList =
            [
                .. TablesOf(id)
                    .Select(static table => Describe(
                        table.Id,
                        table.Kind,
                        table.IsPrivate,
                        table.Seats.HasRoom && !table.IsClosedTo(table.Seats.BuyIns.FirstOrDefault()),
                        table.Seats.BuyIns.FirstOrDefault())),
            ],
        };
        if (Villager.Find(id) is { } villager && m_Floor.Village.VillagerTableOf(villager) is { } outing)
            user.roomStatusList.Add(Describe(outing.Id, outing.Kind, isPrivate: false, outing.HasRoom, outing.Kind.MinBuyIn));
        Describing?.Invoke(user);
        return user;
    }

    private static SFSPlayerRoomData Describe(int table, TableKind kind, bool isPrivate, bool hasRoom, long buyIn) => new()
    {
        gameId = $"{table}",
        gameType = kind.Saloon,
        saloonId = kind.SaloonId,
        privacyLevel = isPrivate ? 1 : 0,
        seatAvailable = hasRoom,
        buyin = kind.IsForMoney ? 0 : buyIn,
    };

    private void SendChanges()
    {
        int[] known = [.. m_Line.Players.SelectMany(AllKnownTo).Distinct()];
        foreach (var stranger in m_LastSent.Keys.Except(known).ToArray()) m_LastSent.Remove(stranger);
        foreach (var id in known)
        {
            var now = IsOnline(id) && Describe(id) is var user ? $"{user.ToSocketObject()} {FriendVariables.Of(user).ToSocketObject()}" : "";
            if (m_LastSent.GetValueOrDefault(id) == now) continue;
            m_LastSent[id] = now;
            Send([.. AllKnownTo(id).Where(m_Line.IsOnline)], id);
        }
    }
}
