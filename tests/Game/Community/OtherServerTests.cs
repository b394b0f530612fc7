using Quillfern.Engine.Ui;
using Quillfern.Game.Community;
using Quillfern.Game.Items;
using Quillfern.Game.Leagues;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Social;

namespace Quillfern.Game.Tests.Community;

/// <summary>Sends the game what other servers would send about a club: less than our own, or the same in another form.</summary>
public sealed class OtherServerTests : ClubTest
{
    [Fact]
    public void A_member_sees_what_happens_in_their_club()
    {
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the club", 20);
        var club = CommunityManager.Instance.UserCommunity!;
        var who = club.Members.First(member => member.UserId != User.UserID && member.Rank != RankType.Founder);
        var now = Server.Now.ToUnixTimeSeconds();
        Choose("ClubRooms", (int)CommunityRoom.Talk);

        Tell(CommunityCommands.SAID, $$"""{"value":"Good evening","type":0,"sender":{{who.UserId}},"timestamp":{{now}}}""");
        Tell(CommunityCommands.SAID, $$"""
            {"args":{"senderName":"Robin","handType":"fullhouse","chips":"5,000","saloonName":"main_cash_game"},
             "value":"","type":{{(int)MessageType.GoodHandWon}},"sender":{{who.UserId}},"timestamp":{{now}}}
            """);
        Tell(CommunityCommands.SAID, $$"""
            {"args":{"gameId":77,"locationId":1001},"value":"","type":{{(int)MessageType.JoinTable}},"sender":{{who.UserId}},"timestamp":{{now}}}
            """);
        Until(() => Shows("Good evening") && Shows("Robin won 5,000 at Cash table") && Shows($"{who.Name} invites you to"), "the talk", 10);

        // This doesn't say that the player has left the club.
        Tell(PlayerStatusUpdate.NAME, $$"""{"userUpdateList":[{"userId":{{User.UserID}},"level":6}]}""");
        Tell(CommunityCommands.RANK_CHANGED, $$"""{"success":true,"newRanks":[{"memberUserId":{{who.UserId}},"memberNewRank":1}]}""");
        Until(() => club.GetMember(who.UserId)!.Rank == RankType.Manager, "the new rank", 10);
        Tell(CommunityCommands.BADGE_SET, """{"success":true,"reason":"team_does_not_have_badge_parts"}""");
        Until(() => ShowsKey("COMMUNITY_BADGE_FAILED_BADGE_PARTS"), "why the banner stays", 10);
        Click("OkButton");
        Tell(CommunityCommands.INVITED, """{"result":true}""");
        Until(() => ShowsKey("COMMUNITY_INVITE_SENT_MESSAGE"), "word of the invitation", 10);
        Click("OkButton");
        Tell(CommunityCommands.LEFT, $$"""{"success":false,"name":"onTeamMemberRemovedAdmin","userLeftId":{{User.UserID}}}""");
        Until(() => !CommunityManager.Instance.UserInCommunity, "the end", 10);
    }

    [Theory]
    [InlineData("LeaveClubButton")]
    [InlineData("Kick")]
    public void A_question_about_the_club_disappears_when_the_player_does_not_belong_to_it_any_more(string asks)
    {
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the club", 20);
        if (asks == "Kick")
        {
            Until(static () => !IsAsking, "the club's latest data", 10);
            Tell(CommunityCommands.RANK_CHANGED, $$"""{"success":true,"newRanks":[{"memberUserId":{{User.UserID}},"memberNewRank":1}]}""");
            Until(() => CommunityManager.Instance.UserCommunityRank == RankType.Manager, "the new rank", 10);
            Choose("ClubRooms", (int)CommunityRoom.Members);
            Click($"Menu {CommunityManager.Instance.UserCommunity!.Members.First(static member => member.Rank > RankType.Manager).UserId}");
        }
        Click(asks);
        Until(() => PopupManager.Instance.IsPopupOpen<DecisionPopup>(), "the question", 5);
        Tell(CommunityCommands.LEFT, $$"""{"success":false,"name":"onTeamMemberRemovedAdmin","userLeftId":{{User.UserID}}}""");
        Until(() => !CommunityManager.Instance.UserInCommunity, "the end", 10);
        Assert.False(PopupManager.Instance.IsPopupOpen<DecisionPopup>());
    }

