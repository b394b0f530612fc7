using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boosters;
using Quillfern.Game.Chat;
using Quillfern.Game.Community;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.Game.Notices;
using Quillfern.Game.Profiles;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Members;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Villagers;

namespace Quillfern.Game.Tests.Community;

public sealed class CommunityTests : ClubTest
{
    [Fact]
    public void A_player_who_founds_a_club_pays_once_and_decides_who_comes_in_and_who_has_to_go()
    {
        Begin();
        Click("ClubButton");
        Click("FoundClubButton");
        Write("NewClubName", "Hedge Friends");
        Wait(0.5f);
        Assert.Null(Reachable("SaveClubButton"));
        Write("NewClubAbout", "We call.");
        foreach (var (name, told) in ((string, string)[])[("Hedge & Friends", "3 to 20 letters"), ("hedge  club", "already a club with this name"), ("日本 クラブ", "can read some of these letters")])
        {
            Write("NewClubName", name);
            Click("SaveClubButton");
            Until(() => Shows(told), "what speaks against the name", 10);
            Click("OkButton");
        }
        Write("NewClubName", "Hedge Friends");
        Choose("ClubKinds", (int)CommunityType.InviteOnly);
        Click("MoreButton");
        Click("SaveClubButton");
        Click("YesButton");
        Until(() => PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the new club", 20);
        Assert.Equal(0, Wallet.Instance.ShownBoardMoney);
        Assert.Equal(6, CommunityManager.Instance.UserCommunity!.MinimumLevel);

        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"account","userId":{{bo.Id}},"level":6}""");
        Neighbour.Finish(() => bo.Line.Ask(CommunityCommands.APPLY, new CommunityRequest { CommunityId = CommunityManager.Instance.CommunityID }));
        Assert.True(Neighbour.Finish(() => bo.Line.Wait<CommunityBaseData>(CommunityCommands.APPLIED)).IsDone);
        Choose("ClubRooms", (int)CommunityRoom.Talk);
        Until(() => Reachable("LetInButton") is not null, "the request", 20);
        // Many lines follow before the request is answered.
        for (var i = 0; i < 60; i++)
            MessagingManager.Instance.AddMessage(CommunityManager.Instance.CommunityID, Channel.Community, new($"Line {i}", MessageType.Free)
            { Sender = User.UserID, Timestamp = Server.Now.ToUnixTimeSeconds() });
        Assert.True(Stage.Root.Find("LetInButton")!.WorldPosition.Y < Stage.Root.Find<Label>().First(static label => label.Shown == "Line 59").WorldPosition.Y);
        // The request has been read, but not answered.
        Assert.Equal(1, CommunityTalk.Waiting);
        Click("LetInButton");
        Assert.True(Neighbour.Finish(() => bo.Line.Wait<CommunityApplicationResponseData>(CommunityCommands.APPLICATION_ANSWERED)).IsAccepted);
        Until(() => Reachable("LetInButton") is null && Shows($"let {bo.Name} in"), "the end of the request", 20);
        MessagingManager.Instance.AddMessage(CommunityManager.Instance.CommunityID, Channel.Community, new("", MessageType.JoinTable)
        { Sender = bo.Id, Timestamp = Server.Now.ToUnixTimeSeconds(), Args = { [TalkArguments.LOCATION] = "2001", [TalkArguments.BUY_IN] = "10000" } });
        Assert.True(Shows("Buy-in 10,000"));
        Choose("ClubRooms", (int)CommunityRoom.Members);
        Until(() => Shows(bo.Name), "the new member", 20);
        Assert.True(bo.Ask(new ChangeCharacter { Nickname = "Bo Ashgrove" }).NameAllowed);
        Until(() => Shows("Bo Ashgrove"), "his new name", 10);
        // Nobody has points yet, so no heading separates members with points from members without.
        Assert.False(ShowsKey("STILL_TO_COME"));
        PopupManager.Instance.Show(new PlayerToSee(bo.Id));
        Until(() => Reachable("warningButton") is not null, "his profile", 20);
        Assert.Null(Reachable("clubButton"));
        PopupManager.Instance.Hide<PlayersProfilePopup>();

        Wait(0.5f);
        Click($"Menu {bo.Id}");
        Key(Engine.Input.Key.Escape);
        Assert.Null(Reachable("Kick"));
        Assert.True(PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>());
        Click($"Menu {bo.Id}");
        // The menu is still opening.
        Wait(0.5f);
        Click("Kick");
        Click("YesButton");
        Until(() => !Shows("Bo Ashgrove"), "him gone", 20);
        Neighbour.Finish(() => bo.Line.Wait(CommunityCommands.KICKED));

        // While the invitation is open, there can't be another one. After Bo has declined it, the player can invite him again.
        Invite("The invitation is on its way.");
        Invite("This player already has a club, or your invitation.");
        var invitation = bo.Ask(new GetNotifications()).Notifications.Single(static letter => letter.Type == ClubNotices.INVITE);
        bo.Ask(new DeleteNotification { Id = invitation.Id });
        Invite("The invitation is on its way.");

        // The rest of the profile changes, but the button for the invitation doesn't come back.
        Click("OkButton");
        Click("muteButton");
        Click("YesButton");
        Until(() => Shows("Unmute") && Reachable("muteButton") is not null, "the silence", 20);
        Assert.Null(Reachable("clubButton"));

        // The open profile shows the club as soon as Bo has joined it.
        invitation = bo.Ask(new GetNotifications()).Notifications.Single(static letter => letter.Type == ClubNotices.INVITE);
        Assert.True(Shows("No club yet"));
        Neighbour.Finish(() => bo.Line.Ask(CommunityCommands.ACCEPT_INVITE, new AcceptCommunityInvite { NotificationId = invitation.Id }));
        Until(() => !Shows("No club yet"), "his club", 20);

        void Invite(string answer)
        {
            PopupManager.Instance.HideAllPopups(closeAll: true);
            PopupManager.Instance.Show(new PlayerToSee(bo.Id));
            Click("clubButton");
            Until(() => Shows(answer), answer, 20);
        }
    }

    [Fact]
    public void A_player_who_loses_the_line_while_they_found_a_club_has_it_and_has_paid_once()
    {
        Begin();
        Click("ClubButton");
        Click("FoundClubButton");
        Write("NewClubName", "Lost and found");
        Write("NewClubAbout", "We call back.");
        Click("SaveClubButton");
        Server.Switch($$"""{"switch":"hold","command":"{{CommunityCommands.CREATED}}"}""");
        Click("YesButton");
        Until(() => Server.Ask(game => game.Purse.Of((int)User.UserID).BoardMoney) == 0, "the price paid", 20);
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => CommunityManager.Instance.UserCommunity?.Name == "Lost and found", "the club", 40);
        Until(() => Wallet.Instance.ShownBoardMoney == 0, "the price on the counter", 20);
        Server.Switch($$"""{"switch":"release","command":"{{CommunityCommands.CREATED}}"}""");
        Until(() => PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the new club", 20);
    }

    [Fact]
    public void A_player_who_looks_for_a_club_finds_the_villagers_and_is_taken_in_also_while_the_line_is_lost()
    {
        Begin();
        Click("ClubButton");
        Click("SearchClubsButton");
        Write("ClubNameField", "night");
        Click("SearchButton");
        Until(() => Shows("Only clubs you can join were searched"), "word that there may be other clubs", 20);
        Click("EligibleToggle");
        Until(() => Shows("Night Owls"), "the club that the player can't join", 20);
        Click("EligibleToggle");
        Write("ClubNameField", "river");
        Click("SearchButton");
        Until(() => !Shows("Hedge Club") && Reachable("Ask") is not null, "the club of that name", 20);
        Click("Ask");
        Until(() => Shows("You have knocked"), "the answer", 20);
        var club = CommunityManager.Instance.AppliedCommunityId;
        Assert.True(club > 0);

        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => !SocialLayerManager.Instance.IsUserConnectedToZone, "the loss", 20);
        Server.Switch("""{"switch":"clock","forwardSeconds":21}""");
        Until(() => CommunityManager.Instance.UserCommunity?.CommunityId == club, "the club", 30);
        Assert.Equal(-1, CommunityManager.Instance.AppliedCommunityId);
        Until(() => !Shows("You have knocked"), "the end of the word that the club was asked", 5);
        Until(() => Reachable("LeaveClubButton") is not null, "the club in place of the search", 5);
        Assert.Contains(CommunityManager.Instance.UserCommunity!.Members, member => member.UserId == User.UserID);
    }

    [Fact]
    public void A_new_members_club_chat_has_no_unread_lines_and_a_player_who_leaves_sees_the_list_of_clubs()
    {
        Begin();
        Click("ClubButton");
        Click("SearchClubsButton");
        Until(() => Reachable("Join") is not null, "an open club", 20);
        Server.Switch($$"""{"switch":"hold","command":"{{CommunityCommands.INIT}}"}""");
        Click("Join");
        Until(() => CommunityManager.Instance.CommunityID > 0, "the answer", 20);
        // The second press of a double click would ask to join again, and be refused.
        Assert.Null(Reachable("Join"));
        Server.Switch($$"""{"switch":"release","command":"{{CommunityCommands.INIT}}"}""");
        Until(() => PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the house", 20);
        var talk = CommunityTalk.Chat!;
        var before = talk.Messages.Where(line => line.Sender != User.UserID).ToArray();
        Assert.NotEmpty(before);
        Assert.DoesNotContain(before, line => line.Timestamp > talk.LastReadTimestamp);

        // A chat line arrives while the player is at a table. When they come back, the lobby creates its button again.
        MessagingManager.Instance.AddMessage(talk.ID, Channel.Community, new Message("Are you there?", MessageType.Free)
        { Sender = before[0].Sender, Timestamp = talk.LastReadTimestamp + 1 });
        // The server reports that the player's chest has improved, which doesn't mean that they have read the chat.
        MessagingManager.Instance.AddMessage(talk.ID, Channel.Community, new Message("", MessageType.TierUpgrade)
        { Sender = User.UserID, Timestamp = talk.LastReadTimestamp + 2 });
        var button = new CommunityHUDButton { Place = HudPlace.Club };
        Stage.Root.Add(button);
        Stage.Step();
        Assert.Equal(1, button.Find<HudBadge>().Single().Count);
        button.Destroy();

        Click("LeaveClubButton");
        Until(() => Reachable("YesButton") is not null, "the question", 20);
        Click("YesButton");
        Until(() => !CommunityManager.Instance.UserInCommunity, "the way out", 20);
        Until(() => Reachable("FoundClubButton") is not null, "the doors", 20);
        Assert.False(PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>());
    }

    [Fact]
    public void New_club_messages_count_as_unread_even_if_the_clock_was_ahead_when_the_player_last_read_the_chat()
    {
        Begin();
        Click("ClubButton");
        Click("SearchClubsButton");
        Click("Join");
        Until(() => CommunityTalk.Chat is { Messages.Count: > 0 }, "the chat", 20);
        // Five days, since the chat has the villagers' lines of the last four days. If one of them lay only minutes ahead, reading it would mark
        // later messages as read, too.
        Server.Switch("""{"switch":"clock","forwardSeconds":-432000}""");
        Return();
        Hear("Are you there?", 5);
        Assert.Equal(1, Unread());
        MessagingManager.Instance.MarkAsRead(CommunityTalk.Chat!);
        Assert.Equal(0, Unread());
        Hear("Good night!", 30);
        Assert.Equal(1, Unread());
        Return();

        // Without what villagers say by themselves, such as greetings, which may come at any time.
        static int Unread() => CommunityTalk.Waiting
            - CommunityTalk.Chat!.Messages.Count(static said => said.Type != MessageType.Free && said.Timestamp > CommunityTalk.Chat.LastReadTimestamp);

        void Return()
        {
            StartGame();
            UntilLobby();
            Until(() => CommunityTalk.Chat is { Messages.Count: > 0 }, "the chat", 20);
            Assert.Equal(0, Unread());
        }

        void Hear(string line, int later) => MessagingManager.Instance.AddMessage(CommunityTalk.Chat!.ID, Channel.Community, new(line, MessageType.Free)
        {
            Sender = CommunityTalk.Chat.Messages.First(static said => said.Sender != User.UserID).Sender,
            Timestamp = Server.Now.ToUnixTimeSeconds() + later,
        });
    }

    /// <param name="isInTurn">Whether the club sends the player away during their turn at a table. They are told after it then.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void New_rules_of_a_club_and_being_sent_away_are_told_at_once(bool isInTurn)
    {
        Begin();
        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"account","userId":{{bo.Id}},"level":6}""");
        var plan = new CommunityPlan { Name = "Hedge Friends", Description = "We call.", MinimumLevel = 5, LocationId = 1, Badge = new(1, 21, 46, 61) };
        Neighbour.Finish(() => bo.Line.Ask(CommunityCommands.CREATE, plan));
        var club = Neighbour.Finish(() => bo.Line.Wait<CommunityCreateData>(CommunityCommands.CREATED)).CommunityId;
        PopupManager.Instance.Show(new CommunityToSee(club));
        Until(() => Reachable("JoinClubButton") is not null, "the way in", 20);

