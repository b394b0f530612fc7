using Quillfern.Protocol.Social;
using Quillfern.Server.Catalogue;
using Quillfern.Server.Core;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Social;

/// <summary>Tells players who of those they know is here, and at which tables.</summary>
public sealed class Presence
{
    /// <summary>Some things change several times in a moment, and are told once.</summary>
    private static readonly TimeSpan m_Pause = TimeSpan.FromSeconds(0.5);

    /// <summary>Villagers come and go by themselves, purses grow and tables fill, which is noticed after so long.</summary>
    private static readonly TimeSpan m_Round = TimeSpan.FromSeconds(15);

    private readonly HashSet<int> m_Changed = [];

    /// <summary>What was told last of everybody whom a player knows who is here.</summary>
    private readonly Dictionary<int, string> m_Told = [];
    private readonly SocialLine m_Line;
    private readonly People m_People;
    private readonly Floor m_Floor;
    private readonly ServerClock m_Clock;

    public Presence(SocialLine line, People people, Floor floor, ServerClock clock)
    {
        (m_Line, m_People, m_Floor, m_Clock) = (line, people, floor, clock);
        floor.SeatChanged += Change;
        line.Joined += Greet;
        line.Left += Change;
    }

    /// <summary>Who knows whom: friends, club mates. It holds both ways.</summary>
    public List<Func<int, IEnumerable<int>>> Circles { get; } = [];

    /// <summary>Lets features add what they know of somebody before he is told of.</summary>
    public event Action<SFSGameServerUser>? Describing;

    public bool IsOnline(int id) => Villager.Find(id) is { } villager ? m_Floor.Village.IsHere(villager) : m_Line.IsOnline(id);

    /// <summary>Looks after everybody from now on.</summary>
    public void Open() => GameLoop.Every(m_Clock, m_Round, FollowAll);

    /// <summary>Somebody has come, gone, sat down, got up, or is somebody else in the eyes of those who know him.</summary>
    public void Change(int id)
    {
        if (!m_Changed.Add(id)) return;
        GameLoop.Start(async () =>
        {
            await Task.Delay(m_Pause);
            m_Changed.Remove(id);
            int[] here = [.. CircleOf(id).Append(id).Where(m_Line.IsOnline)];
            if (here.Length > 0) Send(here, id);
        });
    }

    public IEnumerable<Table> TablesOf(int id) => m_Floor.Tables.Where(table => table.Seats.Of(id) is not null);

    /// <summary>Tells some players how it stands with somebody.</summary>
    public void Send(IEnumerable<int> players, int about)
    {
        var isHere = IsOnline(about);
        m_Line.Send(players, PlayerStatusUpdate.NAME, new PlayerStatusUpdate
        {
            removeUser = !isHere,
            userUpdateList = [isHere ? Describe(about) : new() { userId = about }],
        });
    }

    /// <summary>Tells a player of everybody whom he knows, and them of him.</summary>
    public void Greet(int player)
    {
        m_Line.Send(
            player, PlayerStatusUpdate.NAME, new PlayerStatusUpdate { userUpdateList = [.. CircleOf(player).Where(IsOnline).Append(player).Select(Describe)] });
        Change(player);
    }

    private IEnumerable<int> CircleOf(int id) => Circles.SelectMany(circle => circle(id)).Distinct();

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
                        table.Seats.HasRoom && !table.IsClosedTo(table.Seats.BuyIns.FirstOrDefault()))),
            ],
        };
        if (Villager.Find(id) is { } villager && m_Floor.Village.VillagerTableOf(villager) is { } outing)
            user.roomStatusList.Add(Describe(outing.Id, outing.Kind, isPrivate: false, outing.HasRoom));
        Describing?.Invoke(user);
        return user;
    }

    private static SFSPlayerRoomData Describe(int table, TableKind kind, bool isPrivate, bool hasRoom) => new()
    {
        gameId = $"{table}",
        gameType = kind.Saloon,
        saloonId = kind.SaloonId,
        privacyLevel = isPrivate ? 1 : 0,
        seatAvailable = hasRoom,
    };

    private void FollowAll()
    {
        int[] known = [.. m_Line.Players.SelectMany(CircleOf).Distinct()];
        foreach (var stranger in m_Told.Keys.Except(known).ToArray()) m_Told.Remove(stranger);
        foreach (var id in known)
        {
            var now = IsOnline(id) ? Describe(id).ToSocketObject().ToJson() : "";
            if (m_Told.GetValueOrDefault(id) == now) continue;
            m_Told[id] = now;
            Send(CircleOf(id).Where(m_Line.IsOnline), id);
        }
    }
}