    [Fact]
    public void Each_card_in_the_lobby_shows_the_club_points_of_its_own_table()
    {
        string[] points = [.. new[] { (2001, 100), (2002, 110) }.Select(cup => $$"""
            "/regionList/0/areas/0/areaLocations/{{PlaceOf(cup.Item1)}}/template/cpLabelType":"gold",
            "/regionList/0/areas/0/areaLocations/{{PlaceOf(cup.Item1)}}/template/cpDisplayValue":"{{cup.Item2}}"
            """)];
        Server.Switch($$"""{"switch":"answer","path":"world/get-region-data","set":{{{string.Join(',', points)}}} }""");
        Server.Switch("""{"switch":"answer","path":"team/get-team-challenge-info","remove":["/challenge/pointsForWin"]}""");
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => CommunityChallengeManager.Instance.CurrentChallenge is not null && PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(),
            "the club", 20);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Until(() => Shows("+110"), "the points of the second cup", 10);
        Click("CardBefore");
        Until(() => Shows("+100") && !Shows("+110"), "the points of the first cup", 10);

        int PlaceOf(int saloon) => Server.Ask(server => server.Floor.Catalogue.Describe().Locations.ToList().FindIndex(one => one.SaloonId == saloon));
    }

    [Fact]
    public void The_chest_of_the_fair_is_opened_from_the_players_items()
    {
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        var fair = CommunityChallengeManager.Instance;
        Until(() => fair.CurrentChallenge is not null && PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the way to the fair", 20);
        const string CHEST = """[{"type":"item","value":2501,"amount":1}]""";
        Server.Switch($$"""
            {"set":{"/lastChallengeResult":
              {"lastChallengeId":7,"isChestClaimable":true,"challengeCompleted":true,"totalCommunityPoints":700,"totalIndividualContribution":40,"teamRank":0},
              "/lastChallengeResult/achievementLevelTier":{"achievementId":2501,"target":30,"languageKeyTierName":"bronze"},
              "/lastChallengeResult/achievementLevelTier/achievementData/levels":[{"rewards":{{CHEST}},"level":1,"languageKeyTitle":"XS","target":200}]},
             "switch":"answer","path":"team/get-team-challenge-info","times":1}
            """);
        fair.GetCommunityChallengeInfo(bypassCooldown: true);
        Until(() => Reachable("OpenFairChestButton") is not null, "the result", 20);
        Assert.Equal(1, fair.LastChallengeResult!.CommunityRank);

        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":2501,"amount":1}""");
        Server.Switch($$"""
            {"set":{"/rewards":{{CHEST}},"/cmd":"ClaimTeamChallengeAchievementCommunityChanges20","/claimedAchievementId":2501,"/claimedAchievementLevel":1},
             "switch":"answer","path":"achievement/claim-team-challenge-achievement-community-changes20","times":1}
            """);
        Click("OpenFairChestButton");
        Until(() => PopupManager.Instance.IsPopupOpen<ChestRewardPopup>(), "what was in it", 20);
    }

    [Fact]
    public void The_fair_has_chests_of_one_kind_if_the_server_names_no_metals()
    {
        Server.Switch("""{"switch":"answer","path":"team/get-team-challenge-info","remove":["/challenge/tiers"]}""");
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => Stage.Root.Find("Chest bronze") is { IsActiveInTree: true }, "the chest", 20);
    }

    [Fact]
    public void The_page_of_the_fair_says_that_there_is_none()
    {
        Server.Switch("""{"switch":"answer","path":"team/get-team-challenge-info","remove":["/challenge"]}""");
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => ShowsKey("NO_FAIR_NOW"), "what there is instead", 20);
        Server.Switch("""{"switch":"reset"}""");
        CommunityChallengeManager.Instance.GetCommunityChallengeInfo(bypassCooldown: true);
        Until(() => Stage.Root.Find("Chest bronze") is { IsActiveInTree: true }, "the next fair", 20);
    }

    [Fact]
    public void The_fair_has_all_sizes_of_the_chests_if_the_server_does_not_list_them_separately()
    {
        Server.Switch("""{"switch":"answer","path":"team/get-team-challenge-info","remove":["/challenge/levels"]}""");
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => CommunityChallengeManager.Instance.CurrentChallenge is not null, "the fair", 20);
        Assert.Equal(["XS", "S", "M", "L", "XL", "XXL"], CommunityChallengeManager.Instance.CurrentChallenge!.Levels.Select(static size => size.Title));
    }

    /// <summary>The road has six stops and the row of chests six places.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(450)]
    [InlineData(950)]
    public void The_fair_may_have_more_sizes_and_metals_than_there_are_places(int points)
    {
        var (sizes, metals) = (string.Join(',', Enumerable.Range(1, 9).Select(static size => $$"""{"level":{{size}},"title":"{{size}}","target":{{100 * size}}}""")),
            string.Join(',', Enumerable.Range(1, 8).Select(static metal => $$"""{"achievementId":{{metal}},"languageKeyTierName":"metal{{metal}}","target":{{10 * metal}}}""")));
        Server.Switch($$"""
            {"switch":"answer","path":"team/get-team-challenge-info",
             "set":{"/challenge/levels":[{{sizes}}],"/challenge/tiers":[{{metals}}],"/challenge/progress":{{points}},"/challenge/personalProgress":75} }
            """);
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => Stage.Root.Find("Chest metal8") is { IsActiveInTree: true }, "the page of the fair", 20);
        var (cart, panel) = (Stage.Root.Find("ClubCart")!, Stage.Root.Find("OwnChestTitle")!.Parent!);
        Assert.InRange(cart.X, -450, 372);
        var last = Stage.Root.Find("Chest metal8")!;
        Assert.InRange(panel.ToLocal(last.ToWorld(new(last.Box.Right, 0))).X, 0, panel.Box.Right);
    }

    [Fact]
    public void A_reward_of_the_fair_that_is_no_chest_is_shown()
    {
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => CommunityChallengeManager.Instance.CurrentChallenge is not null && PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the club", 20);
        Server.Switch("""
            {"switch":"answer","path":"achievement/claim-team-challenge-achievement-community-changes20","times":1,
             "set":{"/cmd":"ClaimTeamChallengeAchievementCommunityChanges20","/claimedAchievementId":1,"/claimedAchievementLevel":1,
                    "/rewards":[{"type":"community_points","value":250,"amount":1}]} }
            """);
        _ = CommunityChallengeManager.Instance.ClaimChallengeReward();
        Until(() => Shows("250") && Stage.Root.Find<Image>().Any(static image => image.Picture?.Name == "icons/club"), "the points", 20);
    }

    [Fact]
    public void A_club_of_an_unknown_type_is_found_as_an_open_one_and_an_empty_club_does_not_exist()
    {
        Server.Switch("""{"switch":"answer","path":"team/search","set":{"/teams":[{"teamId":1,"name":"Hedge Club","type":-1,"maxMembers":50,"memberCount":3}]} }""");
        Server.Switch("""{"switch":"answer","path":"team/get-profile","set":{"/team":{"teamId":0}} }""");
        Begin();
        PopupManager.Instance.Show(new CommunityTask(CommunitySearchCreateEditState.Search));
        Until(() => Reachable("Join") is not null && Shows("Open"), "the club", 20);
        PopupManager.Instance.Show(new CommunityToSee(1));
        Until(() => ShowsKey("CLUB_IS_GONE"), "word that it is gone", 20);
    }

    [Theory]
    [InlineData(402)]
    [InlineData(500)]
    public void A_refused_search_for_clubs_is_explained_only_in_their_list(int code)
    {
        Server.Switch($$"""{"switch":"error","path":"team/search","messageCode":{{code}}}""");
        Begin();
        PopupManager.Instance.Show(new CommunityTask(CommunitySearchCreateEditState.Search));
        Until(() => ShowsKey("CLUBS_NOT_FOUND_NOW"), "word that none was found", 20);
        Until(() => Reachable("SearchButton") is not null, "the button for the next search", 5);
    }

    [Fact]
    public void New_points_count_for_the_player_in_the_list_of_members_even_if_the_server_only_reports_them_to_the_fair()
    {
        Server.Switch("""{"switch":"answer","path":"team/get-team-challenge-info","remove":["/challenge/sendsTotals"]}""");
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => CommunityChallengeManager.Instance.CurrentChallenge is not null && CommunityManager.Instance.UserInCommunity, "the fair", 20);
        Server.Switch("""{"set":{"/cmd":"TeamReceivePoints","/teamId":1,"/amount":25},"switch":"answer","path":"user/get-league","times":1}""");
        LeagueManager.Instance.GetUserLeagueData();
        Until(() => CommunityManager.Instance.UserCommunity!.GetMember((int)User.UserID)!.Contribution == 25, "the points", 10);
    }

    [Fact]
    public void A_new_banner_shows_one_of_the_players_pieces_if_the_server_has_no_other_signs()
    {
        Server.Switch("""
            {"set":{"/communityBadgeParts":[
              {"badgePartId":1,"type":1,"color":"2E8F68"},{"badgePartId":2,"type":2,"imageUrl":"art/crests/pattern_halves"},{"badgePartId":3,"type":3,"color":"F4E2BC"}]},
             "switch":"answer","path":"team/get-config"}
            """);
        Begin();
        Click("ClubButton");
        Click("FoundClubButton");
        var plan = Drafts.Instance.Of<CommunityPlan>(static () => throw new InvalidOperationException("The page keeps no draft."));
        Until(() => InventoryManager.Instance.IsItemOwned(plan.Badge.TokenId), "the piece", 10);
    }

    private void Tell(string command, string json) => Server.Ask(game =>
    {
        game.Features.Get<SocialFeature>()!.Line.Send((int)User.UserID, command, new Written { Json = json });
        return true;
    });

    /// <summary>A message as JSON text.</summary>
    private sealed class Written : SocketRecord
    {
        public string Json = "";

        protected override void Fields(SocketKeys keys) => Json = keys.Text("jsonformat", Json);
    }
}
