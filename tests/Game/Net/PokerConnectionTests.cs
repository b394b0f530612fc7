/*
 * Runs the table connection and the social connection against a scripted server, from the
 * handshake to lost lines and refused log-ins. The server passes each message it gets to its
 * Answer callback, where a test lets the client in, replies, or stays silent. What the table
 * connection reports is gathered as words in m_Heard, and what reached the server is read from its
 * Received list. FakeAccess takes the place of the check whether the network is back, so a test
 * decides when that news comes.
 */
using Quillfern.Engine;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net;
using Quillfern.GameBase.Net.Socket;
using Quillfern.GameBase.Social;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tests.Net;

public sealed class PokerConnectionTests : StageTest
{
    private readonly ScriptedServer m_Server = new();
    private readonly FakeAccess m_Access = new();
    private readonly PokerClientServerServiceComponent m_Connection;
    /// <summary>
    /// The words stay in the order of the events, so a test can compare the whole course. Tests
    /// that wait for a word a second time must clear the list first.
    /// </summary>
    private readonly List<string> m_Heard = [];

    public PokerConnectionTests()
    {
        // The log-in carries this token, so it is set before any test calls Init.
        UserManager.Instance.Information.Token = "secret";
        m_Connection = new() { UserID = 1001, RoomID = "501", ServerIP = m_Server.Address, Access = m_Access };
        Stage.Root.Add(new Node { Name = "Table", With = { m_Connection } });
        // These handlers are added before those of the tests, so a word is already in the list
        // when a test's own handler for the same event runs.
        m_Connection.OnRoomJoined += () => m_Heard.Add("joined");
        m_Connection.On<EmptyRecord>(TableCommands.INIT_ROOM, _ => m_Heard.Add("room"));
        m_Connection.On<PokerMoveData>(TableCommands.ON_MOVE, move => m_Heard.Add("move " + move.money));
        m_Connection.OnConnectionFailed += () => m_Heard.Add("failed");
        m_Connection.OnRestartGame += () => m_Heard.Add("restart");
        m_Connection.OnSfConnectionStateReport += state => m_Heard.Add(state.ToString());
    }

    [Fact]
    public void Leads_from_the_log_in_to_the_table()
    {
        SocketObject? login = null;
        // The log-in is only noted here. LetIn still has to accept it, or the client would never
        // reach the room.
        m_Server.Answer = (server, message) =>
        {
            if (message is SystemMessage { Action: SystemAction.Login } asked) login = asked.Payload;
            server.LetIn(message);
            if (message is ExtensionMessage { Command: TableRequest.READY_TO_SIT }) server.Send("initRoom", []);
        };
        // The table opens only when it hears that the player is ready, since the callback above
        // sends initRoom in reply to that request.
        m_Connection.OnRoomJoined += () => m_Connection.SendReady(2000, "Cash 1", "r3a0l1001", "501", autoTopoff: true);
        // The server ignores requests of players who have no seat yet, so this one waits. Then it is sent once.
        m_Connection.RequestToLeave();
        m_Connection.Init();
        Until(() => m_Server.Received.Any(static call => call.Command == TableRequest.LEAVE));

        Assert.Equal(["Online", "joined", "room"], m_Heard);
        // The whole text is compared, so a field that is added, dropped or moved shows up. Neutral
        // replaces only the version, which changes with the program.
        Assert.Equal("""{"zn":"Pokerzone","un":"","pw":"","p":{"userId":1001,"token":"secret","version":"0.0.0"}}""", Neutral(login!));
        Assert.Equal(
            [TableRequest.JOIN_ROOM, TableRequest.READY_TO_SIT, TableRequest.LEAVE],
            m_Server.Received.Select(static call => call.Command).Where(static command => command != TableRequest.PING_PONG));
        var ready = m_Server.Received.Single(call => call.Command == TableRequest.READY_TO_SIT);
        // Requests carry the number 7 by which the server knows the room, not the RoomID 501 that
        // the game was given.
        Assert.Equal((7, 2000, 1001), (ready.Room, ready.Payload.Long("buyin"), ready.Payload.Int("userId")));
        Assert.InRange(TimeManager.Instance.SfServerTime, 1_000_000, 1_020_000);

        static string Neutral(SocketObject payload)
        {
            payload.Object("p")!["version"] = "0.0.0";
            return payload.ToJson();
        }
    }

