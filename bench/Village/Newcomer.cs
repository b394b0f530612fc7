/*
 * Lives a player's minutes on a test server and counts how the others approach them. Come logs in
 * and joins the social line, Found creates a club, and Spend repeats one round: news, letters, a
 * hand if at a table, then the server's clock moves on. Sit and GetUp own the table connection,
 * which is null while the player walks. The people met at tables decide both who is invited to the
 * club and which visits count. After Leave, ComeBack has to open a new social line before Spend
 * can go on.
 */
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Profiles;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Poker.Tables;
using Quillfern.Shared.Players;

namespace Quillfern.Neighbours;

/// <summary>A player who plays a hand a minute, leaves the tables now and then, and accepts every friend request.</summary>
internal sealed class Newcomer : IDisposable
{
    /// <summary>
    /// The player gets up after hand 25. Eight minutes without a table pass, and in the ninth they
    /// look for one.
    /// </summary>
    private const int HANDS = 25, MINUTES_OF_A_WALK = 8;
    private const long BUY_IN = 5_000;

    private readonly ServerProcess m_Server;
    private readonly HttpPlayer m_Player;
    /// <summary>
    /// Sit adds whoever shares a table to the first set. GetUp adds to the second, so that nobody
    /// is invited to the club twice.
    /// </summary>
    private readonly HashSet<int> m_Met = [], m_Invited = [];
    private SocialPlayer m_Line;
    private TablePlayer? m_Table;
    /// <summary>
    /// Stays 0 until Found has stored the new club's number.
    /// </summary>
    private int m_Club;

    private Newcomer(ServerProcess server, HttpPlayer player) => (m_Server, m_Player, m_Line) = (server, player, new(server.Address, player));

    public int Requests { get; private set; }
    /// <summary>
    /// Counts each invitation to a game, even one that isn't accepted.
    /// </summary>
    public int Calls { get; private set; }

    /// <summary>How often a friend was really at the table to which they had invited the player.</summary>
    public int Visits { get; private set; }
    public int Applicants { get; private set; }
    /// <summary>
    /// Counts joins to the club only by players whom this one had invited.
    /// </summary>
    public int Guests { get; private set; }

    public static async Task<Newcomer> Come(ServerProcess server)
    {
        var player = server.NewPlayer();
        await player.LogIn();
        var newcomer = new Newcomer(server, player);
        await newcomer.m_Line.Join();
        return newcomer;
    }

    /// <summary>
    /// The account is raised to level 5, the plan's own minimum, before the club is asked for. Its
    /// number is known only from the message that confirms it.
    /// </summary>
    public async Task Found()
    {
        await m_Server.Switch($$"""{"switch":"account","userId":{{m_Player.Id}},"level":5,"gold":100}""");
        await m_Line.Ask(CommunityCommands.CREATE, new CommunityPlan
        {
            Name = "Newcomers",
            Description = "We have just begun.",
            Type = CommunityType.InviteOnly,
            MinimumLevel = 5,
            LocationId = 1,
            Badge = new(1, 21, 46, 61),
        });
        m_Club = (await m_Line.Wait<CommunityCreateData>(CommunityCommands.CREATED)).CommunityId;
    }

    public async Task Spend(int minutes)
    {
        var (hands, walked) = (0, 0);
        for (var minute = 0; minute < minutes; minute++)
        {
            // News comes first, so an invitation accepted here leads to a hand in the same minute.
            foreach (var news in await News()) await Handle(news);
            await ReadLetters();
            // Walked grows only while there is no table. If none is found, it starts again at 0
            // and another walk follows.
            if (m_Table is null && ++walked > MINUTES_OF_A_WALK) (hands, walked) = (0, await Sit(new() { ["locationId"] = 1001, ["buyin"] = BUY_IN }));
            if (m_Table is not null) await Play();
            if (m_Table is not null && ++hands >= HANDS) await GetUp();
            // Moves the server's clock, so a minute of this life doesn't take a real one.
            await m_Server.Switch("""{"switch":"clock","forwardSeconds":60}""");
        }
        await GetUp();
    }

    public void Leave() => m_Line.Dispose();

    /// <summary>
    /// Leave has disposed the old line, so a new one is made after a fresh log-in.
    /// </summary>
    public async Task ComeBack()
    {
        await m_Player.LogIn();
        m_Line = new(m_Server.Address, m_Player);
        await m_Line.Join();
    }

    public async Task<int> CountVillagersInClub() =>
        (await m_Player.Ask(new CommunityGetProfileRequestData { CommunityId = m_Club })).Community!.Members.Count(member => member.UserId != m_Player.Id);

    public void Dispose()
    {
        m_Table?.Dispose();
        m_Line.Dispose();
        m_Player.Dispose();
    }

