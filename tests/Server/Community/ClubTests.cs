using Quillfern.Cards;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Community;
using Quillfern.Server.Http;
using Quillfern.Server.Tests.Support;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tests.Community;

public sealed class ClubTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    private static int m_Clubs;

    [Fact]
    public async Task A_founder_pays_once_for_a_name_that_nobody_has_and_is_found_by_it()
    {
        using var ada = await Come();
        var plan = Plan();
        // The request is sent twice, as by a double click.
        await ada.Ask(CommunityCommands.CREATE, plan);
        await ada.Ask(CommunityCommands.CREATE, plan);
        var founded = await ada.Wait<CommunityCreateData>(CommunityCommands.CREATED);
        Assert.True(founded.IsDone);
        Assert.Equal(0, founded.Bank!.Value.BoardMoney);
        var second = await ada.Wait<CommunityCreateData>(CommunityCommands.CREATED);
        Assert.Equal((false, CommunityRefusal.IN_A_CLUB, 0), (second.IsDone, second.Reason, second.Bank!.Value.BoardMoney));
        Assert.Equal(founded.CommunityId, Assert.Single(await Search(ada, plan.Name[1..].ToUpperInvariant())).CommunityId);

        using var bo = await Come();
        Assert.Equal(CommunityRefusal.NAME_EXISTS, (await Found(bo, Plan(plan.Name.ToUpperInvariant()))).Reason);
        Assert.Equal(CommunityRefusal.NAME_EXISTS, (await Found(bo, Plan(plan.Name.Replace(" ", "  ", StringComparison.Ordinal)))).Reason);
        Assert.Equal(CommunityRefusal.INVALID_NAME, (await Found(bo, Plan("<b>All in"))).Reason);
        await server.Switch($$"""{"switch":"account","userId":{{bo.Player.Id}},"gold":99}""");
        Assert.Equal(CommunityRefusal.TOO_LITTLE_MONEY, (await Found(bo, Plan())).Reason);
        await server.Switch($$"""{"switch":"account","userId":{{bo.Player.Id}},"gold":500,"level":4}""");
        var refused = await Found(bo, Plan());
        Assert.Equal((CommunityRefusal.REQUIREMENTS, 500), (refused.Reason, refused.Bank!.Value.BoardMoney));
    }

    /// <summary>Names and types are written out here, since other games depend on them.</summary>
    [Fact]
    public async Task Any_game_can_found_a_club_change_it_and_talk_there()
    {
        using var ada = await Come();
        var badge = new SocketObject { ["bgColorId"] = 1, ["patternId"] = 21, ["patternColorId"] = 46, ["tokenId"] = 61 };
        var plan = Rules(type: 0);
        (plan["name"], plan["communityBadge"]) = (Plan().Name, badge);
        var club = (await Do("createTeam", plan, "TeamCreate")).Int("teamId");
        var told = await Do("joinTeamRoom", new() { ["teamId"] = club }, "initTeamData");
        Assert.Equal(badge.ToJson(), told.Object("teamData")!.Object("badge")!.ToJson());

        Assert.Equal(1, (await Do("editTeam", Rules(type: 1), "TeamEdit")).Object("team")!.Int("type"));
        badge["bgColorId"] = 3;
        Assert.Equal(badge.ToJson(), (await Do("setCommunityBadge", badge, "SetBadge")).Object("badge")!.ToJson());
        var line = new SocketObject { ["value"] = "Hello", ["type"] = 0 };
        var heard = await Do("userSendChatMessage", new() { ["message"] = line }, "teamChat", static told => told.Text("value").Length > 0);
        Assert.Equal(("Hello", 0, (long)ada.Player.Id), (heard.Text("value"), heard.Int("type"), heard.Long("sender")));
        Assert.True((await Do("leaveTeam", [], "TeamLeave")).Bool("success"));

        static SocketObject Rules(int type) =>
            new() { ["description"] = "We call.", ["type"] = type, ["minChips"] = 0L, ["minLevel"] = 5, ["locationId"] = 2 };

        async Task<SocketObject> Do(string command, SocketObject request, string answer, Func<SocketObject, bool>? fits = null)
        {
            await ada.Send(new ExtensionMessage(command, request));
            return (await ada.Wait(answer, fits)).Payload;
        }
    }

    [Theory]
    [InlineData("Les Hérissons", "heris", "HÉRIS")]
    [InlineData("Große Öfen", "grosse of", "OFEN")]
    [InlineData("Cœur et Ñandú", "coeur", "nandu")]
    [InlineData("Ёлки", "елки", "ЁЛК")]
    public async Task Clubs_are_found_without_their_accents(string name, params string[] searches)
    {
        using var ada = await Come();
        var club = (await Found(ada, Plan(name))).CommunityId;
        foreach (var search in searches) Assert.Equal(club, Assert.Single(await Search(ada, search)).CommunityId);
    }

    [Fact]
    public async Task Members_of_village_clubs_have_the_level_that_their_club_requires()
    {
        using var ada = await Come();
        foreach (var found in (await ada.Player.Ask(new CommunitySearchRequestData { LocationId = 1 })).Communities)
        {
            var club = (await ada.Player.Ask(new CommunityGetProfileRequestData { CommunityId = found.CommunityId })).Community!;
            // Players' clubs have no description that is translated. Villagers can end up alone there.
            if (club.DescriptionKey == "") continue;
            Assert.All(club.Members.Where(static member => Villager.Find(member.UserId) is not null), member =>
                Assert.InRange(member.Level, club.MinimumLevel, int.MaxValue));
        }
    }

    [Fact]
    public async Task A_player_who_has_left_three_clubs_in_a_day_learns_why_none_would_take_them()
    {
        using var ada = await Come();
        for (var i = 0; i < 3; i++)
        {
            Assert.Equal("", (await Look()).Reason);
            await Found(ada, Plan());
            await ada.Ask(CommunityCommands.LEAVE);
            await ada.Wait(CommunityCommands.LEFT);
            await server.Switch($$"""{"switch":"account","userId":{{ada.Player.Id}},"gold":100}""");
        }
        var found = await Look();
        Assert.Equal((0, CommunityRefusal.LEFT_TOO_MANY), (found.Communities.Count, found.Reason));

        Task<CommunitySearchResponseData> Look() => ada.Player.Ask(new CommunitySearchRequestData { LocationId = 1, OnlyEligibleTeams = true });
    }

    [Fact]
    public async Task A_player_who_asks_is_let_in_by_the_founder_at_once_or_finds_the_answer_when_they_come_back()
    {
        using var ada = await Come();
        var club = (await Found(ada, Plan(type: CommunityType.InviteOnly))).CommunityId;
        using var bo = await Come();
        Assert.True((await Ask<CommunityBaseData>(bo, CommunityCommands.APPLY, new CommunityRequest { CommunityId = club }, CommunityCommands.APPLIED)).IsDone);
        // Players can't accept their own request.
        Assert.Equal(CommunityRefusal.MAY_NOT_HANDLE, (await Answer(bo, bo.Player.Id)).Reason);
        Assert.True((await Answer(ada, bo.Player.Id)).IsDone);
        Assert.True((await bo.Wait<CommunityApplicationResponseData>(CommunityCommands.APPLICATION_ANSWERED)).IsAccepted);
        Assert.Equal([ada.Player.Id, bo.Player.Id], (await Open(bo, club)).Members.Select(member => member.UserId));

        var cleo = await Come();
        await Ask<CommunityBaseData>(cleo, CommunityCommands.APPLY, new CommunityRequest { CommunityId = club }, CommunityCommands.APPLIED);
        cleo.Dispose();
        Assert.True((await Answer(ada, cleo.Player.Id)).IsDone);
        using var back = await Connect(cleo.Player);
        var own = (await back.Wait<PlayerStatusUpdate>(PlayerStatusUpdate.NAME)).userUpdateList.Last();
        Assert.Equal((cleo.Player.Id, club, -1), (own.userId, own.teamId, own.appliedTeamId));
        Assert.Equal(club, (await back.Player.Ask("config/get-game-data")).Member("user").Int("teamId"));
        Assert.Contains((await back.Player.Ask(new GetNotifications())).Notifications, letter =>
            letter.Type == ClubNotices.APPROVED && letter.User.CommunityId == club);
    }

    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, false)]
    public async Task Two_members_who_answer_a_request_at_the_same_moment_both_learn_the_outcome(bool isAccepted, bool isAcceptedAgain)
    {
        using var ada = await Come();
        var club = (await Found(ada, Plan())).CommunityId;
        using var bo = await Enter(club);
        await Change(ada, bo, RankType.Manager);
        await Ask<CommunityEditData>(ada, CommunityCommands.EDIT, Plan(type: CommunityType.InviteOnly), CommunityCommands.EDITED);
        using var cleo = await Come();
        await Ask<CommunityBaseData>(cleo, CommunityCommands.APPLY, new CommunityRequest { CommunityId = club }, CommunityCommands.APPLIED);
        await Answer(ada, cleo.Player.Id, isAccepted);
        // All members hear of the founder's answer.
        await bo.Wait(CommunityCommands.APPLICATION_HANDLED);
        var outcome = await Answer(bo, cleo.Player.Id, isAcceptedAgain);
        Assert.Equal((true, "", isAccepted, isAccepted ? cleo.Player.Id : null),
            (outcome.IsDone, outcome.Reason, outcome.IsAccepted, outcome.Member?.UserId));
        Assert.Equal(isAccepted ? 3 : 2, (await Open(ada, club)).Members.Count);
    }

    [Fact]
    public async Task Members_of_a_club_can_do_only_what_their_rank_allows()
    {
        using var ada = await Come();
        var club = (await Found(ada, Plan())).CommunityId;
        var (bo, cleo, dan) = (await Enter(club), await Enter(club), await Enter(club));
        await Change(ada, bo, RankType.Manager);
        // A request without a rank doesn't make anybody the founder.
        Assert.False((await Ask<CommunityChangeRankData>(
            ada, CommunityCommands.CHANGE_RANK, new MemberRequest { UserId = bo.Player.Id }, CommunityCommands.RANK_CHANGED)).IsDone);

        // Rookies and strangers can't remove or promote anybody, and managers nobody of a higher rank.
        using var stranger = await Come();
        foreach (var (player, about) in ((SocialPlayer, SocialPlayer)[])[(cleo, dan), (cleo, ada), (bo, ada), (stranger, cleo)])
        {
            Assert.False((await Kick(player, about)).IsDone);
            Assert.False((await Change(player, about, RankType.Rookie)).IsDone);
        }
        Assert.False((await Change(bo, cleo, RankType.Manager)).IsDone);
        Assert.False((await Ask<CommunityEditData>(bo, CommunityCommands.EDIT, Plan(), CommunityCommands.EDITED)).IsDone);
        Assert.Equal([RankType.Founder, RankType.Manager, RankType.Rookie, RankType.Rookie], (await Open(ada, club)).Members.Select(member => member.Rank));

        Assert.True((await Change(bo, cleo, RankType.Member)).IsDone);
        Assert.True((await Kick(bo, dan)).IsDone);
        Assert.Equal(dan.Player.Id, (await dan.Wait(CommunityCommands.KICKED)).Payload.Int("memberUserId"));
        Assert.Equal(CommunityRefusal.WAS_KICKED, (await Join(dan, club)).Reason);

        Assert.Equal(CommunityRefusal.FOUNDER_CANNOT_LEAVE, (await Leave(ada)).Reason);
        var heirs = (await Change(ada, cleo, RankType.Founder)).UpdatedRanks.Select(changed => (changed.UserId, changed.UserRank));
        Assert.Equal([(cleo.Player.Id, RankType.Founder), (ada.Player.Id, RankType.Manager)], heirs);
        // A manager can remove neither another manager nor themselves.
        foreach (var about in (SocialPlayer[])[ada, bo]) Assert.False((await Kick(bo, about)).IsDone);
        Assert.True((await Leave(ada)).IsDone);

        // When the founder's account is deleted, the most senior member leads the club. When the last member leaves, the club ends.
        await server.Ask(world =>
        {
            world.Features.Get<CommunityFeature>()!.DeletePlayer(cleo.Player.Id);
            world.Accounts.Delete(cleo.Player.Id);
            return true;
        });
        var told = await Ask<CommunityInitData>(bo, CommunityCommands.JOIN_ROOM, new CommunityRequest { CommunityId = club }, CommunityCommands.INIT);
        Assert.Equal(RankType.Founder, told.Community.Members.Single().Rank);
        Assert.Equal($"Guest{bo.Player.Id}", told.Messages[^1].Args.Text(TalkArguments.RECEIVER));
        Assert.DoesNotContain(told.Messages, message => message.Args.ToJson().Contains($"Guest{cleo.Player.Id}", StringComparison.Ordinal));
        var name = told.Community.Name;
        Assert.True((await Leave(bo)).IsDone);
        Assert.Empty(await Search(ada, name));
        foreach (var player in (SocialPlayer[])[bo, cleo, dan]) player.Dispose();
    }

    [Theory]
    [InlineData(CommunityCommands.LEAVE)]
    [InlineData(CommunityCommands.KICK)]
    public async Task Former_members_no_longer_see_each_other_online_unless_they_are_friends(string how)
    {
        using var ada = await Come();
        var club = (await Found(ada, Plan())).CommunityId;
        using var bo = await Enter(club);
        using var cleo = await Enter(club);
        await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{bo.Player.Id}}}""");
        if (how == CommunityCommands.KICK) await Kick(ada, bo);
        else await Leave(bo);
        foreach (var (player, gone) in ((SocialPlayer, SocialPlayer)[])[(bo, cleo), (cleo, bo)])
        {
            var removal = await player.Wait(PlayerStatusUpdate.NAME, static update => SocketRecord.Read<PlayerStatusUpdate>(update).removeUser);
            Assert.Contains(gone.Player.Id, SocketRecord.Read<PlayerStatusUpdate>(removal.Payload).userUpdateList.Select(static user => user.userId));
        }
        Assert.NotNull(bo.Friend(ada.Player.Id));
    }

    /// <summary>Bo was promoted under an earlier name. Now he and Cleo have the same one.</summary>
    [Fact]
    public async Task When_an_account_is_deleted_the_lines_about_its_player_go_whatever_their_name_was()
    {
        using var ada = await Come();
        var club = (await Found(ada, Plan())).CommunityId;
        using var bo = await Enter(club);
        using var cleo = await Enter(club);
        await Change(ada, bo, RankType.Member);
        await server.Ask(world =>
        {
            foreach (var player in new[] { bo, cleo }) world.Accounts.Rename(player.Player.Id, "Robin");
            // A line of an earlier server, which contains only the name.
            var names = new SocketObject { [TalkArguments.RECEIVER] = "Robin" }.ToJson();
            return world.Database.Execute($"""
                INSERT INTO club_line (club, sender, sent_at, type, value, args)
                VALUES ({club}, {ada.Player.Id}, 0, {(int)MessageType.PlayerDemoted}, '', {names})
                """);
        });
        await Change(ada, cleo, RankType.Manager);
        await server.Ask(world =>
        {
            world.Features.Get<CommunityFeature>()!.DeletePlayer(bo.Player.Id);
            world.Accounts.Delete(bo.Player.Id);
            return true;
        });
        var told = await Ask<CommunityInitData>(ada, CommunityCommands.JOIN_ROOM, new CommunityRequest { CommunityId = club }, CommunityCommands.INIT);
        var line = Assert.Single(told.Messages, static line => line.Args.Text(TalkArguments.RECEIVER).Length > 0);
        Assert.Equal($"{(int)RankType.Manager}", line.Args.Text(TalkArguments.RANK));
    }

    [Fact]
    public async Task An_invitation_opens_closed_doors_to_players_who_have_got_it()
    {
        using var ada = await Come();
        var club = (await Found(ada, Plan(type: CommunityType.Closed))).CommunityId;
        using var bo = await Come();
        Assert.False((await Join(bo, club)).IsDone);
        Assert.True((await Ask<CommunityBaseData>(
            ada, CommunityCommands.INVITE, new InviteForCommunity { ReceiverId = bo.Player.Id }, CommunityCommands.INVITED)).IsDone);
        Assert.False((await Ask<CommunityBaseData>(
            ada, CommunityCommands.INVITE, new InviteForCommunity { ReceiverId = bo.Player.Id }, CommunityCommands.INVITED)).IsDone);
        var letter = (await bo.Player.Ask(new GetNotifications())).Notifications.Single(letter => letter.Type == ClubNotices.INVITE).Id;
        using var cleo = await Come();
        Assert.False((await Accept(cleo)).IsDone);
        Assert.True((await Accept(bo)).IsDone);
        Assert.DoesNotContain((await bo.Player.Ask(new GetNotifications())).Notifications, kept => kept.Id == letter);

        Task<CommunityBaseData> Accept(SocialPlayer player) =>
            Ask<CommunityBaseData>(
                player, CommunityCommands.ACCEPT_INVITE, new AcceptCommunityInvite { NotificationId = letter }, CommunityCommands.INVITE_ACCEPTED);
    }

    [Fact]
    public async Task Two_clubs_of_the_villagers_are_choosy()
    {
        using var ada = await Come();
        await server.Switch($$"""{"switch":"account","userId":{{ada.Player.Id}},"level":7,"chips":99999}""");
        Assert.False((await Join(ada, await NumberOf("THE SPARE KEY"))).IsDone);
        Assert.False((await Join(ada, await NumberOf("NIGHT OWLS"))).IsDone);
        await server.Switch($$"""{"switch":"account","userId":{{ada.Player.Id}},"chips":100000}""");
        Assert.True((await Join(ada, await NumberOf("NIGHT OWLS"))).IsDone);

        Task<int> NumberOf(string name) => server.Ask(game => (int)game.Database.Number($"SELECT id FROM club WHERE name_key = {name}"));
    }

    [Fact]
    public async Task A_player_who_asks_to_be_let_in_can_be_answered_however_much_is_told_meanwhile()
    {
        using var ada = await Come();
        var club = (await Found(ada, Plan(type: CommunityType.InviteOnly))).CommunityId;
        using var bo = await Come();
        await Ask<CommunityBaseData>(bo, CommunityCommands.APPLY, new CommunityRequest { CommunityId = club }, CommunityCommands.APPLIED);
        for (var i = 0; i < 60; i++) await Ask<CommunityEditData>(ada, CommunityCommands.EDIT, Plan(type: CommunityType.InviteOnly), CommunityCommands.EDITED);
        var lines = (
            await Ask<CommunityInitData>(ada, CommunityCommands.JOIN_ROOM, new CommunityRequest { CommunityId = club }, CommunityCommands.INIT)).Messages;
        Assert.Equal((50, bo.Player.Id), (lines.Count, lines.Single(static line => line.Type == MessageType.RequestJoin).Sender));
    }

    [Fact]
    public async Task A_request_that_was_lost_with_old_lines_keeps_nobody_from_asking_again()
    {
        using var ada = await Come();
        var club = (await Found(ada, Plan(type: CommunityType.InviteOnly))).CommunityId;
        using var bo = await Come();
        using var cleo = await Come();
        foreach (var player in (SocialPlayer[])[bo, cleo])
            await Ask<CommunityBaseData>(player, CommunityCommands.APPLY, new CommunityRequest { CommunityId = club }, CommunityCommands.APPLIED);
        await server.Ask(world =>
        {
            world.Database.Execute($"DELETE FROM club_line WHERE sender = {bo.Player.Id}");
            // The server deletes lost requests only in data folders of that time, which lacked this column.
            world.Database.Execute($"DROP INDEX club_line_spare");
            world.Database.Execute($"ALTER TABLE club_line DROP COLUMN about");
            world.Database.Execute($"DROP TABLE club_guest");
            world.Database.Execute($"DROP TABLE club_size");
            return world.Database.Execute($"UPDATE feature SET steps = steps - 5 WHERE name = 'clubs'");
        });
        await server.Restart();
        Assert.Equal([cleo.Player.Id],
            await server.Ask(world => world.Database.Query($"SELECT player FROM club_application WHERE club = {club}", static row => row.GetInt32(0))));
    }

    [Fact]
    public async Task A_player_who_waits_is_let_in_when_a_villager_leads_the_club_and_it_has_room()
    {
        using var ada = await Come();
        var club = (await Found(ada, Plan(type: CommunityType.InviteOnly))).CommunityId;
        using var bo = await Come();
        await Ask<CommunityBaseData>(bo, CommunityCommands.APPLY, new CommunityRequest { CommunityId = club }, CommunityCommands.APPLIED);
        // The club has a villager now, and no room for anybody else.
        const int MOST_MEMBERS = 50, FIRST_GUEST = 900_000;
        var villager = await server.Ask(world =>
        {
            var free = Villager.All.First(villager => world.Database.Number($"SELECT 1 FROM club_member WHERE player = {villager.Id}") == 0).Id;
            foreach (var guest in Enumerable.Range(FIRST_GUEST, MOST_MEMBERS - 2).Append(free))
                world.Database.Execute($"INSERT INTO club_member VALUES ({guest}, {club}, {(int)RankType.Rookie}, 0)");
            return free;
        });
        Assert.True((await Ask<CommunityChangeRankData>(
            ada, CommunityCommands.CHANGE_RANK, new MemberRequest { UserId = villager, NewRank = RankType.Founder }, CommunityCommands.RANK_CHANGED)).IsDone);
        foreach (var seconds in (int[])[61, 21]) await Forward(seconds);
        Assert.Equal(MOST_MEMBERS, (await Open(ada, club)).Members.Count);

        await server.Ask(world => world.Database.Execute($"DELETE FROM club_member WHERE player = {FIRST_GUEST}"));
        await HeardLater(ada, MessageType.PlayerAccepted, 21);
        Assert.Contains((await Open(bo, club)).Members, member => member.UserId == bo.Player.Id);
    }

    [Fact]
    public async Task A_villager_who_was_invited_comes_even_if_the_server_stops_before()
    {
        using var ada = await Come();
        var club = (await Found(ada, Plan())).CommunityId;
        var villager = await server.Ask(static world =>
            Villager.All.First(villager => world.Database.Number($"SELECT 1 FROM club_member WHERE player = {villager.Id}") == 0).Id);
        await Ask<CommunityBaseData>(ada, CommunityCommands.INVITE, new InviteForCommunity { ReceiverId = villager }, CommunityCommands.INVITED);
        await server.Restart();
        Assert.Equal(club, await server.Ask(world => world.Database.Number($"SELECT club FROM club_member WHERE player = {villager}")));
    }

    [Fact]
    public async Task An_invitation_to_a_club_disappears_when_the_player_joins_without_it()
    {
        using var ada = await Come();
        var club = (await Found(ada, Plan())).CommunityId;
        using var bo = await Come();
        await Ask<CommunityBaseData>(ada, CommunityCommands.INVITE, new InviteForCommunity { ReceiverId = bo.Player.Id }, CommunityCommands.INVITED);
        Assert.Single((await bo.Player.Ask(new GetNotifications())).Notifications, static letter => letter.Type == ClubNotices.INVITE);
        Assert.True((await Join(bo, club)).IsDone);
        Assert.DoesNotContain((await bo.Player.Ask(new GetNotifications())).Notifications, static letter => letter.Type == ClubNotices.INVITE);
    }

    [Fact]
    public async Task Letters_from_a_club_disappear_when_the_player_leaves_it_or_the_club_ends()
    {
        using var ada = await Come();
        var club = (await Found(ada, Plan(type: CommunityType.InviteOnly))).CommunityId;
        using var bo = await Come();
        await Ask<CommunityBaseData>(bo, CommunityCommands.APPLY, new CommunityRequest { CommunityId = club }, CommunityCommands.APPLIED);
        await Answer(ada, bo.Player.Id);
        Assert.Equal(ClubNotices.APPROVED, Assert.Single(await Letters(bo)).Type);
        await Leave(bo);
        Assert.Empty(await Letters(bo));

        await Ask<CommunityBaseData>(ada, CommunityCommands.INVITE, new InviteForCommunity { ReceiverId = bo.Player.Id }, CommunityCommands.INVITED);
        var letter = Assert.Single(await Letters(bo));
        await Leave(ada);
        Assert.Empty(await Letters(bo));
        var late = await Ask<CommunityBaseData>(
            bo, CommunityCommands.ACCEPT_INVITE, new AcceptCommunityInvite { NotificationId = letter.Id }, CommunityCommands.INVITE_ACCEPTED);
        Assert.Equal((false, CommunityRefusal.GONE), (late.IsDone, late.Reason));

        static async Task<IReadOnlyList<Notice>> Letters(SocialPlayer player) =>
            [.. (await player.Player.Ask(new GetNotifications())).Notifications.Where(static letter => letter.User.CommunityId > 0)];
    }

    [Fact]
    public async Task Villagers_share_twelve_clubs_and_take_in_who_asks()
    {
        using var ada = await Come();
        var clubs = (await Search(ada, "")).Where(static club => club is { CommunityId: <= 12, MemberCount: >= 4 }).ToArray();
        Assert.Equal(12, clubs.Length);
        var club = clubs.First(club => club.CommunityType == CommunityType.InviteOnly && club.MinimumLevel == 5).CommunityId;
        await Ask<CommunityBaseData>(ada, CommunityCommands.APPLY, new CommunityRequest { CommunityId = club }, CommunityCommands.APPLIED);
        await server.Switch("""{"switch":"clock","forwardSeconds":21}""");
        Assert.True((await ada.Wait<CommunityApplicationResponseData>(CommunityCommands.APPLICATION_ANSWERED)).IsAccepted);
        Assert.Contains((await Open(ada, club)).Members, member => member.UserId == ada.Player.Id);

        var others = (await ada.Player.Ask(new CommunitySearchRequestData { LocationId = 1, OnlyEligibleTeams = true })).Communities;
        Assert.Contains(others, static other => other.CommunityId <= 12);
        Assert.DoesNotContain(others, other => other.CommunityId == club);
    }

    [Fact]
    public async Task A_club_banner_can_only_use_parts_that_its_members_own()
    {
        using var ada = await Come();
        var club = (await Found(ada, Plan())).CommunityId;
        using var bo = await Enter(club);
        const int WON_PIECE = 207;
        var badge = Plan().Badge.With(new() { Type = CommunityBadgePartType.Token, PartId = WON_PIECE });
        Assert.Equal(CommunityRefusal.BADGE_PARTS, (await Sew()).Reason);
        await server.Switch($$"""{"switch":"give","userId":{{bo.Player.Id}},"itemId":{{WON_PIECE}}}""");
        Assert.Contains((await ada.Player.Ask(new CommunityGetBadgePartsRequestData { CommunityId = club })).Tokens, part => part.PartId == WON_PIECE);
        Assert.True((await Sew()).IsDone);
        Assert.Equal(badge, (await Open(bo, club)).Badge);

        // The member who owns the emblem's piece leaves. The banner keeps the piece until another one is chosen.
        await Leave(bo);
        var (withPiece, plain) = (badge.With(new() { Type = CommunityBadgePartType.Background, PartId = 3 }), Plan().Badge);
        foreach (var next in (CommunityBadge[])[withPiece, plain])
        {
            badge = next;
            Assert.True((await Sew()).IsDone);
        }
        badge = withPiece;
        Assert.Equal(CommunityRefusal.BADGE_PARTS, (await Sew()).Reason);

        Task<CommunitySetBadgeData> Sew() =>
            Ask<CommunitySetBadgeData>(ada, CommunityCommands.SET_BADGE, new SetCommunityBadge { Badge = badge }, CommunityCommands.BADGE_SET);
    }

    [Fact]
    public async Task Club_chat_reaches_every_member_once_and_an_answered_request_disappears()
    {
        using var ada = await Come();
        var club = (await Found(ada, Plan(type: CommunityType.InviteOnly))).CommunityId;
        using var bo = await Come();
        await Say(bo, "Nobody hears me");
        await Ask<CommunityBaseData>(bo, CommunityCommands.APPLY, new CommunityRequest { CommunityId = club }, CommunityCommands.APPLIED);
        var request = await Heard(ada);
        Assert.Equal((MessageType.RequestJoin, (long)bo.Player.Id), (request.Type, request.Sender));
        await Answer(ada, bo.Player.Id);
        Assert.Equal(
            request.Args.Text(TalkArguments.ID), ada.Received.Single(told => told.Command == CommunityCommands.LINE_REMOVED).Payload.Text(TalkArguments.ID));
        Assert.Equal(MessageType.PlayerAccepted, (await Heard(bo)).Type);

        await Say(bo, "Good <b>evening");
        Assert.Equal("Good bevening", (await Heard(bo)).Value);
        await ada.Ping();
        await ada.Wait(CommunityCommands.SAID);
        Assert.Equal("Good bevening", (await Heard(ada)).Value);
        var kept = (
            await Ask<CommunityInitData>(bo, CommunityCommands.JOIN_ROOM, new CommunityRequest { CommunityId = club }, CommunityCommands.INIT)).Messages;
        Assert.Equal([MessageType.PlayerAccepted, MessageType.Free], kept.Select(line => line.Type));

        static Task Say(SocialPlayer player, string words) => player.Ask(CommunityCommands.SAY, new SpokenMessage { Message = new(words, MessageType.Free) });
        static async Task<Message> Heard(SocialPlayer player) => (await player.Wait<ClubMessage>(CommunityCommands.SAID)).Message!;
    }

    [Fact]
    public async Task A_player_who_joins_villagers_finds_their_talk_in_order_above_their_arrival()
    {
        using var ada = await Come();
        var club = Assert.Single(await Search(ada, "Tea at Eight")).CommunityId;
        // Villagers greet only while they are in the village, so the player joins when one of them stays there for a while.
        var members = (await ada.Player.Ask(new CommunityGetProfileRequestData { CommunityId = club })).Community!.Members;
        var now = server.Now.ToUnixTimeSeconds();
        await Forward(Enumerable.Range(0, 24 * 60).Select(static minute => 60 * minute).First(later =>
            members.Select(static member => Villager.Find(member.UserId)).OfType<Villager>().Any(villager =>
                VillagerSchedule.IsHere(villager, now + later) && VillagerSchedule.IsHere(villager, now + later + 400))));
        Assert.True((await Join(ada, club)).IsDone);
        var kept = (
            await Ask<CommunityInitData>(ada, CommunityCommands.JOIN_ROOM, new CommunityRequest { CommunityId = club }, CommunityCommands.INIT)).Messages;
        Assert.True(kept.Count > 3);
        Assert.Equal(kept.OrderBy(line => line.Timestamp), kept);
        Assert.Equal(MessageType.PlayerJoined, kept[^1].Type);

        // A villager greets the new member, but not right after another villager's line.
        Message[] said = [];
        for (var left = 20; left > 0 && said.LastOrDefault()?.ItemId != ItemIds.SHORT_TEXTS; left--)
        {
            await server.Switch("""{"switch":"clock","forwardSeconds":16}""");
            await ada.Ping();
            kept = (await Ask<CommunityInitData>(
                ada, CommunityCommands.JOIN_ROOM, new CommunityRequest { CommunityId = club }, CommunityCommands.INIT)).Messages;
            said = [.. kept.Where(static line =>
                Villager.Find((int)line.Sender) is not null && line.Type is MessageType.ShortText or MessageType.Emoticon or MessageType.GoodHandWon)];
        }
        Assert.Equal(ItemIds.SHORT_TEXTS, said[^1].ItemId);
        Assert.True(said[^1].Timestamp - said[^2].Timestamp >= 120);
    }

    [Fact]
    public async Task Villagers_do_not_repeat_their_lines_after_the_clock_was_ahead()
    {
        using var ada = await Come();
        const int CLUB = 10, DAYS = 3 * 24 * 60 * 60;
        Assert.True((await Join(ada, CLUB)).IsDone);
        List<Message> lines = [];
        foreach (var seconds in (int[])[DAYS, -DAYS, DAYS])
        {
            await Forward(seconds);
            lines = (await Ask<CommunityInitData>(
                ada, CommunityCommands.JOIN_ROOM, new CommunityRequest { CommunityId = CLUB }, CommunityCommands.INIT)).Messages;
        }
        Assert.Distinct(lines.Where(static line => line.Type is MessageType.ShortText or MessageType.Emoticon or MessageType.GoodHandWon)
            .Select(static line => line.Timestamp));
    }

    [Fact]
    public async Task Villagers_wish_a_good_night_only_at_night()
    {
        const int CLUB = 6, HOURS_AHEAD = 11, GOOD_NIGHT = ItemIds.SHORT_TEXTS + 11;
        using var ada = await Come();
        await server.Ask(game => game.Database.Execute($"UPDATE account SET utc_offset = {HOURS_AHEAD * 3600} WHERE id = {ada.Player.Id}"));
        Assert.True((await Join(ada, CLUB)).IsDone);
        for (var i = 0; i < 20; i++)
        {
            await Forward(4 * 24 * 60 * 60);
            var lines = (await Ask<CommunityInitData>(
                ada, CommunityCommands.JOIN_ROOM, new CommunityRequest { CommunityId = CLUB }, CommunityCommands.INIT)).Messages;
            Assert.All(lines.Where(static line => line is { Type: MessageType.ShortText, ItemId: GOOD_NIGHT }), static line =>
                Assert.True((line.Timestamp / 3600 + HOURS_AHEAD) % 24 is >= 21 or < 4));
        }
    }

    [Fact]
    public async Task A_member_calls_the_club_to_their_table_and_not_to_others()
    {
        var table = (await server.Seat([0]))[0];
        await server.Switch($$"""{"switch":"account","userId":{{table.Player.Id}},"level":5,"gold":100}""");
        using var ada = await Connect(table.Player);
        var club = (await Found(ada, Plan())).CommunityId;
        using var bo = await Enter(club);
        await bo.Ask(CommunityCommands.CALL_TO_TABLE, new CallMembersToTable { GameId = table.GameId });
        await bo.Ping();
        await ada.Ask(CommunityCommands.CALL_TO_TABLE, new CallMembersToTable { GameId = table.GameId });
        var call = (
            await bo.Wait(CommunityCommands.SAID, told => told.Int("type") == (int)MessageType.JoinTable)).Payload;
        Assert.Equal(((long)ada.Player.Id, $"{table.GameId}"), (call.Long("sender"), call.Object("args")!.Text(TalkArguments.GAME)));
        // The client allows a new invitation after half a minute, which may end a moment before the server's half minute.
        await server.Switch("""{"switch":"clock","forwardSeconds":28}""");
        await ada.Ask(CommunityCommands.CALL_TO_TABLE, new CallMembersToTable { GameId = table.GameId });
        await bo.Wait(CommunityCommands.SAID, told =>
            told.Int("type") == (int)MessageType.JoinTable && told.Long("timestamp") > call.Long("timestamp"));
        table.Dispose();
    }

    [Fact]
    public async Task The_club_hears_of_large_pots_but_not_of_those_in_cups()
    {
        using var ada = await Come();
        await Found(ada, Plan());
        await server.Ask(game =>
        {
            foreach (var (chips, isForMoney) in ((long, bool)[])[(15_000, false), (2_000, true)])
                game.Features.Count(new(1, SaloonTypes.SIT_N_GO, 601, 100, 1,
                    [new(ada.Player.Id, 0, true, true, chips / 2, chips, HandCategory.FullHouse)])
                { IsForMoney = isForMoney });
            return true;
        });
        var told = await ada.Wait(CommunityCommands.SAID, static told => told.Int("type") == (int)MessageType.GoodHandWon);
        Assert.Equal("2,000", told.Payload.Object("args")!.Text(TalkArguments.CHIPS));
    }

    [Theory]
    [InlineData(1000, "")]
    [InlineData(1001, "CASH_TABLE_1")]
    public async Task The_club_hears_where_a_large_pot_was_won_unless_that_was_at_the_small_table(int location, string name)
    {
        using var ada = await Come();
        await Found(ada, Plan());
        var table = (await ada.Player.Ask("poker/play-game", new() { ["locationId"] = location, ["buyin"] = 5_000 })).Int("id");
        await server.Ask(game =>
        {
            game.Features.Count(new(table, SaloonTypes.CASH_GAME, 501, 100, 1, [new(ada.Player.Id, 0, true, true, 1_000, 2_000, HandCategory.FullHouse)]));
            return true;
        });
        var told = await ada.Wait(CommunityCommands.SAID, static told => told.Int("type") == (int)MessageType.GoodHandWon);
        Assert.Equal(name, told.Payload.Object("args")!.Text(TalkArguments.TABLE));
    }

    [Fact]
    public async Task Two_villagers_of_the_club_follow_a_call()
    {
        await server.Switch("""{"switch":"bots","perTable":0,"delay":0,"pauses":false}""");
        var table = (await server.Seat([0]))[0];
        await server.Switch($$"""{"switch":"account","userId":{{table.Player.Id}},"level":5}""");
        using var ada = await Connect(table.Player);
        await ada.Ask(CommunityCommands.JOIN, new CommunityRequest { CommunityId = 1 });
        await ada.Ask(CommunityCommands.CALL_TO_TABLE, new CallMembersToTable { GameId = table.GameId });
        await ada.Ping();
        await server.Switch("""{"switch":"clock","forwardSeconds":7}""");
        var came = new HashSet<int>();
        while (came.Count < 2)
            await ada.Wait(PlayerStatusUpdate.NAME, told =>
            {
                var here = SocketRecord.Read<PlayerStatusUpdate>(told).userUpdateList
                    .Where(user => user.userId != table.Player.Id && user.roomStatusList.Any(room => room.gameId == $"{table.GameId}"))
                        .Select(static user => user.userId).ToArray();
                came.UnionWith(here);
                return here.Length > 0;
            });
        table.Dispose();
    }

    [Fact]
    public async Task Villagers_who_wait_at_their_own_tables_follow_no_call()
    {
        await server.Switch("""{"switch":"bots","perTable":0,"delay":0,"pauses":false}""");
        using var table = (await server.Seat([0]))[0];
        await server.Switch($$"""{"switch":"account","userId":{{table.Player.Id}},"level":5}""");
        using var ada = await Connect(table.Player);
        Assert.True((await Join(ada, 7)).IsDone);
        var free = await server.Ask(world =>
        {
            Villager[] members = [.. Villager.All.Where(villager => world.Database.Number($"SELECT club FROM club_member WHERE player = {villager.Id}") == 7)];
            foreach (var host in members.Skip(1)) world.Floor.Village.WaitAt(host, world.Floor.Find(table.GameId)!.Kind);
            return members[0].Id;
        });
        await ada.Ask(CommunityCommands.CALL_TO_TABLE, new CallMembersToTable { GameId = table.GameId });
        await ada.Ping();
        await Forward(7);
        int[] called = [];
        while (called.Length == 0) called = await server.Ask(world => world.Floor.Village.CalledTo(world.Floor.Find(table.GameId)!).ToArray());
        Assert.Equal([free], called);
    }

    [Fact]
    public async Task A_villager_who_invites_the_club_is_first_shown_at_their_table()
    {
        using var ada = await Come();
        Assert.True((await Join(ada, 1)).IsDone);
        await server.Switch("""{"switch":"clock","forwardSeconds":310}""");
        var call = (await ada.Wait(
            CommunityCommands.SAID, static told => told.Int("type") == (int)MessageType.JoinTable)).Payload;
        var caller = ada.Received.Where(static told => told.Command == PlayerStatusUpdate.NAME)
            .SelectMany(static told => SocketRecord.Read<PlayerStatusUpdate>(told.Payload).userUpdateList).Last(user => user.userId == call.Long("sender"));
        Assert.Contains(caller.roomStatusList, room => room.gameId == call.Object("args")!.Text(TalkArguments.GAME));
    }

    [Fact]
    public async Task Villagers_ask_to_be_let_in_follow_an_invitation_bring_points_and_leave()
    {
        using var ada = await Come();
        var club = (await Found(ada, Plan(type: CommunityType.InviteOnly))).CommunityId;
        var request = await HeardLater(ada, MessageType.RequestJoin, 60);
        Assert.Equal(Villager.Find((int)request.Sender)!.Picture, request.Args.Text(TalkArguments.SENDER_FACE));
        Assert.True((await Answer(ada, (int)request.Sender)).IsDone);

        // A villager who is in a club can't be invited.
        var (free, taken) = await server.Ask(static server => (Free(server, hasClub: false), Free(server, hasClub: true)));
        Assert.False((await Invite(taken)).IsDone);
        Assert.True((await Invite(free)).IsDone);
        Assert.Equal(free, (await HeardLater(ada, MessageType.PlayerJoined, 21)).Sender);
        var members = (await Open(ada, club)).Members;
        Assert.Equal([ada.Player.Id, (int)request.Sender, free], members.Select(static member => member.UserId));
        // Points from before the villagers joined don't count, but they may have played a hand or two since.
        Assert.All(members, static member => Assert.InRange(member.Contribution, 0, 4));

        await Forward(2 * 24 * 60 * 60);
        Assert.Contains((await Open(ada, club)).Members, static member => member.Contribution > 0);

        // The club is open now, so villagers join by themselves. Once there are many, one of them leaves.
        Assert.True((await Ask<CommunityEditData>(ada, CommunityCommands.EDIT, Plan(), CommunityCommands.EDITED)).IsDone);
        await HeardLater(ada, MessageType.PlayerLeft, 4 * 60 * 60);
        Assert.InRange((await Open(ada, club)).Members.Count, 6, 30);

        Task<CommunityBaseData> Invite(int villager) =>
            Ask<CommunityBaseData>(ada, CommunityCommands.INVITE, new InviteForCommunity { ReceiverId = villager }, CommunityCommands.INVITED);

        static int Free(GameServer server, bool hasClub) =>
            Villager.All.First(villager => server.Database.Number($"SELECT 1 FROM club_member WHERE player = {villager.Id}") > 0 == hasClub).Id;
    }

    /// <summary>Clubs 1 to 12 belong to villagers.</summary>
    [Fact]
    public async Task Descriptions_of_village_clubs_are_translated_until_somebody_changes_them()
    {
        using var ada = await Come();
        for (var club = 1; club <= 12; club++)
        {
            var key = (await Read(club)).DescriptionKey;
            Assert.NotEqual(PageWords.In("en")[key], PageWords.In("ru")[key]);
        }
        await server.Ask(static world => world.Database.Execute($"UPDATE club SET description = 'Own words' WHERE id = 12"));
        var changed = await Read(12);
        Assert.Equal(("Own words", ""), (changed.Description, changed.DescriptionKey));

        async Task<CommunityData> Read(int club) => (await ada.Player.Ask(new CommunityGetProfileRequestData { CommunityId = club })).Community!;
    }

    [Fact]
    public async Task A_villager_who_has_played_with_a_friend_for_a_while_invites_them_to_their_club()
    {
        await server.Switch("""{"switch":"bots","perTable":0,"delay":0,"pauses":false}""");
        using var ada = await Come();
        var friend = await server.Ask(static server =>
            Villager.All.First(villager => server.Database.Number($"SELECT 1 FROM club_member WHERE player = {villager.Id}") > 0));
        await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{friend.Id}}}""");
        using var table = new TablePlayer(server.Address, ada.Player);
        await table.Sit((await ada.Player.Ask("poker/play-game", new() { ["locationId"] = 1001, ["buyin"] = 5_000, ["privacyLevel"] = 1 }))
            .Int("id"), topsOff: true);
        await ada.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = friend.Id, gameId = $"{table.GameId}" });
        await ada.Ping();
        await Forward(7);
        // In the first dozen hands, the player has a club and can't be invited. That doesn't delay the invitation after the next dozen.
        await Found(ada, Plan());
        for (var hand = 0; hand < 12; hand++) await table.CallToTheEnd();
        await Leave(ada);
        Notice? letter = null;
        for (var hand = 0; hand < 30 && letter is null; hand++)
        {
            await table.CallToTheEnd();
            letter = (await ada.Player.Ask(new GetNotifications())).Notifications.FirstOrDefault(static letter => letter.Type == ClubNotices.INVITE);
        }
        Assert.True((await Ask<CommunityBaseData>(
            ada, CommunityCommands.ACCEPT_INVITE, new AcceptCommunityInvite { NotificationId = letter!.Id }, CommunityCommands.INVITE_ACCEPTED)).IsDone);
        Assert.Contains((await Open(ada, letter.User.CommunityId)).Members, member => member.UserId == friend.Id);
    }

    [Fact]
    public async Task In_a_villagers_club_a_player_who_earns_many_points_is_promoted()
    {
        // The leaderboards count this week's points, so the test starts on a Monday.
        await server.ForwardTo(DayOfWeek.Monday);
        using var ada = await Come();
        Assert.True((await Join(ada, 1)).IsDone);
        await server.Switch($$"""{"switch":"clubPoints","userId":{{ada.Player.Id}},"points":60}""");
        await HeardLater(ada, MessageType.PlayerPromoted, 60);
        var risen = SocketRecord.Read<CommunityChangeRankData>(
            ada.Received.Single(static told => told.Command == CommunityCommands.RANK_CHANGED).Payload).UpdatedRanks.Single();
        Assert.Equal((ada.Player.Id, RankType.Member), (risen.UserId, risen.UserRank));

        // All other members are managers already.
        await server.Ask(world => world.Database.Execute(
            $"UPDATE club_member SET rank = {(int)RankType.Manager} WHERE club = 1 AND rank > 0 AND player <> {ada.Player.Id}"));
        await server.Switch($$"""{"switch":"clubPoints","userId":{{ada.Player.Id}},"points":540}""");
        await HeardLater(ada, MessageType.PlayerPromoted, 60);
        Assert.Equal(RankType.Manager, (await Open(ada, 1)).Members.Single(member => member.UserId == ada.Player.Id).Rank);
    }

    [Fact]
    public async Task A_player_who_leaves_takes_a_chest_along_that_cannot_become_better()
    {
        using var ada = await Come();
        await Found(ada, Plan());
        await server.Switch($$"""{"switch":"clubPoints","userId":{{ada.Player.Id}},"points":50000}""");
        await Leave(ada);
        Assert.Equal(1, (long)(await server.Switch($$"""{"switch":"ledger","userId":{{ada.Player.Id}}}"""))["items"]![$"{ItemIds.CLUB_CHESTS + 35}"]!);
    }

    private Task Forward(int seconds) => server.Switch($$"""{"switch":"clock","forwardSeconds":{{seconds}}}""");

    /// <summary>Moves the clock ahead in steps until villagers have caused a line in the club's chat, and returns that line.</summary>
    private async Task<Message> HeardLater(SocialPlayer player, MessageType type, int step)
    {
        for (var steps = 0; steps < 100; steps++)
        {
            await Forward(step);
            await player.Ping();
            while (player.HasUnread)
                if (await player.NextCall() is { Command: CommunityCommands.SAID } said
                    && SocketRecord.Read<ClubMessage>(said.Payload).Message is { } message && message.Type == type) return message;
        }
        throw new TimeoutException($"No line of the type {type} has come.");
    }

    private static CommunityPlan Plan(string? name = null, CommunityType type = CommunityType.Open) => new()
    {
        Name = name ?? $"Test club {Interlocked.Increment(ref m_Clubs)}",
        Description = "We call.",
        Type = type,
        MinimumLevel = 5,
        LocationId = 2,
        Badge = new(1, 21, 46, 61),
    };

    private static async Task<T> Ask<T>(SocialPlayer player, string command, SocketRecord request, string answer) where T : SocketRecord, new()
    {
        await player.Ask(command, request);
        return await player.Wait<T>(answer);
    }

    private static Task<CommunityCreateData> Found(SocialPlayer player, CommunityPlan plan) =>
        Ask<CommunityCreateData>(player, CommunityCommands.CREATE, plan, CommunityCommands.CREATED);

    private static Task<CommunityBaseData> Join(SocialPlayer player, int club) =>
        Ask<CommunityBaseData>(player, CommunityCommands.JOIN, new CommunityRequest { CommunityId = club }, CommunityCommands.JOINED);

    private static Task<CommunityLeaveData> Leave(SocialPlayer player) =>
        Ask<CommunityLeaveData>(player, CommunityCommands.LEAVE, new EmptyRecord(), CommunityCommands.LEFT);

    private static Task<CommunityHandleApplicationData> Answer(SocialPlayer player, int applicant, bool isAccepted = true) => Ask<CommunityHandleApplicationData>(
        player,
        CommunityCommands.HANDLE_APPLICATION,
        new HandleApplication { ApplyingUserId = applicant, IsAccepted = isAccepted },
        CommunityCommands.APPLICATION_HANDLED);

    private static Task<CommunityChangeRankData> Change(SocialPlayer player, SocialPlayer about, RankType rank) =>
        Ask<CommunityChangeRankData>(
            player, CommunityCommands.CHANGE_RANK, new MemberRequest { UserId = about.Player.Id, NewRank = rank }, CommunityCommands.RANK_CHANGED);

    private static Task<CommunityKickMemberData> Kick(SocialPlayer player, SocialPlayer about) =>
        Ask<CommunityKickMemberData>(player, CommunityCommands.KICK, new MemberRequest { UserId = about.Player.Id }, CommunityCommands.KICKED);

    private static async Task<CommunityData> Open(SocialPlayer player, int club) =>
        (await Ask<CommunityInitData>(player, CommunityCommands.JOIN_ROOM, new CommunityRequest { CommunityId = club }, CommunityCommands.INIT)).Community;

    private static async Task<IReadOnlyList<SearchedCommunity>> Search(SocialPlayer player, string name) =>
        (await player.Player.Ask(new CommunitySearchRequestData { Name = name, LocationId = 1 })).Communities;

    private async Task<SocialPlayer> Enter(int club)
    {
        var player = await Come();
        Assert.True((await Join(player, club)).IsDone);
        return player;
    }

    private async Task<SocialPlayer> Come()
    {
        var player = await Connect(await server.NewGuest());
        await server.Switch($$"""{"switch":"account","userId":{{player.Player.Id}},"level":5}""");
        return player;
    }

    private async Task<SocialPlayer> Connect(HttpPlayer player)
    {
        var line = new SocialPlayer(server.Address, player);
        await line.Join();
        return line;
    }
}