    [Fact]
    public void Pings_set_the_clock_and_keep_the_line_open()
    {
        m_Server.Answer = (server, message) =>
        {
            server.LetIn(message);
            if (message is not ExtensionMessage { Command: TableRequest.PING_PONG } ping) return;
            // The client's own time is sent back unchanged, and the server's time is set far from
            // the usual one, so that the clock can only have got it from a ping.
            var answer = new PingAnswer { ClientTime = ping.Payload.Double("clientTime"), ServerTime = 5e9, TokenUpdated = true };
            server.Send("pingPongResponds", answer.ToSocketObject());
        };
        var updated = 0;
        m_Connection.OnTokenUpdated += () => updated++;
        GoIn();
        // Each answer says that the token was updated, so three updates mean three answered pings.
        Until(() => updated == 3, 20);
        // The clock runs on after the last answer, so up to 10,000 above the given time is
        // accepted.
        Assert.InRange(TimeManager.Instance.SfServerTime, 5e9, 5e9 + 10_000);
        Assert.DoesNotContain("Disconnected", m_Heard);
    }

    [Fact]
    public void Only_messages_of_the_own_room_and_the_players_progress_count_and_a_broken_one_stops_no_other()
    {
        m_Connection.OnOther += (command, _) => m_Heard.Add(command);
        GoIn();
        m_Heard.Clear();
        // This move names another room and must be dropped. The one after it has the right room
        // but text in place of a number, which causes the one expected error.
        m_Server.Send("Move", new PokerMoveData { money = 1 }.ToSocketObject(), room: "502");
        m_Server.Send("Move", new SocketObject { ["money"] = "much" });
        // Messages without a room are dropped too, be it a known command or an unknown one. Only
        // the player's progress passes, and it reaches OnOther.
        m_Server.Send(new ExtensionMessage("Move", new PokerMoveData { money = 2 }.ToSocketObject()));
        m_Server.Send(new ExtensionMessage("neverHeardOf", []));
        m_Server.Send(new ExtensionMessage(MissionProgressData.DAILY, []));
        m_Server.Send("Move", new PokerMoveData { money = 3 }.ToSocketObject());
        // The third move is sent last. Once it is heard, all the messages before it have been
        // dealt with, so whatever is missing from the list was really dropped.
        Until(() => m_Heard.Contains("move 3"));
        Assert.Equal([MissionProgressData.DAILY, "move 3"], m_Heard);
        Expect(errors: 1);
    }

    [Theory]
    [InlineData(SystemAction.Handshake)]
    [InlineData(SystemAction.Login)]
    public void A_silent_server_is_tried_again_and_then_given_up(SystemAction silentAt)
    {
        m_Server.Answer = (server, message) =>
        {
            // Only the chosen step goes unanswered. With Login, the handshake still succeeds, so
            // the client hangs one step later.
            if (message is not SystemMessage system || system.Action != silentAt) server.LetIn(message);
        };
        m_Connection.Init();
        Until(() => m_Heard.Count > 0, 20);
        Assert.Equal(["failed"], m_Heard);
        // The failure is reported once, after the second connection, and not after each attempt.
        Assert.Equal(2, m_Server.Connections);
    }

    [Fact]
    public void A_request_made_during_the_second_attempt_waits_for_the_seat()
    {
        Envelope? held = null;
        m_Server.Answer = (server, message) =>
        {
            // The handshake of the second connection is kept back, which holds the client in the
            // middle of connecting while the request is made.
            if (server.Connections == 2 && message is SystemMessage { Action: SystemAction.Handshake }) held = message;
            else server.LetIn(message);
            // Only the second connection gets initRoom. If the first one got it too, the client
            // would stay there and never try again.
            if (server.Connections == 2 && message is ExtensionMessage { Command: TableRequest.JOIN_ROOM }) server.Send("initRoom", []);
        };
        m_Connection.Init();
        Until(() => m_Heard.Contains("joined"));
        // The table sends nothing after that, so the game connects again.
        Until(() => held is not null);
        // There is no seat at this moment, neither an old nor a new one. The request has to be
        // kept until initRoom arrives over the second connection.
        m_Connection.RequestToLeave();
        m_Server.LetIn(held!);
        Until(() => m_Server.Received.Any(static call => call.Command == TableRequest.LEAVE));
    }