        plan.Type = CommunityType.InviteOnly;
        Neighbour.Finish(() => bo.Line.Ask(CommunityCommands.EDIT, plan));
        Neighbour.Finish(() => bo.Line.Wait(CommunityCommands.EDITED));
        Click("JoinClubButton");
        Until(() => Shows("The club has changed its rules for new members."), "why the door stays shut", 20);
        Click("OkButton");
        Until(() => Stage.Root.Find<Button>().Any(static button => button is { Name: "JoinClubButton", Text.Value: "Apply" }), "the new way in", 20);
        Click("JoinClubButton");
        Until(() => CommunityManager.Instance.AppliedCommunityId == club, "the request", 20);

        // The invitation lets the player in, although they have asked as well.
        Neighbour.Finish(() => bo.Line.Ask(CommunityCommands.INVITE, new InviteForCommunity { ReceiverId = (int)User.UserID }));
        Until(() => ServerNotices.Instance.Of(ClubNotices.INVITE).Count > 0, "the invitation", 20);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        PopupManager.Instance.Show(new CommunityToSee(club, Invitation: ServerNotices.Instance.Of(ClubNotices.INVITE)[0].Id));
        Click("JoinClubButton");
        Until(() => CommunityManager.Instance.UserInCommunity && PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the club", 20);
        var table = new TableInSight { WaitsForPlayer = true };
        if (isInTurn) PopupManager.Instance.TableOnScreen = table;
        Neighbour.Finish(() => bo.Line.Ask(CommunityCommands.KICK, new MemberRequest { UserId = (int)User.UserID }));
        Until(() => !PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the end of the membership", 20);
        table.WaitsForPlayer = false;
        Until(() => Shows("The club has sent you away. Knock again in a few days."), "the word", 20);
        Until(() => Server.Ask(server =>
            server.Database.Number($"SELECT count(*) FROM notice WHERE account = {User.UserID} AND body LIKE '%team_kicked%'")) == 0, "no letter", 20);
        Until(() => ServerNotices.Instance.Of(ClubNotices.KICKED).Count == 0, "the game to drop the letter, too", 20);
    }

    [Fact]
    public void Changes_to_a_club_that_the_server_has_not_got_can_be_saved_again()
    {
        Begin();
        _ = CommunityManager.Instance.CreateCommunity(
            new() { Name = "Hedge Friends", Description = "We call.", MinimumLevel = 5, LocationId = 1, Badge = new(1, 21, 46, 61) });
        Click("EditClubButton");
        Write("NewClubAbout", "We raise.");
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => !SocialLayerManager.Instance.IsUserConnectedToZone, "the loss", 20);
        Click("SaveClubButton");
        Click("OkButton");
        Until(() => SocialLayerManager.Instance.IsUserConnectedToZone, "the line", 20);
        Click("SaveClubButton");
        Until(() => CommunityManager.Instance.UserCommunity?.Description == "We raise.", "the new description", 20);
    }

