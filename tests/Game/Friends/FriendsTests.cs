using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.CatchingUp;
using Quillfern.Game.Chat;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.Game.Lessons;
using Quillfern.Game.Notices;
using Quillfern.Game.Profiles;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Members;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Shared.Players;

namespace Quillfern.Game.Tests.Friends;

public sealed class FriendsTests : GameTest
{
    [Fact]
    public void A_friend_found_by_code_is_seen_where_they_play_and_joined_there()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Assert.Equal(8, Neighbour.Finish(() => bo.Player.Ask("config/get-game-data")).Member("user").Text("referrerKey").Length);
        Server.Ask(server => server.Database.Execute($"UPDATE friend_code SET code = 'FERNLL23' WHERE player = {bo.Id}"));
        Click("FriendsButton");
        var line = Stage.Root.Find<TextField>().Single(field => field.Name == "CodeField");
        line.Value = "nobody";
        Click("AddFriendButton");
        Until(() => Shows("Nobody has this code"), "word of the mistake", 5);
        Click("OkButton");
        Assert.Equal("nobody", line.Value);
        // The 1 and the i both count as an L, which looks like them.
        line.Value = "fern1i23";
        Server.Switch("""{"switch":"hold","path":"notification/send-friend-request"}""");
        Click("AddFriendButton");
        // The player writes the next code before the server has answered.
        line.Value = "another";
        Server.Switch("""{"switch":"release","path":"notification/send-friend-request"}""");
        Until(() => PopupManager.Instance.IsPopupOpen<MessagePopup>(), "word of the request", 5);
        Assert.True(Shows(bo.Name));
        Assert.Equal("another", line.Value);

        // The message about the request closes by itself when the request is accepted.
        var request = bo.Ask(new GetNotifications()).Notifications.Single(static letter => letter.Type == FriendNotices.REQUEST);
        Assert.True(bo.Ask(new AcceptRequest { Id = request.Id }).IsDone);
        Until(() => Shows("Online") && !PopupManager.Instance.IsPopupOpen<MessagePopup>(), "the friend in the list", 3);
        Assert.Equal([User.UserID], bo.Ask(new GetFriendList()).FriendsList.Select(friend => (long)friend.UserId));

        var game = bo.Sit();
        Click("JoinFriendButton");
        Click("JoinTableButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
        Assert.Equal($"{game}", GamesController.Instance.Active!.GameId);
    }