    [Fact]
    public void A_server_that_is_not_there_or_refuses_is_a_failed_connection()
    {
        // The empty address makes the first connection fail. The same component is then used again
        // with a real server, so a failure must leave it fit for another Init.
        m_Connection.ServerIP = "";
        m_Connection.Init();
        Until(() => m_Heard.Count > 0, 20);

        m_Server.Answer = (server, message) =>
        {
            if (message is SystemMessage { Action: SystemAction.Login })
                server.Send(new SystemMessage(SystemAction.Login, new LoginAnswer { Refusal = LoginRefusal.Token }.ToSocketObject()));
            else server.LetIn(message);
        };
        m_Connection.ServerIP = m_Server.Address;
        m_Connection.Init();
        Until(() => m_Heard.Count > 1);
        Assert.Equal(["failed", "failed"], m_Heard);
        // The refusal's name has to show up in the error text, which tells this failure apart from
        // a server that can't be reached.
        Assert.Contains("Token", m_Connection.LastError);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_lost_table_is_restarted_when_the_server_is_back(bool isCut)
    {
        GoIn();
        m_Heard.Clear();
        // The table is lost even if the connection isn't cut, since this server doesn't answer pings.
        if (isCut) m_Server.Cut();
        // Losing the table makes the connection call Verify once. From then on it waits for news
        // about the network.
        Until(() => m_Access.Asked == 1, 10);
        // A move that comes after the loss must not be heard. The wait gives it, a second question
        // or an early restart the time to show up.
        m_Server.Send("Move", new PokerMoveData().ToSocketObject());
        Wait(5);
        Assert.Equal(["Disconnected"], m_Heard);
        Assert.Equal(1, m_Access.Asked);

        // This plays the part of the game, which removes the old table when it is told to restart.
        // Without it, the connection would in time report a failure, as the next test shows.
        m_Connection.OnRestartGame += m_Connection.DestroySelf;
        // Being offline is a change of state too, but only NetVerified may lead to the restart.
        m_Access.Announce(NetStatus.Offline);
        m_Access.Announce(NetStatus.NetVerified);
        Wait(1);
        Assert.Equal(["Disconnected", "restart"], m_Heard);
        Assert.True(m_Connection.IsDestroyed);
    }

    [Fact]
    public void A_table_that_nobody_restarts_is_reported_as_failed()
    {
        GoIn();
        m_Server.Cut();
        Until(() => m_Access.Asked == 1);
        m_Access.Announce(NetStatus.NetVerified);
        Wait(30);
        // Only the end of the list matters here, since joining and losing the table have left
        // their words before it.
        Assert.Equal(["restart", "failed"], m_Heard[^2..]);
        Assert.Equal(1, m_Access.Asked);
    }

    [Fact]
    public void A_request_made_right_before_the_connection_closes_is_still_sent()
    {
        GoIn();
        m_Connection.RequestToLeave();
        // The component is destroyed in the same breath, so the request has to leave during the
        // closing or not at all.
        m_Connection.DestroySelf();
        Until(() => m_Server.Received.Any(call => call.Command == TableRequest.LEAVE));
    }

    /// <summary>This server doesn't say that it knows numbered requests, so it would carry out a repeated one twice.</summary>
    [Fact]
    public void A_payment_is_answered_by_its_command_and_not_repeated_after_a_lost_line()
    {
        GoIn();
        var answered = 0;
        Rebuy();
        Until(() => Asked() == 1);
        // The answer bears no number. The Outbox knows it by the command that was named in Ask.
        m_Server.Send(TableCommands.ON_REBUY_ACTIVATED, []);
        Until(() => answered == 1);

        Rebuy();
        Until(() => Asked() == 2);
        m_Server.Cut();
        // GoIn waits for words that are still there from the first time. Without clearing them it
        // would go on before the new connection stands.
        m_Heard.Clear();
        GoIn();
        // This request serves as a marker. When it has arrived over the new line, a repeated
        // payment would have been counted with it.
        m_Connection.RequestToLeave();
        Until(() => m_Server.Received.Any(static call => call.Command == TableRequest.LEAVE));
        Assert.Equal(2, Asked());

        async void Rebuy()
        {
            // A lost request yields null and isn't counted, so only a real answer raises the
            // number.
            if (await Outbox.Instance.Ask(m_Connection, TableRequest.REBUY, [], answer: TableCommands.ON_REBUY_ACTIVATED) is not null) answered++;
        }

        int Asked() => m_Server.Received.Count(static call => call.Command == TableRequest.REBUY);
    }

    [Fact]
    public void Requests_about_the_own_club_go_to_its_room_and_others_to_the_zone()
    {
        var social = SocialLine(static (server, message) =>
        {
            if (message is not ExtensionMessage { Command: CommunityCommands.JOIN_ROOM }) return;
            server.Send(new RoomEntry(12, "3").ToJoined());
            // User 5 leaves room 12 right after the player has entered it. The line must keep the
            // room, as somebody else has left.
            server.Send(Leaves(5));
        });
        social.OnServerJoined += () => social.SendRequest([], CommunityCommands.JOIN_ROOM);
        social.Init();
        Until(() =>
        {
            // Both requests are sent again and again, because it isn't known when the answer to
            // the joining gets here. Until then, SAY can't go to room 12 yet, but APPLY must go to
            // the zone every time.
            social.SendRequest([], CommunityCommands.APPLY);
            social.SendRequest([], CommunityCommands.SAY);
            return m_Server.Received.Any(static call => call is { Command: CommunityCommands.SAY, Room: 12 });
        });
        Assert.All(m_Server.Received.Where(static call => call.Command == CommunityCommands.APPLY), static call => Assert.Equal(ExtensionMessage.ZONE, call.Room));

        // Until now, only somebody else has left the room.
        m_Server.Send(Leaves(0));
        Until(() =>
        {
            social.SendRequest([], CommunityCommands.SAY);
            return m_Server.Received.Last(static call => call.Command == CommunityCommands.SAY).Room == ExtensionMessage.ZONE;
        });

        static SystemMessage Leaves(int user) => new(SystemAction.UserLeavesRoom, new() { ["r"] = 12, ["u"] = user });
    }

    /// <summary>This server sends the message back, but doesn't say that it is done.</summary>
    [Fact]
    public void An_invitation_goes_to_the_buddy_and_needs_no_answer()
    {
        var receiver = 0;
        var social = SocialLine((server, message) =>
        {
            // The list links player 1002 with the number 7. It goes out before the server says
            // that the zone is joined, so the line knows the buddy by the time the invitation is
            // made.
            if (message is SystemMessage { Action: SystemAction.Login }) server.Send(Buddy.ToList([new("1002", 7, [])]));
            if (message is not BuddyMessage said) return;
            receiver = said.Receiver;
            server.Send(said with { Sender = 8 });
        });
        Task<Answers?>? answer = null;
        social.OnServerJoined += () => answer = Outbox.Instance.Ask(
            social, FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = 1002, gameId = "501" }.ToSocketObject());
        social.Init();
        // The recipient 1002 has been turned into receiver 7, and the request is over although
        // nothing but its own copy came back.
        Until(() => answer is { IsCompleted: true, Result: not null } && receiver == 7);
    }