    /// <param name="isRefused">Whether the server refuses to name the parts, instead of naming them late.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_banners_emblem_is_marked_as_soon_as_its_parts_can_be_chosen(bool isRefused)
    {
        const int PIECE = 207, FERN = 61;
        Begin();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{PIECE}}}""");
        _ = CommunityManager.Instance.CreateCommunity(
            new() { Name = "Hedge Friends", Description = "We call.", MinimumLevel = 5, LocationId = 1, Badge = new(1, 21, 46, PIECE) });
        Until(() => Reachable("EditClubButton") is not null, "the club", 20);
        Server.Switch("""{"switch":"hold","path":"team/get-badge-parts","times":1}""");
        if (isRefused) Server.Switch("""{"switch":"error","path":"team/get-badge-parts","messageCode":801}""");
        Click("EditClubButton");
        Wait(1);
        // A fern is the first emblem that every club can use.
        Assert.Equal((null, true), (Stage.Root.Find($"Part {FERN}"), IsWaiting()));
        Server.Switch("""{"switch":"release","path":"team/get-badge-parts"}""");
        Until(() => Stage.Root.Find($"Part {FERN}") is not null, "the parts", 10);
        Assert.False(IsWaiting());
        // The marked emblem is in the middle of its row.
        Assert.Equal(0, Stage.Root.Find($"Part {PIECE}")?.X);

        bool IsWaiting() => Stage.Root.Find<CommunitySearchCreateEditPopup>().Single().Find<Loader>().Any(static sign => sign.IsActiveInTree);
    }

    [Fact]
    public void A_founder_hands_their_club_over_and_is_a_manager_then()
    {
        Begin();
        var clubs = CommunityManager.Instance;
        _ = clubs.CreateCommunity(new() { Name = "Hedge Friends", Description = "We call.", MinimumLevel = 5, LocationId = 1, Badge = new(1, 21, 46, 61) });
        Until(() => clubs.UserCommunity is not null, "the club", 20);
        var heir = Server.Ask(static server =>
            Villager.All.First(villager => server.Database.Number($"SELECT 1 FROM club_member WHERE player = {villager.Id}") == 0).Id);
        Server.Ask(server => server.Database.Execute($"INSERT INTO club_member VALUES ({heir}, {clubs.CommunityID}, {(int)RankType.Manager}, 0)"));
        _ = clubs.RefreshOwnClub(bypassCooldown: true);
        Until(() => clubs.UserCommunity!.Members.Count == 2, "the manager", 20);
        PopupManager.Instance.Show(new CommunityToSee(Room: CommunityRoom.Members));
        Click($"Menu {heir}");
        Click("Promote");
        Click("YesButton");
        Until(() => clubs.UserCommunity!.GetMember(heir)!.Rank == RankType.Founder, "the new founder", 20);
        Assert.Equal(RankType.Manager, clubs.UserCommunityRank);
        Until(() => Reachable("LeaveClubButton") is not null && Reachable("EditClubButton") is null, "the manager's buttons", 5);
    }

    [Fact]
    public void A_failed_request_for_news_of_the_own_club_does_not_interrupt_the_player()
    {
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => CommunityManager.Instance.UserInCommunity && PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the club", 20);
        PutNewsAway();
        Server.Switch("""{"switch":"error","path":"team/get-profile","messageCode":500}""");
        _ = CommunityManager.Instance.RefreshOwnClub(bypassCooldown: true);
        Wait(1);
        Assert.False(PopupManager.Instance.IsAPopupOpen);
    }

    [Fact]
    public void Members_of_another_club_can_be_looked_at_but_not_sent_away()
    {
        Begin();
        PopupManager.Instance.Show(new CommunityToSee(1));
        Until(() => Stage.Root.Find<RoundButton>().Any(static button => button.Name.StartsWith("Menu ", StringComparison.Ordinal)), "the members", 20);
        Click(Stage.Root.Find<RoundButton>().First(static button => button.Name.StartsWith("Menu ", StringComparison.Ordinal)).Name);
        Until(() => Reachable("Profile") is not null, "the menu", 5);
        Assert.Null(Reachable("Kick"));
        Assert.Null(Reachable("Write"));
        Click("Profile");
        Until(() => PopupManager.Instance.IsPopupOpen<PlayersProfilePopup>(), "the profile", 10);
    }

    [Fact]
    public void Club_talk_that_was_read_stays_read_after_a_restart()
    {
        Begin();
        Join();
        var sender = CommunityTalk.Chat!.Messages.First(static line => Villager.Find((int)line.Sender) is not null).Sender;
        Server.Ask(server => server.Database.Execute(
            $"""
            INSERT INTO club_line (club, sender, sent_at, type, value, args)
            VALUES (1, {sender}, {Server.Now.ToUnixTimeSeconds() + 1}, {(int)MessageType.Free}, {"Tea?"}, {"{}"})
            """));
        foreach (var unread in (int[])[1, 0])
        {
            StartGame();
            UntilLobby();
            Until(() => CommunityTalk.Chat is { Messages.Count: > 0 }, "the talk", 20);
            Assert.Equal(unread, CommunityTalk.Chat!.UnreadMessages);
            MessagingManager.Instance.MarkAsRead(CommunityTalk.Chat);
        }
    }

    [Fact]
    public void Founding_another_club_begins_with_an_empty_page()
    {
        Begin();
        Click("ClubButton");
        Click("FoundClubButton");
        Write("NewClubName", "First of all");
        Write("NewClubAbout", "We begin.");
        Click("SaveClubButton");
        Server.Switch("""{"switch":"hold","path":"team/get-profile"}""");
        Click("YesButton");
        Until(() => Stage.Root.Find("ClubRooms") is { IsActiveInTree: true }, "the new club", 20);
        _ = CommunityManager.Instance.LeaveCommunity();
        Until(() => PopupManager.Instance.IsPopupOpen<CommunityPopup>(), "the way to another club", 5);
        // The club's data arrives while its window is still fading. Nobody needs it any more.
        Server.Switch("""{"switch":"release","path":"team/get-profile"}""");
        Click("FoundClubButton");
        Until(() => Stage.Root.Find<TextField>().Any(static line => line is { Name: "NewClubName", IsActiveInTree: true }), "the page", 20);
        Assert.Equal("", Stage.Root.Find<TextField>().Single(static line => line is { Name: "NewClubName", IsActiveInTree: true }).Value);
    }

    [Fact]
    public void The_list_of_clubs_opens_even_if_the_connection_is_lost_while_leaving_a_club()
    {
        Begin();
        Join();
        PopupManager.Instance.Show(new CommunityToSee());
        Server.Switch($$"""{"switch":"hold","command":"{{CommunityCommands.LEFT}}"}""");
        _ = CommunityManager.Instance.LeaveCommunity();
        Until(() => Server.Ask(server => server.Database.Number($"SELECT count(*) FROM club_member WHERE player = {User.UserID}")) == 0, "the way out", 20);
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => Reachable("FoundClubButton") is not null && !PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the doors", 40);
    }

    [Theory]
    [InlineData(10, 100, "Your 10 points from this week stay with the club.")]
    [InlineData(300, 3_000, "You will lose this week's chest: gold, size M.")]
    [InlineData(3_000, 50_000, "You keep your full treasure chest: you'll find it in your belongings.")]
    public void A_player_who_is_about_to_leave_is_told_what_becomes_of_their_chest(int own, int all, string told)
    {
        Begin();
        Join();
        Until(() => CommunityChallengeManager.Instance.CurrentChallenge is not null, "the fair", 20);
        var way = CommunityChallengeManager.Instance.CurrentChallenge!;
        (way.PersonalProgress, way.Progress) = (own, all);
        Assert.Equal([told], CommunityChallengeManager.Instance.LostByLeaving.Select(static text => text.Value));
    }

    [Fact]
    public void Club_chat_hides_what_a_muted_player_says_but_not_what_they_do()
    {
        Begin();
        Join();
        var talk = CommunityTalk.Chat!;
        var noisy = talk.Messages.First(static line => Villager.Find((int)line.Sender) is not null).Sender;
        _ = MuteList.Instance.SetPlayerMuted((int)noisy, true);
        Until(() => MuteList.Instance.IsPlayerMuted(noisy), "the silence", 20);
        MessageType[] told = [MessageType.Free, MessageType.JoinTable, MessageType.RequestJoin, MessageType.PlayerLeft];
        var now = Server.Now.ToUnixTimeSeconds();
        foreach (var type in told)
        {
            MessagingManager.Instance.AddMessage(talk.ID, Channel.Community, new("", type) { Sender = noisy, Timestamp = now });
            Server.Ask(server => server.Database.Execute(
                $"INSERT INTO club_line (club, sender, sent_at, type, value, args) VALUES (1, {noisy}, {now}, {(int)type}, '', {"{}"})"));
        }
        Assert.Equal(told[2..], Heard(talk.Messages));
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => CommunityTalk.Chat is { } anew && anew != talk, "the talk after the gap", 40);
        Assert.Equal(told[2..], Heard(CommunityTalk.Chat!.Messages));

        MessageType[] Heard(IEnumerable<Message> lines) =>
            [.. lines.Where(line => line.Sender == noisy && line.Timestamp == now).Select(static line => line.Type)];
    }

    [Fact]
    public void A_player_who_reads_older_lines_keeps_their_place_and_days_stand_in_their_order()
    {
        Begin();
        Join();
        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{bo.Id}}}""");
        Until(() => FriendsManager.Instance.IsFriend(bo.Id), "the friendship", 10);
        var now = Server.Now.ToUnixTimeSeconds();
        for (var i = 0; i < 12; i++) Say($"Line {i}", now);
        PopupManager.Instance.Show(new CommunityToSee(Room: CommunityRoom.Talk));
        Until(() => Shows("Line 11"), "the talk", 10);
        var view = Stage.Root.Find("ChatLines")!.Find<ScrollView>().Single();
        // The lines exist one frame before the list has its size.
        Until(() => view.Shows(Line("Line 11")), "the last line", 5);
        // The writer isn't in the club, but is the player's friend. So the game knows their name.
        Assert.True(Shows(bo.Name));
        Assert.False(Shows("Former member"));

        Say("Seen at once", now);
        Until(() => view.Shows(Line("Seen at once")), "the new line", 5);
        Assert.Null(Reachable("NewLinesButton"));
        view.JumpTo(Line("Line 2"), 0.5f);
        Wait(0.5f);
        var place = Line("Line 2").WorldPosition.Y;
        Say("Told afterwards", now - 24 * 60 * 60);
        Wait(0.5f);
        Assert.Equal(place, Line("Line 2").WorldPosition.Y, 1f);
        Assert.Null(Reachable("NewLinesButton"));
        var days = Stage.Root.Find("ChatLines")!.Find<Node>().Where(static node => node.Name == "Day")
            .Select(static day => day.Find<Label>().Single().Shown).ToArray();
        Assert.Equal(days.Distinct(), days);

        // Bo joins the club, and the line about that comes at the same time.
        CommunityManager.Instance.UserCommunity!.Members.Add(new() { UserId = bo.Id, Name = bo.Name, Rank = RankType.Manager });
        CommunityEvents.OnCommunityUpdated.Raise();
        Say("Here I am", now);
        Wait(0.5f);
        Assert.Equal(place, Line("Line 2").WorldPosition.Y, 1f);
        Assert.True(Shows("Manager"));

        // The chat keeps a limited number of lines, so these new ones push out older ones.
        for (var i = 0; i < 36; i++) Say($"Unseen {i}", now);
        Wait(0.5f);
        Assert.Equal(place, Line("Line 2").WorldPosition.Y, 1f);
        Click("NewLinesButton");
        Until(() => view.Shows(Line("Unseen 35")) && Reachable("NewLinesButton") is null, "the end", 5);

        void Say(string words, long at) =>
            MessagingManager.Instance.AddMessage(CommunityTalk.Chat!.ID, Channel.Community, new(words, MessageType.Free) { Sender = bo.Id, Timestamp = at });

        Label Line(string words) => Stage.Root.Find<Label>().First(label => label.IsActiveInTree && label.Shown == words);
    }

    [Fact]
    public void The_server_decides_the_price_and_the_size_of_a_club()
    {
        Begin();
        var rules = CommunityManager.Instance.Config.Config;
        (rules.CreatePriceType, rules.CreatePriceValue, rules.MaxMembers) = (Prize.CHIPS, 2_000_000_000, 20);
        Click("ClubButton");
        Click("SearchClubsButton");
        Until(() => Shows("1 – 20"), "any size", 10);
        Click("ClubSizeButton");
        Click("MoreButton");
        Until(() => Shows("5 – 20"), "the chosen sizes", 10);
        Key(Engine.Input.Key.Escape);
        Click("BackButton");
        Click("FoundClubButton");
        Until(() => Shows("2,000,000,000"), "the price", 10);
        Write("NewClubName", "Gold Friends");
        Write("NewClubAbout", "We count.");
        Click("SaveClubButton");
        Until(() => Shows("more chips for this") || Shows("enough chips for a new banner"), "what is missing", 10);
    }

    [Fact]
    public void A_club_is_only_said_to_be_gone_if_the_server_says_so()
    {
        Begin();
        Server.Switch("""{"switch":"error","path":"team/get-profile","status":503}""");
        PopupManager.Instance.Show(new CommunityToSee(1));
        Until(() => Shows("The clubs can't be reached"), "why the club doesn't open", 20);
        Assert.False(Shows("taken its banner down"));

        // A player who logs out while they wait isn't told anything.
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Server.Switch("""{"switch":"hold","path":"team/get-profile"}""");
        PopupManager.Instance.Show(new CommunityToSee(1));
        Wait(0.5f);
        Session.Instance.Logout();
        Until(() => Reachable("PlayAsGuestButton") is not null, "the log-in", 30);
        Assert.False(PopupManager.Instance.IsAPopupOpen);
    }

    [Fact]
    public void Members_can_open_their_club_without_the_social_connection()
    {
        Begin();
        Join();
        var club = CommunityManager.Instance.CommunityID;
        // New connections stay silent as well, so the social connection doesn't come back during this test.
        Server.Switch("""{"switch":"silent","where":"socket","seconds":120}""");
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => !SocialLayerManager.Instance.IsUserConnectedToZone, "the loss", 20);
        var enter = typeof(CommunityManager).GetMethod("Enter", System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Instance)!;
        enter.Invoke(CommunityManager.Instance, [-1]);
        enter.Invoke(CommunityManager.Instance, [club]);
        Assert.Null(CommunityManager.Instance.UserCommunity);
        Assert.True(ShowsKey("TO_MY_CLUB"));
        Click("ClubButton");
        Until(() => CommunityManager.Instance.UserCommunity is not null, "the club", 5);
        Assert.False(SocialLayerManager.Instance.IsUserConnectedToZone);
        Assert.True(Shows("Leave"));
    }

    [Fact]
    public void Points_for_the_club_appear_between_the_cart_and_the_name_of_the_hand()
    {
        Begin();
        Join();
        Server.Switch("""{"switch":"bots","perTable":3,"delay":0}""");
        TakeSeat();
        // Other servers also report hands without points.
        Server.Ask(static server =>
        {
            var table = server.Floor.Tables.Single();
            table.Announcer.SendAtOnce(CommunityChallengeProgress.NAME, new CommunityChallengeProgress { PlayerIndex = table.Seats.Humans.Single().Number });
            return true;
        });
        Wait(1);
        Assert.Null(Stage.Root.Find("ClubPoints"));
        Session.Instance.AutoPlayPoker = true;
        RewardTextAnimation? points = null;
        Until(() => (points = Stage.Root.Find("ClubPoints") as RewardTextAnimation) is not null, "the points", 90);
        Assert.True(points!.X + points.WidthOfText / 2 < 0, "They reach into the right half of the seat, where the name of the hand is.");
        Assert.True(points.X - points.WidthOfText / 2 > -290, "They reach under the merchant's cart.");
    }

    /// <summary>For members of a club, the cart stands further to the right than for others, beside the club's button.</summary>
    [Fact]
    public void The_merchants_cart_covers_no_boosters_clock_at_the_seat()
    {
        Begin();
        Join();
        StartGame();
        UntilLobby();
        PutNewsAway();
        TakeSeat();
        Until(() => Reachable("CartButton") is not null && Stage.Root.Find<PokerUserView>().Any(), "the cart and the player's seat", 20);
        var cart = Reachable("CartButton")!.Find<Image>().First();
        var roof = cart.Box.In(cart.World);
        var clocks = Stage.Root.Find<PokerUserView>().Single().Find<BoosterClock>().Select(static clock => new Box(-20, -20, 170, 40).In(clock.World)).ToArray();
        Assert.Equal(3, clocks.Length);
        Assert.All(clocks, clock => Assert.True(clock.Bottom >= roof.Top || clock.Left >= roof.Right, $"{clock} lies under the cart at {roof}."));
    }

    [Fact]
    public void A_booster_doubles_the_points_for_the_club_while_the_player_watches()
    {
        Begin();
        Join();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.COMMUNITY_BOOSTER}},"amount":1}""");
        Until(static () => InventoryManager.Instance.GetInventoryAmount(ItemIds.COMMUNITY_BOOSTER) == 1, "the booster", 10);
        _ = InventoryManager.Instance.UseItem(ItemManager.Instance.GetItemData(ItemIds.COMMUNITY_BOOSTER)!);
        Until(static () => BoostersManager.Instance.CommunityPointsMultiplier == 2, "twice the points", 10);
        Server.Switch("""{"switch":"bots","perTable":3,"delay":0}""");
        TakeSeat();
        Session.Instance.AutoPlayPoker = true;
        Until(() => SeesPoints(2) || SeesPoints(8), "the usual points", 90);
        var isWon = SeesPoints(8);
        Until(() => SeesPoints(isWon ? 16 : 4), "twice as many", 2);

        bool SeesPoints(int points) => Stage.Root.Find("ClubPoints")?.Find<Label>().Single().Shown.Trim() == $"+{points}";
    }

    [Fact]
    public void The_whole_club_is_called_to_a_table_as_long_as_there_is_room()
    {
        Begin();
        Join();
        Server.Switch("""{"switch":"bots","perTable":0}""");
        TakeSeat();
        var game = GamesController.Instance.Active!;
        Assert.Empty(FriendsManager.Instance.GetFriendList());
        PopupManager.Instance.Show(new CallToTable(game));
        Click("CallClubButton");
        Until(() => CommunityTalk.Chat!.Messages.Any(static line => line.Type == MessageType.JoinTable), "the call", 20);
        PopupManager.Instance.Hide<FriendInviteToTablePopup>();

        Server.Switch("""{"switch":"bots","perTable":8}""");
        Until(() => game.Table.Seats.Players.Count == game.Table.Seats.Size, "a full table", 60);
        PopupManager.Instance.Show(new CallToTable(game));
        Until(() => Shows("The whole club"), "the drawer", 20);
        Assert.False(Stage.Root.Find("CallClubButton")!.Active);
    }

    [Fact]
    public void At_a_table_the_clubs_button_counts_unread_lines_and_leads_to_them()
    {
        Begin();
        Join();
        Server.Switch("""{"switch":"bots","perTable":3}""");
        TakeSeat();
        MessagingManager.Instance.AddMessage(CommunityTalk.Chat!.ID, Channel.Community, new("Tea?", MessageType.Free)
        { Sender = 2, Timestamp = Server.Now.ToUnixTimeSeconds() + 60 });
        // A villager may have greeted the new member by now.
        Until(() => Stage.Root.Find("ClubButton")!.Find<Label>().Any(static label => label.Shown == $"{CommunityTalk.Waiting}"),
            "the number of unread lines", 5);
        Click("ClubButton");
        Until(() => Shows("Tea?"), "the unread line", 20);

        PopupManager.Instance.HideAllPopups(closeAll: true);
        _ = CommunityManager.Instance.LeaveCommunity();
        Until(() => CommunityManager.Instance.CommunityID <= 0, "the end of the membership", 20);
        Click("ClubButton");
        Until(() => PopupManager.Instance.IsPopupOpen<CommunityPopup>(), "the way to another club", 5);
    }

    [Fact]
    public void The_full_cart_is_announced_at_the_table_and_celebrated_in_the_lobby()
    {
        Begin();
        Join();
        Server.Switch("""{"switch":"bots","perTable":3}""");
        TakeSeat();
        Server.Switch($$"""{"switch":"clubPoints","userId":{{User.UserID}},"points":50000}""");
        Until(() => ShowsKey("COMMUNITY_CHALLENGE_HAS_BEEN_COMPLETED"), "the letter", 30);
        Assert.False(PopupManager.Instance.IsPopupOpen<CommunityChallengeCompletedPopup>());
        GamesController.Instance.Active!.RequestLeave();
        Until(static () => PopupManager.Instance.IsPopupOpen<CommunityChallengeCompletedPopup>(), "the fireworks", 30);
        Assert.Null(NotificationManager.Instance.GetNotification("community_challenge_completed"));
    }

    [Fact]
    public void A_daily_mission_pays_club_points_as_soon_as_the_player_has_a_club()
    {
        Begin();
        // The mission is on the list of at least every second day.
        var days = 0;
        do
        {
            Assert.InRange(++days, 1, 3);
            Server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
            StartGame();
            UntilLobby();
        }
        while (Mission() is null);
        PutNewsAway();
        Assert.False(PaysClubPoints());
        Server.Switch("""{"switch":"hold","path":"daily-mission/get-list","times":1}""");
        _ = MissionCollectionManager.Instance.Refresh(MissionCollectionManager.Instance.Daily);
        // The server writes the list for a player without a club, but keeps it.
        Wait(0.5f);
        Join();
        Server.Switch("""{"switch":"release","path":"daily-mission/get-list"}""");
        Until(PaysClubPoints, "the club points", 10);

        static bool PaysClubPoints() => Mission()!.Rewards.Any(static reward => reward.Type == MissionRewards.CLUB_POINTS);
        static Mission? Mission() => MissionCollectionManager.Instance.Daily.Missions.FirstOrDefault(
            static mission => mission is { Keyword: MissionKeywords.WIN_BIG_BLINDS, Target: 40 });
    }

    [Fact]
    public void Members_who_go_offline_do_not_move_the_list_under_a_press()
    {
        Begin();
        Join();
        using var bo = Mate();
        PopupManager.Instance.Show(new CommunityToSee(Room: CommunityRoom.Members));
        Click("HereFirst");
        Until(() => FriendStatus.Of(bo.Id).IsOnline, "the other member", 10);
        Wait(0.5f);
        var (own, order) = (Stage.Root.Find($"Member {User.UserID}")!, Order());
        var place = Stage.Screen.ToPixels(own.ToWorld(own.Box.Centre));
        Stage.Pointer.Post(new InputEvent(InputKind.Move, place));
        Stage.Pointer.Post(new InputEvent(InputKind.Down, place) { Button = 1 });
        bo.Line.Dispose();
        Until(() => !Server.Ask(server => server.Features.Get<Quillfern.Server.Social.SocialFeature>()!.Line.Connected.Contains(bo.Id)), "his loss", 5);
        // The server reports a member as offline only after some seconds.
        Server.Switch("""{"switch":"clock","forwardSeconds":20}""");
        Until(() => !FriendStatus.Of(bo.Id).IsOnline, "his leaving", 10);
        Wait(0.1f);
        Assert.Equal(order, Order());
        Stage.Pointer.Post(new InputEvent(InputKind.Up, place) { Button = 1 });
        Until(() => PopupManager.Instance.IsPopupOpen<ProfilePopup>(), "the player's profile", 5);
        Until(() => !Order().SequenceEqual(order), "the new order", 5);

        string[] Order() =>
            [.. Stage.Root.Find<Node>().Select(static row => row.Name).Where(static name => name.StartsWith("Member ", StringComparison.Ordinal))];
    }

    [Fact]
    public void The_open_list_of_members_shows_a_member_s_new_chips_and_portrait()
    {
        Begin();
        Join();
        PopupManager.Instance.Show(new CommunityToSee(Room: CommunityRoom.Members));
        var member = CommunityManager.Instance.UserCommunity!.Members.First(member => !FriendStatus.Of(member.UserId).IsOnline);
        Until(() => Stage.Root.Find($"Member {member.UserId}") is { IsActiveInTree: true }, "the list", 10);
        var (row, face) = (Stage.Root.Find($"Member {member.UserId}")!, AvatarManager.Instance.ItemAvatarList.First(face => face.ImageUrl != member.AvatarUrl));
        var place = $"/team/members/{CommunityManager.Instance.UserCommunity!.Members.FindIndex(one => one.UserId == member.UserId)}";
        Server.Switch($$"""
            {"switch":"answer","path":"team/get-profile","set":{
              "{{place}}/chips":4321,"{{place}}/avatarId":{{face.ItemId}},"{{place}}/avatarImageUrl":"{{face.ImageUrl}}"} }
            """);
        _ = CommunityManager.Instance.RefreshOwnClub(bypassCooldown: true);
        Until(() => row.Find<Label>().Any(static label => label.Shown == "4,321"), "the chips", 10);
        Assert.Equal(PlayerPictures.Of(member.UserId, face.ImageUrl), row.Find<Portrait>().Single().Picture);
    }

    [Fact]
    public void A_newcomer_learns_from_which_level_on_clubs_are_open()
    {
        StartGame();
        SignIn();
        Click("ClubButton");
        Until(() => Shows("Clubs open their doors at level 5"), "the lock", 5);
    }

    [Fact]
    public void A_player_who_joins_a_club_at_a_table_sees_it()
    {
        Begin();
        Server.Switch("""{"switch":"bots","perTable":3}""");
        TakeSeat();
        PopupManager.Instance.Show<CommunityPopup>();
        Click("SearchClubsButton");
        Click("Join");
        Until(() => Reachable("LeaveClubButton") is not null, "the club", 20);
    }

    [Fact]
    public void A_player_who_is_let_in_while_looking_at_another_club_is_told_so()
    {
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(2, CommunityType.InviteOnly);
        Until(() => CommunityManager.Instance.AppliedCommunityId == 2, "the request", 20);
        Click("OkButton");
        PopupManager.Instance.Show(new CommunityToSee(1));
        Until(() => Shows("has let you in") && Shows("River Rats"), "the message", 30);
        Click("OkButton");
        Until(() => Reachable("LeaveClubButton") is not null, "the club", 5);
        Wait(5);
        Assert.False(Shows("has let you in"));
    }

    [Fact]
    public void A_player_who_is_let_in_again_while_at_a_table_gets_a_letter()
    {
        Begin();
        Ask();
        Until(() => PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the club", 20);
        _ = CommunityManager.Instance.LeaveCommunity();
        Until(() => PopupManager.Instance.IsPopupOpen<CommunityPopup>(), "the way out", 20);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Server.Switch("""{"switch":"bots","perTable":0}""");
        TakeSeat();
        Ask();
        Until(() => Shows("has let you in"), "the letter", 30);

        // Club 2 belongs to villagers, who let everybody in after some seconds.
        void Ask()
        {
            _ = CommunityManager.Instance.JoinCommunity(2, CommunityType.InviteOnly);
            Until(() => CommunityManager.Instance.AppliedCommunityId == 2, "the request", 20);
            PopupManager.Instance.HideAllPopups(closeAll: true);
            Server.Switch("""{"switch":"clock","forwardSeconds":21}""");
        }
    }

    [Fact]
    public void The_letter_with_an_invitation_from_the_club_opens_the_talk()
    {
        Begin();
        Join();
        PutNewsAway();
        using var bo = Mate();
        var game = bo.Sit();
        Neighbour.Finish(() => bo.Line.Ask(CommunityCommands.CALL_TO_TABLE, new CallMembersToTable { GameId = game }));
        Click("AnswerButton");
        Until(() => Shows("Buy-in"), "the way to the table", 10);
    }

    [Theory]
    [InlineData("a seat there")]
    [InlineData("its minute")]
    [InlineData("the talk")]
    [InlineData("the way out of the club")]
    [InlineData("the member's silence")]
    public void A_waiting_invitation_from_the_club_disappears_with(string end)
    {
        Begin();
        Join();
        PutNewsAway();
        using var bo = Mate();
        var game = bo.Sit();
        // The game shows no invitation while the player is reading something else.
        PopupManager.Instance.ShowMessage("Something", "else");
        // The player counts as having read what was said in the second in which they joined the club.
        Server.Switch("""{"switch":"clock","forwardSeconds":2}""");
        Neighbour.Finish(() => bo.Line.Ask(CommunityCommands.CALL_TO_TABLE, new CallMembersToTable { GameId = game }));
        Until(() => Note is not null, "the call", 20);
        var begun = Stage.Time.Real;
        if (end == "a seat there")
            TableStarter.Instance.StartTournament(
                new TournamentRequest(TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001), 10_000, $"{game}"));
        if (end == "the talk") MessagingManager.Instance.MarkAsRead(CommunityTalk.Chat!);
        if (end == "the way out of the club") _ = CommunityManager.Instance.LeaveCommunity();
        if (end == "the member's silence") _ = MuteList.Instance.SetPlayerMuted(bo.Id, true);
        Until(() => Note is null, end, end == "its minute" ? 65 : 20);
        Assert.Equal(end == "its minute", Stage.Time.Real - begun > 40);
    }

    /// <summary>The player still hears where the member plays, since both are in the same club.</summary>
    [Fact]
    public void A_member_s_invitation_disappears_when_their_friendship_with_the_player_ends()
    {
        Begin();
        Join();
        using var bo = Mate();
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{bo.Id}}}""");
        Until(() => FriendsManager.Instance.IsFriend(bo.Id), "the friendship", 10);
        var game = bo.Sit();
        Neighbour.Finish(() => bo.Line.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{game}" }));
        Until(() => Shows($"{bo.Name} invites you to the table"), "the invitation", 10);
        bo.Ask(new DeleteFriend { FriendId = (int)User.UserID });
        Until(() => !FriendsManager.Instance.IsFriend(bo.Id), "the end of the friendship", 10);
        Assert.DoesNotContain(NotificationManager.Instance.GetNotifications(), note => note.ID.StartsWith($"{bo.Id} ", StringComparison.Ordinal));
    }

    private static Notification? Note =>
        NotificationManager.Instance.GetNotifications().FirstOrDefault(static note => note.ID.StartsWith("community_table_invite", StringComparison.Ordinal));

    /// <summary>Creates another member of the player's club.</summary>
    private Neighbour Mate()
    {
        var mate = new Neighbour(Server);
        Server.Switch($$"""{"switch":"account","userId":{{mate.Id}},"level":6}""");
        Neighbour.Finish(() => mate.Line.Ask(CommunityCommands.JOIN, new CommunityRequest { CommunityId = 1 }));
        Assert.True(Neighbour.Finish(() => mate.Line.Wait<CommunityBaseData>(CommunityCommands.JOINED)).IsDone);
        return mate;
    }

    private void TakeSeat()
    {
        TableStarter.Instance.StartTournament(
            new TournamentRequest(TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001), 10_000));
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 30);
    }

    private void Join()
    {
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => CommunityTalk.Chat is { Messages.Count: > 0 } && PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the club", 20);
        PopupManager.Instance.HideAllPopups(closeAll: true);
    }

    private void Write(string field, string text)
    {
        Until(() => Stage.Root.Find<TextField>().Any(found => found.Name == field), field, 20);
        Stage.Root.Find<TextField>().Single(found => found.Name == field).Value = text;
    }
}