    [Theory]
    [InlineData("BoardButton")]
    [InlineData("VaultButton")]
    public void A_player_joins_a_friend_directly_from_the_board_and_the_vault(string place)
    {
        Begin();
        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{bo.Id}}}""");
        var game = bo.Sit();
        Click(place);
        Click("FriendsButton");
        Click("JoinFriendButton");
        Click("JoinTableButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
        Assert.Equal($"{game}", GamesController.Instance.Active!.GameId);
        Assert.Null(PopupManager.Instance.Top);
    }

    [Fact]
    public void The_vault_closes_when_the_player_follows_a_friend_from_one_table_to_another()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        var game = bo.Sit();
        SitDownAt(new(FriendStatus.TournamentOf(4001)!, 2_000));
        Click("VaultButton");
        Neighbour.Finish(() => bo.Line.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{game}" }));
        Click("AnswerButton");
        Click("JoinTableButton");
        Until(() => GamesController.Instance.Active?.GameId == $"{game}", "the friend's table", 20);
        Assert.Null(PopupManager.Instance.Top);
    }

    [Fact]
    public void A_friend_s_table_above_the_player_s_level_is_offered_only_where_it_can_be_bought()
    {
        Server.Switch("""{"switch":"table","saloonId":1001,"level":3}""");
        Begin();
        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"account","userId":{{bo.Id}},"level":4,"chips":500000}""");
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{bo.Id}}}""");
        bo.Sit();
        Click("FriendsButton");
        Until(() => Shows("At a cash table"), "the friend at his table", 10);
        Assert.Null(Reachable("JoinFriendButton"));
        Assert.True(Shows("Opens at level 3"));
        Neighbour.Finish(() => bo.Table!.Ask(TableRequest.LEAVE));

        var game = bo.Sit(location: 2002, buyIn: 50_000);
        Click("JoinFriendButton");
        Until(() => Shows($"{bo.Name} is waiting at"), "why he can't follow yet", 5);
        Click("OkButton");
        Hear("Many sit down, and one goes home with the cup");
        Click("BuyUnlockButton");
        Click("YesButton");
        Until(() => User.HalvestraMoney == 60, "the price", 10);
        Click("PlayButton");
        Until(() => GamesController.Instance.Active?.GameId == $"{game}", "the friend's table", 20);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void No_board_money_is_taken_for_a_table_whose_seat_beside_a_friend_has_gone(bool isTaken)
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        Begin();
        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"account","userId":{{bo.Id}},"level":4,"chips":500000}""");
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{bo.Id}}}""");
        bo.Sit(location: 2002, buyIn: 50_000);
        Click("FriendsButton");
        Click("JoinFriendButton");
        Click("OkButton");
        Hear("Many sit down, and one goes home with the cup");
        Click("BuyUnlockButton");
        Until(() => Reachable("YesButton") is not null, "the question", 5);
        if (isTaken) Server.Switch("""{"switch":"bots","perTable":8,"delay":0}""");
        else Neighbour.Finish(() => bo.Table!.Ask(TableRequest.LEAVE));
        Until(() => Shows(isTaken ? "The table is full" : $"{bo.Name} has left") && !PopupManager.Instance.IsPopupOpen<DecisionPopup>(), "the end of the question", 30);
        Assert.Equal(100, User.HalvestraMoney);
    }

    [Fact]
    public void The_player_reads_once_that_a_friend_has_passed_them_in_the_league()
    {
        Begin();
        PutNewsAway();
        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"league","userId":{{User.UserID}},"leagueIndex":0,"rankIndex":1,"points":3}""");
        Server.Switch($$"""{"switch":"league","userId":{{bo.Id}},"leagueIndex":0,"rankIndex":1,"points":74}""");
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{bo.Id}}}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Until(() => FriendsManager.Instance.GetFriend(bo.Id) is { League.RankIndex: 1 }, "the friend", 5);
        Assert.False(Shows("has climbed past you"));
        // The friend's league data change, as after a won hand.
        Server.Switch($$"""{"switch":"league","userId":{{bo.Id}},"leagueIndex":0,"rankIndex":2,"points":9}""");
        bo.Sit();
        Until(() => Shows("has climbed past you to Copper III"), "the news", 30);
        Until(() => !Shows("has climbed past you"), "its end", 15);
        bo.Table!.Dispose();
        Wait(5);
        Assert.False(Shows("has climbed past you"));
    }

    [Fact]
    public void The_list_follows_a_friend_who_changes()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{bo.Id}}}""");
        Click("FriendsButton");
        Until(() => Shows(bo.Name), "the friend", 5);
        Assert.True(bo.Ask(new ChangeCharacter { Nickname = "Bo Ashgrove" }).NameAllowed);
        Until(() => Shows("Bo Ashgrove") && !Shows(bo.Name), "his new name", 10);
        var face = AvatarManager.Instance.ItemAvatarList.First(avatar =>
            avatar.IsEverybodys && avatar.ImageUrl != FriendsManager.Instance.GetFriend(bo.Id)!.Avatar);
        Assert.True(bo.Ask(new SelectAvatar { ItemId = face.ItemId }).Success);
        Until(() => FriendsManager.Instance.GetFriend(bo.Id)!.Avatar == face.ImageUrl, "his new face", 10);
        Assert.Equal(PlayerPictures.Of(bo.Id, face.ImageUrl), Stage.Root.Find($"Friend {bo.Id}")!.Find<Portrait>().Single().Picture);
        Server.Switch($$"""{"switch":"give","userId":{{bo.Id}},"type":"xp","value":800}""");
        Until(() => FriendsManager.Instance.GetFriend(bo.Id) is { Level: 4, Chips: > 50_000 } && Shows("56,000"), "his new level", 10);
    }

    [Fact]
    public void A_friend_request_can_not_be_sent_twice_or_to_a_friend()
    {
        Begin();
        using var bo = new Neighbour(Server);
        foreach (var isFirst in (bool[])[true, false])
        {
            PopupManager.Instance.Show(new PlayerToSee(bo.Id));
            Until(() => Reachable("warningButton") is not null, "his profile", 10);
            Assert.Equal(isFirst, Reachable("MainTool") is not null);
            if (!isFirst) continue;
            Click("MainTool");
            Click("OkButton");
            PopupManager.Instance.Hide<PlayersProfilePopup>();
        }

        using var cleo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"hold","command":"{{FriendEvents.ON_UPDATED}}"}""");
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{cleo.Id}}}""");
        _ = FriendsManager.Instance.SendFriendRequest(cleo.Id);
        Until(() => Shows("You are already friends"), "word of it", 10);
        Until(() => FriendsManager.Instance.IsFriend(cleo.Id), "the friend", 10);
    }

    /// <summary>There is no such player, as far as the server says.</summary>
    [Fact]
    public void A_refused_request_from_a_profile_mentions_no_code()
    {
        Begin();
        _ = FriendsManager.Instance.SendFriendRequest(-5);
        Until(() => ShowsKey("FRIEND_REQUEST_IMPOSSIBLE"), "the refusal", 10);
    }

    [Fact]
    public void An_open_letter_shows_a_friends_new_name_and_the_end_of_the_friendship()
    {
        Begin();
        PutNewsAway();
        using var bo = new Neighbour(Server);
        using var cleo = new Neighbour(Server);
        Assert.True(cleo.Ask(new SendFriendRequest { Code = FriendsManager.Instance.ReferrerKey }).IsDone);
        Befriend();
        Until(() => ServerNotices.Instance.Of(FriendNotices.REQUEST).Count > 0, "the request", 10);
        PopupManager.Instance.Show(new ChatOpening(MessagingManager.Instance.GetChat(bo.Id, Channel.Private)));
        Until(() => Shows(bo.Name), "the letter", 5);
        Line().Value = "Half a line";
        Assert.True(bo.Ask(new ChangeCharacter { Nickname = "Bo Ashgrove" }).NameAllowed);
        Assert.True(cleo.Ask(new ChangeCharacter { Nickname = "Cleo Ashgrove" }).NameAllowed);
        Until(() => Shows("Bo Ashgrove") && !Shows(bo.Name), "his new name", 10);
        Assert.Equal("Half a line", Line().Value);
        Until(() => ServerNotices.Instance.Of(FriendNotices.REQUEST).Single().User.Name == "Cleo Ashgrove", "her new name", 10);
        var letter = ServerNotices.Instance.Of(FriendNotices.REQUEST).Single();
        var face = AvatarManager.Instance.ItemAvatarList.First(avatar => avatar.IsEverybodys && avatar.ImageUrl != letter.User.AvatarURL);
        Assert.True(cleo.Ask(new SelectAvatar { ItemId = face.ItemId }).Success);
        Until(() => ServerNotices.Instance.Of(FriendNotices.REQUEST).Single().User.AvatarURL == face.ImageUrl, "her new face", 10);
        Assert.Equal(face.ItemId, ServerNotices.Instance.Of(FriendNotices.REQUEST).Single().User.AvatarID);

        bo.Ask(new DeleteFriend { FriendId = (int)User.UserID });
        Until(() => Shows("You aren't friends any more"), "the end", 10);
        Click("OkButton");

        // The player who ends the friendship gets no letter about it.
        Befriend();
        PopupManager.Instance.Show(new ChatOpening(MessagingManager.Instance.GetChat(bo.Id, Channel.Private)));
        _ = FriendsManager.Instance.RemoveFriend(bo.Id);
        Until(() => !FriendsManager.Instance.IsFriend(bo.Id), "the end", 10);
        Wait(1);
        Assert.Null(MessagingManager.Instance.FindChat(bo.Id, Channel.Private));
        Assert.False(PopupManager.Instance.IsPopupOpen<MessagePopup>());

        TextField Line() => Stage.Root.Find<TextField>().Single(static field => field.Name == "ChatField");

        void Befriend()
        {
            Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{bo.Id}}}""");
            Until(() => FriendsManager.Instance.IsFriend(bo.Id), "the friendship", 10);
        }
    }

    [Fact]
    public void The_list_shows_what_a_friend_is_doing()
    {
        Begin();
        var tables = TournamentManager.Instance.Tournaments;
        var cup = tables.First(static table => table is { Type: TournamentType.SitNGo, IsTutorial: false });
        Assert.Equal("Lesson: The first hand", Words(tables.First(static table => table.IsTutorial), 0));
        Assert.Equal($"{Text.Key(cup.LanguageKeyName)}", Words(cup, 0));
        var blackjack = tables.First(static table => table.Type == TournamentType.Blackjack);
        Assert.Equal(("Playing blackjack", "At a private table"), (Words(blackjack, 0), Words(blackjack, 1)));

        string Words(Tournament table, int privacy) => $"{new FriendStatus(new SFSGameServerUser
        {
            roomStatusList = [new SFSPlayerRoomData { saloonId = table.SaloonId, gameType = TypeOf(table), privacyLevel = privacy }],
        }).Words}";

        static string TypeOf(Tournament table) =>
            table.Type switch { TournamentType.SitNGo => SaloonTypes.SIT_N_GO, TournamentType.Blackjack => SaloonTypes.BLACKJACK, _ => SaloonTypes.CASH_GAME };
    }

    [Fact]
    public void Players_can_join_a_friends_blackjack_table()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{bo.Id}}}""");
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.Blackjack).First(static table => !table.Locked);
        using var seat = new TablePlayer(Server.Address, bo.Player, "Blackjackzone");
        var game = Neighbour.Finish(async () =>
        {
            var id = (await bo.Player.Ask(
                "blackjack/play-game-qf", new() { ["locationId"] = table.SaloonId, ["id"] = "", ["buyin"] = table.MinBuyin, ["privacyLevel"] = 0 })).Text("id");
            await seat.Enter(int.Parse(id));
            await seat.Ask(TableRequest.READY_TO_PLAY, new ReadyToPlay());
            await seat.Wait(TableCommands.INIT_ROOM);
            return id;
        });
        Click("FriendsButton");
        Click("JoinFriendButton");
        Click("JoinTableButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
        Assert.Equal((game, TournamentType.Blackjack), (GamesController.Instance.Active!.GameId, GamesController.Instance.Active.Tournament.Type));
    }

    [Fact]
    public void Players_can_join_a_friend_who_is_waiting_for_a_cup()
    {
        Begin();
        Server.Switch("""{"switch":"bots","perTable":0}""");
        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{bo.Id}}}""");
        var game = bo.Sit(location: 2001);
        Click("FriendsButton");
        Click("JoinFriendButton");
        Hear("Many sit down, and one goes home with the cup");
        Click("PlayButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
        Assert.Equal($"{game}", GamesController.Instance.Active!.GameId);
    }

    [Fact]
    public void Friend_requests_are_listed_first_and_an_invitation_can_be_accepted()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Assert.True(bo.Ask(new SendFriendRequest { Code = FriendsManager.Instance.ReferrerKey }).IsDone);
        Until(() => Shows("would like to be your friend"), "the letter", 10);
        Click("FriendsButton");
        // Other servers don't report that the list of friends has changed.
        Server.Switch($$"""{"switch":"hold","command":"{{FriendEvents.ON_UPDATED}}","userId":{{User.UserID}}}""");
        Click("AcceptRequestButton");
        Until(() => FriendsManager.Instance.IsFriend(bo.Id), "the friendship", 3);

        var game = bo.Sit();
        Neighbour.Finish(() => bo.Line.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{game}" }));
        Until(() => Shows($"{bo.Name} invites you to the table"), "the call", 3);
        // Pembrik is still flying in.
        Wait(1);
        Click("AnswerButton");
        Until(() => PopupManager.Instance.IsPopupOpen<CashGameFriendInvitationPopup>(), "the chair", 3);
    }

    /// <summary>Other servers don't report that the list of friends has changed.</summary>
    [Fact]
    public void A_new_buddy_brings_a_new_list_of_friends_even_if_they_were_friends_before()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"hold","command":"{{FriendEvents.ON_UPDATED}}","userId":{{User.UserID}}}""");
        for (var i = 0; i < 2; i++)
        {
            BecomeFriends(bo);
            var parting = FriendsManager.Instance.RemoveFriend(bo.Id);
            Until(() => parting.IsCompleted && !FriendsManager.Instance.IsFriend(bo.Id), "the end of the friendship", 10);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_letter_about_a_new_friend_comes_unless_the_friends_have_written_to_each_other_meanwhile(bool haveWritten)
    {
        Begin();
        PutNewsAway();
        using var bo = new Neighbour(Server);
        PopupManager.Instance.Show(new FriendList());
        BecomeFriends(bo);
        if (haveWritten)
            Server.Switch($$"""{"switch":"say","from":{{bo.Id}},"to":{{User.UserID}},"type":{{(int)MessageType.Free}},"value":"Hello"}""");
        Wait(5);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        var isSeen = false;
        for (var i = 0; i < 300; i++)
        {
            Step();
            isSeen |= ShowsKey("FRIEND_REQUEST_ACCEPTED");
        }
        Assert.Equal(!haveWritten, isSeen);
        // Otherwise, it would come again at the next log-in.
        Until(() => Server.Ask(static game => game.Database.Number(
            $"SELECT count(*) FROM notice WHERE account = {(int)User.UserID} AND body ->> '$.type' = {FriendNotices.REQUEST_ACCEPTED}")) == 0,
            "the end of the letter", 10);
    }

    private void BecomeFriends(Neighbour neighbour)
    {
        _ = FriendsManager.Instance.SendFriendRequest(neighbour.Id);
        Notice? request = null;
        Until(() => (request = neighbour.Ask(new GetNotifications()).Notifications.FirstOrDefault(static letter => letter.Type == FriendNotices.REQUEST)) is not null,
            "the request", 10);
        Assert.True(neighbour.Ask(new AcceptRequest { Id = request!.Id }).IsDone);
        Until(() => FriendsManager.Instance.IsFriend(neighbour.Id), "the friendship", 10);
    }

    [Fact]
    public void Answering_a_friend_request_far_down_the_list_does_not_move_the_others()
    {
        Begin();
        PutNewsAway();
        for (var i = 1; i <= 9; i++)
            Server.Switch($$"""
                {"switch":"notice","userId":{{User.UserID}},"notification":{"type":"friendreq","userParams":{"user_id":{{i}},
                 "user_name":"Kate {{i}}"} } }
                """);
        Until(() => ServerNotices.Instance.Of(FriendNotices.REQUEST).Count == 9, "the requests", 10);
        PopupManager.Instance.Show(new FriendList(ShowsRequests: true));
        Until(() => Row(9) is not null, "the list", 10);
        Wait(0.5f);
        var view = Stage.Root.Find<ScrollView>().Single(view => view.Find<Node>().Contains(Row(9)!));
        view.JumpTo(Row(9)!);
        Wait(0.1f);
        var (button, sixth) = (Row(9)!.Find<Button>().Single(static button => button.Name == "DeclineRequestButton"), Row(6)!);
        ClickAt(Stage.Screen.ToPixels(button.ToWorld(button.Box.Centre)));
        Until(() => Row(9) is null, "her leaving", 10);
        Wait(0.5f);
        Assert.Same(sixth, Row(6));
        Assert.True(view.Shows(Row(8)!) && view.Offset.Y > 0);

        Node? Row(int kate) => Stage.Root.Find<Label>()
            .FirstOrDefault(label => label.IsActiveInTree && label.Shown == $"Kate {kate}" && label.Parent?.Name == "FriendRequestListItem")?.Parent;
    }

    [Fact]
    public void A_player_who_asks_somebody_that_has_asked_them_hears_that_they_are_friends()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Assert.True(bo.Ask(new SendFriendRequest { Code = FriendsManager.Instance.ReferrerKey }).IsDone);
        _ = FriendsManager.Instance.SendFriendRequest(bo.Id);
        Until(() => PopupManager.Instance.IsPopupOpen<MessagePopup>(), "the answer", 5);
        Assert.True(ShowsKey("FRIEND_REQUEST_ACCEPTED"));
        Assert.False(Shows("You have knocked"));
    }

    [Theory]
    [InlineData("has left")]
    [InlineData("has no seat left")]
    public void An_invitation_disappears_when_the_friend_at_the_table(string end)
    {
        Begin();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        var game = bo.Sit();
        Neighbour.Finish(() => bo.Line.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{game}" }));
        Until(() => Shows($"{bo.Name} invites you to the table"), "the call", 3);
        Wait(2);
        Assert.True(Shows($"{bo.Name} invites you to the table"));
        var begun = Stage.Time.Real;
        if (end == "has left") Neighbour.Finish(() => bo.Table!.Ask(TableRequest.LEAVE));
        else Server.Switch("""{"switch":"bots","perTable":8}""");
        Until(() => !Shows($"{bo.Name} invites you to the table"), "the end of the call", 10);
        Assert.InRange(Stage.Time.Real - begun, 0, 24);
    }

    [Fact]
    public void A_closed_invitation_is_in_the_letter_box_until_its_time_is_over()
    {
        Begin();
        PutNewsAway();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        var game = bo.Sit();
        Neighbour.Finish(() => bo.Line.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{game}" }));
        Until(() => Shows($"{bo.Name} invites you to the table"), "the call", 3);
        Click("CloseLetterButton");
        Until(() => !Shows($"{bo.Name} invites you to the table"), "the end of the call", 3);
        PopupManager.Instance.Show<MessagesPopup>();
        // Somebody takes the last seat, and leaves again.
        foreach (var isFree in (bool[])[false, true])
            Until(() =>
            {
                foreach (var table in OnlineUsers.Instance.GetGameServerUser(bo.Id)!.roomStatusList) table.seatAvailable = isFree;
                OnlineUsers.Instance.Changed.Raise(bo.Id);
                return ShowsKey("GAME_INVITATION_EXPIRED") != isFree && Reachable("AnswerButton") is not null == isFree;
            }, "word about the seat", 5);
        Neighbour.Finish(() => bo.Table!.Ask(TableRequest.LEAVE));
        Until(() => ShowsKey("GAME_INVITATION_EXPIRED") && Reachable("AnswerButton") is null, "word that the seat is gone", 10);
        Until(() => !ShowsKey("GAME_INVITATION_EXPIRED"), "the end of the invitation", 30);
    }

    [Fact]
    public void An_invitation_that_waits_appears_although_the_last_seat_was_taken_for_a_moment()
    {
        Begin();
        PutNewsAway();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        var game = bo.Sit();
        // The player is reading a note.
        var note = new Node();
        Stage.Root.Add(note);
        Attention.Latest = note;
        Neighbour.Finish(() => bo.Line.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{game}" }));
        Until(() => Calls.Any(), "the call", 10);
        foreach (var isFree in (bool[])[false, true])
        {
            foreach (var table in OnlineUsers.Instance.GetGameServerUser(bo.Id)!.roomStatusList) table.seatAvailable = isFree;
            OnlineUsers.Instance.Changed.Raise(bo.Id);
        }
        Assert.False(Shows($"{bo.Name} invites you to the table"));
        note.Destroy();
        Until(() => Shows($"{bo.Name} invites you to the table"), "the call on the screen", 10);
    }

    [Fact]
    public void An_invitation_that_is_repeated_while_the_player_reads_it_lasts_as_long_as_the_second_one()
    {
        Begin();
        PutNewsAway();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        var game = bo.Sit();
        for (var i = 0; i < 2; i++)
        {
            var now = TimeManager.Instance.GetLongServerTimeSeconds();
            SendCall(bo, game, now);
            Until(() => Shows($"{bo.Name} invites you to the table"), "the call", 3);
            Wait(15);
        }
        Wait(5);
        Assert.Contains(LetterBox.Instance.Letters, IsFromHim);
        Until(() => !LetterBox.Instance.Letters.Any(IsFromHim), "the end of the invitation", 15);

        bool IsFromHim(Notification letter) => letter.ID.StartsWith($"{bo.Id} ", StringComparison.Ordinal);
    }

    /// <summary>After a lost connection, the server sends all invitations again that are still valid.</summary>
    [Fact]
    public void A_declined_invitation_that_is_sent_again_does_not_appear_again()
    {
        Begin();
        PutNewsAway();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        var (game, now) = (bo.Sit(), TimeManager.Instance.GetLongServerTimeSeconds());
        SendCall(bo, game, now);
        Click("DeclineButton");
        Assert.Empty(Calls);
        SendCall(bo, game, now);
        Wait(2);
        Assert.Empty(Calls);
    }

    /// <summary>Our server sends invitations in another way, but other servers list them among the letters, until the friend withdraws them.</summary>
    [Fact]
    public void An_invitation_in_the_list_of_letters_appears_once_and_can_be_declined()
    {
        Begin();
        PutNewsAway();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        var game = bo.Sit();
        Server.Switch($$"""
            {"switch":"notice","userId":{{User.UserID}},"notification":{"type":"gameinvite","userParams":{"user_id":{{bo.Id}} },
             "request":{"gameId":{{game}},"locationId":1001} } }
            """);
        Until(() => Shows($"{bo.Name} invites you to the table"), "the call", 10);
        Click("DeclineButton");
        var again = ServerNotices.Instance.Fetch();
        Until(() => again.IsCompleted, "the same list", 10);
        Assert.Empty(Calls);
    }

    [Fact]
    public void A_friend_who_ends_the_friendship_leaves_the_list_even_if_the_server_only_removes_the_buddy()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        Wait(1);
        Until(static () => !IsAsking, "the end of all other questions", 10);
        Server.Switch("""{"switch":"answer","path":"user/get-friend-list","results":[{"cmd":"GetFriendList","friendList":[]}]}""");
        Server.Ask(server => Send(server, Buddy.ToRemoved($"{bo.Id}")));
        Until(() => !FriendsManager.Instance.IsFriend(bo.Id), "the end of the friendship", 10);
    }

    /// <summary>The open list would otherwise be arranged once for each friend, which takes seconds.</summary>
    [Fact]
    public void Many_friends_who_come_online_together_change_the_list_only_once()
    {
        Begin();
        int[] ids = [.. Enumerable.Range(5_000, 40)];
        var friends = string.Join(',', ids.Select(static id => $$"""{"userId":{{id}},"nickname":"Friend {{id}}"}"""));
        Server.Switch($$"""{"switch":"answer","path":"user/get-friend-list","results":[{"cmd":"GetFriendList","friendList":[{{friends}}]}]}""");
        var list = FriendsManager.Instance.UpdateFriendList();
        Until(() => list.IsCompleted, "the friends", 10);
        var before = FriendsManager.Instance.OnFriendListUpdated.TimesRaised;
        Server.Ask(server => Send(server, Buddy.ToList(ids.Select(static id => new Buddy($"{id}", id, [])))));
        Until(() => ids.All(static id => FriendStatus.Of(id).IsOnline), "all of them", 10);
        Wait(0.1f);
        Assert.Equal(before + 1, FriendsManager.Instance.OnFriendListUpdated.TimesRaised);
    }

    [Fact]
    public void A_player_with_enough_tables_of_a_kind_is_invited_to_another_one_and_told_so_on_joining()
    {
        Server.Switch("""{"switch":"table","saloonId":1001,"maxTablesForMultitable":1}""");
        Begin();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        SitDownAt(new(FriendStatus.TournamentOf(1001)!, 10_000));
        // Some servers name the friend's present table only, and not when the friend has called. The buy-in may be any type of number.
        var table = new FriendVariables { last = new() { gameId = 999, locationId = 1001 } }.ToSocketObject();
        table["buyin"] = 10_000;
        Server.Ask(server => Send(server, new Buddy($"{bo.Id}", bo.Id, table).ToVariables(), CallOf(bo, 999, calledAt: 0)));
        Click("AnswerButton");
        Until(() => Shows("Leave one of them before"), "the reason", 10);
        // When the player has left a table, they can still follow the invitation.
        Assert.Contains(LetterBox.Instance.Letters, letter => letter.ID.StartsWith($"{bo.Id} ", StringComparison.Ordinal));
    }

    [Fact]
    public void An_invitation_in_the_letter_box_leads_from_one_table_to_another_that_nothing_covers()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        Server.Switch("""{"switch":"bots","perTable":0}""");
        SitDownAt(new(FriendStatus.TournamentOf(1001)!, 10_000));
        var game = bo.Sit(location: 2001);
        Neighbour.Finish(() => bo.Line.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{game}" }));
        Click("CloseLetterButton");
        PopupManager.Instance.Show<MessagesPopup>();
        Click("AnswerButton");
        Assert.Empty(Calls);
        Hear("Many sit down, and one goes home with the cup");
        Click("PlayButton");
        Until(() => GamesController.Instance.Active is { Table.Seats.User: not null } active && active.GameId == $"{game}", "the other table", 20);
        Assert.False(PopupManager.Instance.IsPopupOpen<MessagesPopup>());
    }

    [Fact]
    public void A_player_who_calls_from_two_tables_is_followed_to_the_one_from_which_they_have_called_last()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        var cash = bo.Sit();
        using var first = bo.Table;
        var wheel = bo.Sit(location: 3001, buyIn: 2_000);
        Call(cash);
        Until(() => Shows("Copse Corner, blinds"), "the call", 3);
        Server.Switch("""{"switch":"clock","forwardSeconds":11}""");
        Call(wheel);
        Until(() => Calls.Any(letter => letter.ID.EndsWith($" {wheel}", StringComparison.Ordinal)), "the later call", 3);
        Assert.Single(Calls);
        Until(() => Shows("Merry Wheel, "), "the later call in its place", 3);

        void Call(int game) =>
            Neighbour.Finish(() => bo.Line.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{game}" }));
    }

    private static IEnumerable<Notification> Calls => NotificationManager.Instance.GetNotifications().Where(static letter => letter.IsFleeting);

    [Fact]
    public void A_friend_who_waits_for_a_wheel_cup_is_joined_with_the_same_buy_in()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        var game = bo.Sit(location: 3001, buyIn: 10_000);
        Neighbour.Finish(() => bo.Line.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{game}" }));
        Until(() => Shows($"{bo.Name} invites you to the table"), "the call", 3);
        Wait(1);
        Click("AnswerButton");
        Hear("Three players, and my merry wheel");
        Until(() => Shows("Play for 10,000"), "his ticket", 3);
        Click("PlayButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
        Assert.Equal($"{game}", GamesController.Instance.Active!.GameId);
    }

    [Fact]
    public void The_offer_to_join_a_friend_disappears_when_the_friend_leaves_and_the_invitation_when_the_player_joins()
    {
        Begin();
        using var bo = new Neighbour(Server);
        var game = WantSeatBeside(bo);
        Neighbour.Finish(() => bo.Table!.Ask(TableRequest.LEAVE));
        Until(() => Shows($"{bo.Name} has left") && Reachable("JoinTableButton") is null, "word that he has left", 10);
        PopupManager.Instance.HideAllPopups(closeAll: true);

        game = bo.Sit();
        Neighbour.Finish(() => bo.Line.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{game}" }));
        Until(() => Calls.Any(), "the call", 10);
        SitDownAt(new(FriendStatus.TournamentOf(1001)!, 10_000, $"{game}"));
        Assert.Empty(Calls);
    }

    [Fact]
    public void A_seat_beside_a_friend_stays_free_when_the_friendship_ends()
    {
        Begin();
        using var bo = new Neighbour(Server);
        var game = WantSeatBeside(bo);
        bo.Ask(new DeleteFriend { FriendId = (int)User.UserID });
        Until(() => !FriendsManager.Instance.IsFriend(bo.Id), "the end of the friendship", 10);
        Wait(1);
        Assert.False(Shows($"{bo.Name} has left"));
        Click("JoinTableButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
        Assert.Equal($"{game}", GamesController.Instance.Active!.GameId);
    }

    [Fact]
    public void A_player_still_reaches_the_seat_beside_a_friend_when_the_social_connection_breaks_after_the_press()
    {
        Begin();
        using var bo = new Neighbour(Server);
        var game = WantSeatBeside(bo);
        Click("JoinTableButton");
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
        Assert.Equal($"{game}", GamesController.Instance.Active!.GameId);
    }

    /// <summary>The sheet with the button is on its way out of the window when the countdown ends early.</summary>
    [Fact]
    public void Whoever_took_a_cups_last_seat_can_invite_friends_when_somebody_leaves()
    {
        Server.Switch("""{"switch":"table","saloonId":2001,"seatCount":2}""");
        Begin();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        var game = bo.Sit(location: 2001);
        TableStarter.Instance.StartTournament(new TournamentRequest(FriendStatus.TournamentOf(2001)!, 10_000, $"{game}"));
        Until(() => Shows("Good luck, everybody!"), "the countdown", 20);
        Assert.Null(Stage.Root.Find("CallFriendsButton"));
        Neighbour.Finish(() => bo.Table!.Ask(TableRequest.LEAVE));
        Until(() => Reachable("CallFriendsButton") is not null, "the button", 10);
        Wait(0.5f);
        Assert.Equal(-340, Stage.Root.Find("WaitingSheet")!.Y);
        // In tall windows, the purse would lie over the village's buttons, which come back.
        var purse = Stage.Root.Find("ChipCounter")!;
        Assert.True(purse.Active);
        Click("CallFriendsButton");
        Until(() => !purse.Active, "the purse to go", 5);
    }

    [Fact]
    public void A_friends_table_that_can_not_be_reached_leads_back_to_the_lobby()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        var (player, game) = ((int)User.UserID, bo.Sit());
        Server.Switch("""{"switch":"refuse","where":"socket","times":1}""");
        TableStarter.Instance.StartTournament(new TournamentRequest(FriendStatus.TournamentOf(1001)!, 10_000, $"{game}"));
        Until(() => ShowsKey("CONNECTION_FAILED"), "the news", 10);
        Until(() => Server.Ask(server => server.Floor.SeatsOf(player)).Count == 0, "the chair to be free", 5);
        Click("OkButton");
        Until(() => SceneName == SceneNames.MAIN_SCENE, "the lobby", 20);
    }

    [Fact]
    public void Friends_can_not_be_joined_while_the_social_connection_is_lost()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        bo.Sit();
        Click("FriendsButton");
        Until(() => Reachable("JoinFriendButton") is not null, "the chair", 10);
        Server.Switch("""{"switch":"silent","where":"socket","seconds":30}""");
        Until(() => !SocialLayerManager.Instance.IsUserConnectedToZone, "the end of the line", 40);
        // The loss has closed the list.
        Click("FriendsButton");
        Until(() => Shows(bo.Name), "the friend", 5);
        Assert.Null(Reachable("JoinFriendButton"));
        Until(() => Reachable("JoinFriendButton") is not null, "the line", 60);
    }

    [Fact]
    public void A_player_who_was_called_to_the_table_can_be_called_again_after_a_moment()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        TableStarter.Instance.StartTournament(
            new TournamentRequest(TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001), 10_000));
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
        List<bool> told = [];
        GameInvites.Instance.Changed.Add(() => told.Add(GameInvites.Instance.IsCalled(bo.Id)));
        Click("FriendsButton");
        Click("CallFriendButton");
        Until(() => told.SequenceEqual([true, false]), "the end of the pause", 15);

        // The rows don't move while the player is about to press one.
        PopupManager.Instance.HideAllPopups(closeAll: true);
        PopupManager.Instance.Show(new CallToTable(GamesController.Instance.Active!));
        Until(() => Reachable("CallFriendButton") is not null, "the drawer", 10);
        var button = Reachable("CallFriendButton");
        Assert.True(bo.Ask(new ChangeCharacter { Nickname = "Bo Ashgrove" }).NameAllowed);
        Until(() => Shows("Bo Ashgrove"), "his new name", 10);
        // Something may pass over the button just now.
        Until(() => Reachable("CallFriendButton") == button, "the same button", 10);
    }

    [Fact]
    public void Nobody_is_invited_to_an_event_s_table_when_the_event_has_ended()
    {
        Server.Switch("""{"switch":"event","kind":"allInOrFold","startsIn":0,"seconds":3600}""");
        Server.Switch("""{"switch":"table","saloonId":1102,"level":1}""");
        Begin();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        var table = FriendStatus.TournamentOf(1102)!;
        SitDownAt(new(table, table.MinBuyin));
        Click("FriendsButton");
        Until(() => Reachable("CallFriendButton") is not null, "the friend", 10);
        Server.Switch("""{"switch":"clock","forwardSeconds":3605}""");
        // Any answer carries the new time to the game.
        _ = GameEventsManager.Instance.GetGameEvents();
        Until(() => Reachable("CallFriendButton") is null, "the end of the offer", 10);
        Assert.True(FriendStatus.Of(bo.Id).IsOnline);
    }

    [Fact]
    public void Friends_can_not_be_invited_any_more_when_the_last_seat_is_taken()
    {
        Server.Switch("""{"switch":"table","saloonId":1001,"seatCount":2}""");
        Begin();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        SitDownAt(new(FriendStatus.TournamentOf(1001)!, 10_000));
        Click("FriendsButton");
        Until(() => Reachable("CallFriendButton") is not null, "the friend", 10);
        Server.Switch("""{"switch":"bots","perTable":1}""");
        Until(() => GamesController.Instance.Active!.Table.Seats.Players.Count == 2, "the villager", 20);
        Until(() => Reachable("CallFriendButton") is null, "the end of the offer", 2);
        Assert.True(PopupManager.Instance.IsPopupOpen<FriendListPopup>());
    }

    [Fact]
    public void A_friend_who_leaves_while_the_connection_is_lost_is_reported_after_it()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        Until(() => FriendStatus.Of(bo.Id).IsOnline, "the friend", 10);
        List<int> changed = [];
        OnlineUsers.Instance.Changed.Add(changed.Add);
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => !SocialLayerManager.Instance.IsUserConnectedToZone, "the loss", 20);
        changed.Clear();
        bo.Line.Dispose();
        Until(() => !Server.Ask(server => Line(server).Connected.Contains(bo.Id)), "the friend's loss", 5);
        Server.Switch("""{"switch":"clock","forwardSeconds":20}""");
        Until(() => SocialLayerManager.Instance.IsUserConnectedToZone, "the line", 20);
        Until(() => changed.Contains(bo.Id) && !FriendStatus.Of(bo.Id).IsOnline, "word that the friend has gone", 2);

        static Quillfern.Server.Social.SocialLine Line(Quillfern.Server.GameServer server) =>
            server.Features.Get<Quillfern.Server.Social.SocialFeature>()!.Line;
    }

    /// <summary>The pointer rests below the list, where rows would lie that are scrolled out of sight.</summary>
    [Fact]
    public void A_player_who_reads_the_list_of_friends_keeps_what_they_look_at_while_others_come()
    {
        Begin();
        BefriendVillagers(0);
        Click("FriendsButton");
        Until(() => Rows().Length == 10, "the list", 10);
        var view = Stage.Root.Find<ScrollView>().Single(view => Rows().Any(view.Find<Node>().Contains));
        view.JumpTo(Rows()[4]);
        Wait(0.5f);
        var below = view.ToWorld(new Vector2(view.Box.Centre.X, view.Box.Bottom - 30));
        Stage.Pointer.Post(new InputEvent(InputKind.Move, Stage.Screen.ToPixels(below)));
        Wait(0.1f);
        var (read, place) = (Rows()[4], Rows()[4].ToWorld(default));
        BefriendVillagers(1);
        Until(() => Rows().Length == 20, "the others", 10);
        Wait(0.5f);
        Assert.True(Array.IndexOf(Rows(), read) > 4);
        Assert.Equal(place.Y, read.ToWorld(default).Y, 0.5f);

        Node[] Rows() => [.. Stage.Root.Find<Node>().Where(static row => row.GetType().Name == "FriendListItem").OrderByDescending(static row => row.Y)];

        void BefriendVillagers(int first)
        {
            for (var i = first; i < 20; i += 2) Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{2_000_000_001 + i}}}""");
        }
    }

    [Fact]
    public void The_list_of_friends_opens_at_the_first_unread_letter()
    {
        Begin();
        for (var i = 0; i < 10; i++) Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{2_000_000_001 + i}}}""");
        Until(() => FriendsManager.Instance.GetFriendList().Count == 10, "the friends", 10);
        var last = FriendsManager.Instance.GetFriendList()[^1].UserId;
        Server.Switch($$"""{"switch":"say","from":{{last}},"to":{{User.UserID}},"value":"Hello","type":0}""");
        Until(() => MessagingManager.Instance.GetUnreadMessagesByChannel(Channel.Private) == 1, "the letter", 10);
        Click("FriendsButton");
        Until(() => Stage.Root.Find($"Friend {last}") is not null, "the list", 10);
        Assert.True(Stage.Root.Find<ScrollView>().Single(view => view.Find($"Friend {last}") is not null).Shows(Stage.Root.Find($"Friend {last}")!));
    }

    [Fact]
    public void A_friend_below_the_level_of_a_cash_table_reads_when_it_opens()
    {
        Server.Switch("""{"switch":"table","saloonId":1001,"level":3}""");
        Begin();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":3}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        TableStarter.Instance.StartTournament(
            new TournamentRequest(TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001), 10_000));
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
        PopupManager.Instance.Show(new CallToTable(GamesController.Instance.Active!));
        Until(() => Shows("Opens at level 3"), "the level", 10);
        Assert.Null(Reachable("CallFriendButton"));
    }

    [Fact]
    public void A_new_level_that_opens_a_friends_table_lets_the_player_accept_the_invitation()
    {
        Server.Switch("""{"switch":"table","saloonId":1001,"level":2}""");
        Begin();
        PutNewsAway();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        Server.Switch($$"""{"switch":"account","userId":{{bo.Id}},"level":2}""");
        var game = bo.Sit();
        Neighbour.Finish(() => bo.Line.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{game}" }));
        Until(() => Shows("Opens at level 2"), "the invitation", 10);
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":2}""");
        CatchUpManager.Instance.Ask();
        Until(() => Reachable("AnswerButton") is not null, "the button", 10);
    }

    /// <param name="isRepeated">Whether the friend invites the player once more, and the first invitation ends during the lesson.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_invitation_that_arrives_during_a_lesson_is_shown_after_it(bool isRepeated)
    {
        Begin();
        PutNewsAway();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        TutorialManager.Instance.ShowChapters();
        Click("Lesson1");
        Click("BeginLessonButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the lesson", 20);
        var game = bo.Sit();
        Call();
        if (isRepeated)
        {
            Server.Switch("""{"switch":"clock","forwardSeconds":25}""");
            Call();
            Server.Switch("""{"switch":"clock","forwardSeconds":6}""");
        }
        Wait(2);
        Assert.False(Shows("invites you to the table"));
        Click("LeaveLessonButton");
        Click("YesButton");
        Until(() => Shows("invites you to the table"), "the invitation in the lobby", 20);
        Assert.NotNull(Reachable("AnswerButton"));

        void Call() =>
            Neighbour.Finish(() => bo.Line.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{game}" }));
    }

    [Fact]
    public void An_invitation_is_shown_again_after_a_restart_of_the_game()
    {
        Begin();
        PutNewsAway();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        var game = bo.Sit();
        Neighbour.Finish(() => bo.Line.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{game}" }));
        Until(() => Shows("invites you to the table"), "the invitation", 10);
        StartGame();
        UntilLobby();
        Until(() => Shows("invites you to the table"), "the same invitation", 10);
    }

    [Fact]
    public void A_player_who_is_muted_calls_nobody_until_they_are_heard_again()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Befriend(bo);
        var game = bo.Sit();
        Mute(true);
        Call();
        Wait(2);
        Assert.False(Shows("invites you to the table"));
        Mute(false);
        Server.Switch("""{"switch":"clock","forwardSeconds":11}""");
        Call();
        Until(() => Shows("invites you to the table"), "the call", 10);
        var begun = Stage.Time.Real;
        Mute(true);
        Until(() => !Shows("invites you to the table"), "the end of the call", 3);
        Assert.InRange(Stage.Time.Real - begun, 0, 24);

        void Call() =>
            Neighbour.Finish(() => bo.Line.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{game}" }));

        void Mute(bool isMuted)
        {
            _ = MuteList.Instance.SetPlayerMuted(bo.Id, isMuted);
            Until(() => MuteList.Instance.IsPlayerMuted(bo.Id) == isMuted, "the list", 10);
        }
    }

    /// <summary>Sends the player a friend's invitation as the server does, with any time.</summary>
    private void SendCall(Neighbour friend, int game, long calledAt) => Server.Ask(server =>
    {
        server.Features.Get<Quillfern.Server.Social.SocialFeature>()!.Presence.Send([(int)User.UserID], friend.Id);
        return Send(server, CallOf(friend, game, calledAt));
    });

    private static BuddyMessage CallOf(Neighbour friend, int game, long calledAt) => new(
        FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{game}", calledAt = calledAt }.ToSocketObject())
    { Sender = friend.Id };

    private static bool Send(Quillfern.Server.GameServer server, params Envelope[] messages)
    {
        server.Features.Get<Quillfern.Server.Social.SocialFeature>()!.Line.Send([(int)User.UserID], messages);
        return true;
    }

    private void Befriend(Neighbour neighbour)
    {
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{neighbour.Id}}}""");
        Until(() => FriendsManager.Instance.IsFriend(neighbour.Id), "the friendship", 10);
    }

    /// <summary>Lets a new friend sit down at a cash table, and opens the offer of the seat beside them. Returns the number of the table.</summary>
    private int WantSeatBeside(Neighbour neighbour)
    {
        Befriend(neighbour);
        var game = neighbour.Sit();
        Click("FriendsButton");
        Click("JoinFriendButton");
        Until(() => Reachable("JoinTableButton") is not null, "the chair", 10);
        return game;
    }

    /// <summary>Reads an explanation by Mr Halvestra: the first press shows the whole text, the second one closes it.</summary>
    private void Hear(string words)
    {
        Until(() => Shows(words), words, 10);
        while (PopupManager.Instance.Top is TipPopup)
        {
            Key(Engine.Input.Key.Space);
            Wait(0.2f);
        }
    }

    private void Begin()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"bots","perTable":0}""");
        Until(() => SocialLayerManager.Instance.IsUserConnectedToZone, "the line", 10);
    }
}