    /// <summary>Returns the messages that have arrived over the social connection since the last call.</summary>
    private async Task<ExtensionMessage[]> News()
    {
        // The count is taken before the ping, and its answer marks the end of reading, so this
        // returns even when there is no news.
        var from = m_Line.Received.Count;
        await m_Line.Ask(TableRequest.PING_PONG, new PingRequest());
        await m_Line.Wait(TableCommands.ON_PING_PONG);
        return [.. m_Line.Received.Skip(from)];
    }

    private async Task Handle(ExtensionMessage news)
    {
        if (news.Command == FriendEvents.GAME_INVITE) await AcceptInvite(news.Payload.Int("sender"), news.Payload.Text("gameId"));
        // Ends here for anything but a club message with content, such as the invitation handled
        // above.
        if (news.Command != CommunityCommands.SAID || SocketRecord.Read<ClubMessage>(news.Payload).Message is not { } line) return;
        if (line.Type == MessageType.RequestJoin)
        {
            Applicants++;
            await m_Line.Ask(CommunityCommands.HANDLE_APPLICATION, new HandleApplication { ApplyingUserId = (int)line.Sender, IsAccepted = true });
        }
        else if (line.Type == MessageType.PlayerJoined && m_Invited.Contains((int)line.Sender)) Guests++;
    }

    private async Task AcceptInvite(int sender, string gameId)
    {
        Calls++;
        // The player accepts invitations to cash tables only.
        var table = m_Line.Friend(sender)?.roomStatusList.Find(room => room.gameId == gameId);
        // An unknown friend, a room missing from their list or a table of another kind ends here,
        // and the player stays where they were.
        if (CashKind.All.FirstOrDefault(kind => kind.SaloonId == table?.saloonId) is not { } kind) return;
        // The old table has to be given up first, because Sit overwrites m_Table without disposing
        // it.
        await GetUp();
        await Sit(new() { ["id"] = gameId, ["buyin"] = kind.MinBuyIn });
        // Having met the sender isn't enough, as that may have been at an earlier table. The
        // sender must also be seated in the room data of this one. Without a table, nothing is
        // counted.
        if (m_Met.Contains(sender) && m_Table?.Received.Any(message => message.Command == TableCommands.INIT_ROOM
            && SocketRecord.Read<PokerRoomData>(message.Payload).playerData.Exists(seated => seated.UserID == sender)) == true) Visits++;
    }

    private async Task ReadLetters()
    {
        foreach (var letter in (await m_Player.Ask(new GetNotifications())).Notifications.Where(static letter => letter.Type == FriendNotices.REQUEST))
        {
            Requests++;
            await m_Player.Ask(new AcceptRequest { Id = letter.Id });
        }
    }

    /// <summary>Goes to a table and sits down, if there is a seat.</summary>
    /// <returns>The new count of the minutes since the player left a table, which is always 0.</returns>
    private async Task<int> Sit(System.Text.Json.Nodes.JsonObject where)
    {
        var game = (await m_Player.Ask("poker/play-game", where)).Int("id");
        // Number 0 means that no game was found; m_Table then stays null, which callers check.
        if (game == 0) return 0;
        m_Table = new(m_Server.Address, m_Player);
        var room = await m_Table.Sit(game, topsOff: true);
        m_Met.UnionWith(room.playerData.Select(static seated => seated.UserID).Where(id => id != m_Player.Id));
        return 0;
    }

    /// <summary>Stays in the hand as long as that costs little.</summary>
    private async Task Play()
    {
        // Reads on until the winnings are divided, and acts only on the player's own turn. With
        // 400 in the pot, a call of 100 is paid and one of 101 folds.
        while (await m_Table!.NextCall() is var message && message.Command != TableCommands.ON_DEVIDE_WINNINGS)
            if (message.Command == TableCommands.ON_TURN_START
                && SocketRecord.Read<PokerTurnStartData>(message.Payload) is var turn && turn.ServerSeatIndex == m_Table.Seat)
                await m_Table.Act(turn.CallAmount <= turn.PotAmount / 4 ? PokerPlayer.Action.CALL : PokerPlayer.Action.FOLD);
    }

    /// <summary>Leaves the table, and invites a player without a club on the way.</summary>
    private async Task GetUp()
    {
        if (m_Table is null) return;
        await m_Table.Ask(TableRequest.LEAVE);
        await m_Table.Ping();
        m_Table.Dispose();
        // Null tells Spend that the walk has begun.
        m_Table = null;
        foreach (var met in m_Met.Except(m_Invited).ToArray())
        {
            // Members of a club are passed over but not remembered, so they are looked up again
            // next time. A missing team counts as none. The first player without one is invited,
            // and the search ends.
            if ((await m_Player.Ask(new GetProfile { UserId = met })).Profile!.All.Member("user").Int("teamId", -1) > 0) continue;
            m_Invited.Add(met);
            await m_Line.Ask(CommunityCommands.INVITE, new InviteForCommunity { ReceiverId = met });
            return;
        }
    }
}