    public override void Dispose()
    {
        // The stage and its connections go first, while the server is still there.
        base.Dispose();
        m_Server.Dispose();
    }

    /// <summary>Makes a social connection, and a server that accepts it.</summary>
    /// <param name="answer">Called for each message that the server gets.</param>
    private SocialClientServerServiceComponent SocialLine(Action<ScriptedServer, Envelope> answer)
    {
        var social = new SocialClientServerServiceComponent { UserID = 1001, ServerIP = m_Server.Address, Access = m_Access };
        Stage.Root.Add(new Node { With = { social } });
        m_Server.Answer = (server, message) =>
        {
            // The order counts: the client is let in, then the test's own messages go out, and
            // only then the news that the zone or the server is joined. The caller adds its
            // handlers and calls Init itself.
            server.LetIn(message);
            answer(server, message);
            if (message is SystemMessage { Action: SystemAction.Login }) server.Send(SocialCommands.ON_ZONE_JOINED, []);
            if (message is ExtensionMessage { Command: SocialCommands.JOIN_SERVER }) server.Send(SocialCommands.ON_SERVER_JOINED, []);
        };
        return social;
    }

    /// <summary>
    /// Brings the table connection to an open table. It needs a server that lets the client in, and
    /// an m_Heard without the words of an earlier visit. The initRoom is sent only after the
    /// joining, as the connection wouldn't have the room before.
    /// </summary>
    private void GoIn()
    {
        m_Connection.Init();
        Until(() => m_Heard.Contains("joined"));
        m_Server.Send("initRoom", []);
        Until(() => m_Heard.Contains("room"));
    }

    private sealed class FakeAccess : IAccess, IReachability
    {
        public int Asked { get; private set; }
        public IReachability Reachability => this;
        public bool IsTokenExpired => false;
        public NetStatus Status { get; private set; }
        public Event<NetStatus> StatusChanged { get; } = new();

        public void CheckTokenExpired() { }
        /// <summary>
        /// Only counts the question. The answer comes when a test calls Announce, so nothing
        /// restarts by itself.
        /// </summary>
        public void Verify() => Asked++;

        public void Announce(NetStatus status)
        {
            // The status is set before the event is raised, so a listener that reads Status finds
            // the new value.
            Status = status;
            StatusChanged.Raise(status);
        }
    }
}
