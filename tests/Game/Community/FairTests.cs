using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Community;
using Quillfern.Game.Items;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Tests.Community;

public sealed class FairTests : ClubTest
{
    private const int WEEK = 7 * 24 * 60 * 60;

    private static CommunityChallengeManager Manager => CommunityChallengeManager.Instance;

    [Fact]
    public void Club_points_earned_unseen_are_shown_once_step_by_step_and_the_weekly_chest_opens_once()
    {
        Begin();
        Click("ClubButton");
        Click("SearchClubsButton");
        Until(() => Reachable("Join") is not null, "an open club", 20);
        Click("Join");
        Until(() => Manager.CurrentChallenge is not null && PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the way to the fair", 20);
        var way = Manager.CurrentChallenge!;
        Wait(1);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        // Waits until the closed popup has faded out.
        Wait(1);
        var chest = Stage.Current.Host.Pictures["items/chest_club_" + way.Tiers[way.TierReached + 1].LanguageKeyTierName];
        Assert.Contains(Stage.Root.Find("ClubButton")!.Find<Image>(), image => image.IsActiveInTree && image.Picture == chest);

        // The club's chest grows by two sizes at once while the player isn't on the club's page.
        var (from, seen) = (way.LevelReached, Manager.Seen);
        Earn(way.Levels[from + 2].Target - way.Progress + 10);
        Until(() => way.LevelReached == from + 2, "the points", 20);
        Assert.Equal(seen, Manager.Seen);
        Click("ClubButton");
        var stops = new List<int>();
        Until(() =>
        {
            if (stops.Count == 0 || stops[^1] != way.LevelAt(Manager.Seen.Progress)) stops.Add(way.LevelAt(Manager.Seen.Progress));
            return Manager.Seen == FairSeen.Of(way);
        }, "the cart at rest", 20);
        Assert.Equal([from + 1, from + 2], stops.Where(stop => stop > from));
        Wait(1);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Click("ClubButton");
        Wait(1);
        Assert.Equal(FairSeen.Of(way), Manager.Seen);
        PopupManager.Instance.HideAllPopups(closeAll: true);

        var before = Wallet.Instance.Chips;
        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{WEEK}}}""");
        Manager.GetCommunityChallengeInfo(bypassCooldown: true);
        Until(() => Reachable("OpenFairChestButton") is not null, "the result", 30);
        Until(() => CommunityManager.Instance.UserCommunity!.GetMember((int)User.UserID)!.Contribution == 0, "the members' new week", 10);
        // The game restarts before anybody has seen what is in the chest.
        ApplicationManager.Instance.RestartGame();
        UntilLobby();
        Until(() => Reachable("OpenFairChestButton") is not null, "the closed chest", 30);
        Click("ChestInfoButton");
        Until(() => ShowsKey("CONTAINING"), "what is in the chest", 20);
        Stage.Root.Find<ItemInfo>().Single(static info => info.Active).Hide();
        Until(() => Reachable("OpenFairChestButton") is not null, "the chest again", 20);
        PopupManager.Instance.Top!.Dismiss();
        Until(() =>
        {
            // A popup is open all the time, so that no waiting one can open between the result and the chest.
            Assert.True(PopupManager.Instance.IsAPopupOpen);
            return !PopupManager.Instance.IsPopupOpen<CommunityChallengeResultPopup>();
        }, "the open chest", 20);
        Assert.True(PopupManager.Instance.IsPopupOpen<ChestRewardPopup>());
        Assert.True(Wallet.Instance.Chips > before);
        Assert.Equal(Server.Ask(game => game.Purse.Of((int)User.UserID).Chips), Wallet.Instance.Chips);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Manager.GetCommunityChallengeInfo(bypassCooldown: true);
        Until(() => Manager.LastChallengeResult is { IsChestClaimable: false }, "word that it is open", 20);
        Wait(2);
        Assert.False(PopupManager.Instance.IsPopupOpen<CommunityChallengeResultPopup>());

        // The result can be looked at again, after the window about the player's larger purse has been closed.
        PutNewsAway();
        // This also applies to players who can't take part in the new week.
        Manager.CurrentChallenge!.CanParticipate = false;
        CommunityEvents.OnCommunityChallengeProgressUpdated.Raise();
        Assert.DoesNotContain(
            Stage.Root.Find("ClubButton")!.Find<Image>(),
            static image => image.IsActiveInTree && image.Picture?.Name.Contains("chest_club", StringComparison.Ordinal) == true);
        Click("ClubButton");
        Until(() => ShowsKey("FAIR_ONCE_A_WEEK"), "why there is no fair", 5);
        Click("LastFairButton");
        Until(() => PopupManager.Instance.IsPopupOpen<CommunityChallengeResultPopup>(), "the last result", 20);
    }

    [Fact]
    public void The_result_replaces_the_open_club_stays_until_it_is_closed_and_is_not_shown_again()
    {
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => Manager.CurrentChallenge is not null && PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the way to the fair", 20);
        Earn(500);
        Until(() => Manager.CurrentChallenge!.PersonalProgress >= 500, "the points", 20);
        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{WEEK}}}""");
        Manager.GetCommunityChallengeInfo(bypassCooldown: true);
        // The end of the week closes the club and shows the result.
        Click("OpenFairChestButton");
        Assert.False(PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>());
        Until(static () => PopupManager.Instance.IsPopupOpen<ChestRewardPopup>(), "what was in it", 20);
        PopupManager.Instance.Hide<ChestRewardPopup>();
        Until(() => Reachable("ChestInfoButton") is not null && Reachable("OpenFairChestButton") is null, "the result with the open chest", 20);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Wait(3);
        Assert.False(PopupManager.Instance.IsPopupOpen<CommunityChallengeResultPopup>());
    }

    [Fact]
    public void A_chest_that_was_opened_does_not_come_back_with_an_older_answer()
    {
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => Manager.CurrentChallenge is not null, "the way to the fair", 20);
        Earn(500);
        Until(() => Manager.CurrentChallenge!.PersonalProgress >= 500, "the points", 20);
        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{WEEK}}}""");
        Manager.GetCommunityChallengeInfo(bypassCooldown: true);
        Until(() => Manager.LastChallengeResult is { IsChestClaimable: true }, "the closed chest", 20);
        Server.Switch("""{"switch":"break","path":"team/get-team-challenge-info","how":"json","times":1}""");
        // The first answer can't be read, so the request lets the player's own request pass.
        Manager.GetCommunityChallengeInfo(bypassCooldown: true);
        var opened = Manager.ClaimChallengeReward();
        Until(() => opened.IsCompleted, "the open chest", 20);
        Wait(2);
        Assert.False(Manager.LastChallengeResult!.IsChestClaimable);
    }

    [Fact]
    public void After_the_end_of_the_week_its_open_page_soon_shows_the_new_one()
    {
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>() && ShowsKey("EACH_HAND_COUNTS"), "the way to the fair", 20);
        // The week ends in the game before it ends on the server.
        var old = Manager.CurrentChallenge!;
        old.EndTime = 0;
        Until(() => ShowsKey("WINNERS_ARE_COUNTED") && !ShowsKey("EACH_HAND_COUNTS"), "the count", 5);
        Wait(2);
        Assert.Same(old, Manager.CurrentChallenge);
        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{WEEK}}}""");
        var begun = Stage.Time.Real;
        Until(() => Manager.CurrentChallenge != old && !ShowsKey("WINNERS_ARE_COUNTED"), "the new week", 10);
        Assert.InRange(Stage.Time.Real - begun, 0, 20);
    }

    [Fact]
    public void At_the_end_of_the_week_the_open_club_stays_until_the_server_has_the_result()
    {
        Server.Switch("""{"switch":"answer","path":"team/get-team-challenge-info","set":{"/prizeProcessingTime":20}}""");
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => Manager.CurrentChallenge is not null && PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the way to the fair", 20);
        Earn(500);
        Until(() => Manager.CurrentChallenge!.PersonalProgress >= 500, "the points", 20);
        PassTime(Manager.CurrentChallenge!.EndTime - 2 - Server.Now.ToUnixTimeSeconds());
        Until(() => ShowsKey("WINNERS_ARE_COUNTED"), "the end of the week", 5);
        Until(() => !PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the end of the count", 30);
        var gone = Stage.Time.Real;
        Until(() => PopupManager.Instance.IsPopupOpen<CommunityChallengeResultPopup>(), "the result", 30);
        Assert.InRange(Stage.Time.Real - gone, 0, 0.1);
    }

    [Fact]
    public void After_a_table_the_result_appears_together_with_the_lobby()
    {
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => Manager.CurrentChallenge is not null && PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the way to the fair", 20);
        Earn(500);
        Until(() => Manager.CurrentChallenge!.PersonalProgress >= 500, "the points", 20);
        PutNewsAway();
        SitDownAt(new(TournamentManager.Instance.GetRecommendedCashGameTournament()!, 5_000));
        Until(static () => !SceneLoadManager.Instance.IsLoadingScene, "the table", 20);
        var old = Manager.CurrentChallenge!;
        PassTime(old.EndTime + 60 - Server.Now.ToUnixTimeSeconds());
        Until(() => Manager.CurrentChallenge != old, "the new week", 20);
        GamesController.Instance.Active!.RequestLeave();
        Until(() => SceneName == SceneNames.MAIN_SCENE && Stage.Root.Find<SceneCover>().Single() is { Alpha: < 1 }, "the lobby", 20);
        Assert.True(PopupManager.Instance.IsPopupOpen<CommunityChallengeResultPopup>());
    }

    [Fact]
    public void A_failed_request_for_news_of_the_fair_does_not_interrupt_the_player()
    {
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => Manager.CurrentChallenge is not null && PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the way to the fair", 20);
        PutNewsAway();
        Server.Switch("""{"switch":"error","path":"team/get-team-challenge-info","messageCode":500}""");
        Manager.GetCommunityChallengeInfo(bypassCooldown: true);
        Wait(1);
        Assert.False(PopupManager.Instance.IsAPopupOpen);
    }

    [Fact]
    public void A_late_answer_about_the_fair_of_a_club_that_the_player_has_left_is_ignored()
    {
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => Manager.CurrentChallenge is not null, "the way to the fair", 20);
        Server.Switch("""{"switch":"hold","path":"team/get-team-challenge-info"}""");
        Manager.GetCommunityChallengeInfo(bypassCooldown: true);
        Wait(1);
        _ = CommunityManager.Instance.LeaveCommunity();
        Until(() => CommunityManager.Instance.CommunityID <= 0, "the end of the membership", 20);
        Server.Switch("""{"switch":"release","path":"team/get-team-challenge-info"}""");
        Until(() => !IsAsking, "the late answer", 20);
        Assert.Null(Manager.CurrentChallenge);
    }

    [Fact]
    public void No_letter_announces_a_better_chest_that_the_player_has_seen_at_the_fair()
    {
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => Manager.CurrentChallenge is not null && PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the way to the fair", 20);
        Earn(500);
        Until(() => Manager.CurrentChallenge!.PersonalProgress >= 500 && Manager.Seen == FairSeen.Of(Manager.CurrentChallenge), "the better chest", 20);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Until(() =>
        {
            Assert.False(ShowsKey("NOTIFICATION_TITLE_TREASURE_CHEST_UPGRADED"));
            return NotificationManager.Instance.GetNotification("community_tier_upgrade") is null;
        }, "the end of the old news", 20);
    }

    [Fact]
    public void A_better_metal_is_announced_only_when_the_club_has_chests()
    {
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => Manager.CurrentChallenge is not null && PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the way to the fair", 20);
        PutNewsAway();
        var old = Manager.CurrentChallenge!;
        PassTime(old.EndTime + 1 - Server.Now.ToUnixTimeSeconds());
        Until(() => Manager.CurrentChallenge != old, "the new week", 30);
        var fair = Manager.CurrentChallenge!;
        Earn(fair.Tiers[0].Target);
        Until(() => fair.TierReached == 0, "the first metal", 20);
        Assert.Equal(-1, fair.LevelReached);
        Assert.Null(NotificationManager.Instance.GetNotification("community_tier_upgrade"));
        // These points also earn the next metal.
        Earn(fair.Levels[0].Target);
        Until(() => fair.LevelReached == 0, "the first size", 20);
        Assert.NotNull(NotificationManager.Instance.GetNotification("community_tier_upgrade"));
    }

    [Fact, AlsoOtherServer]
    public void The_best_club_chest_opens_once()
    {
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => Manager.CurrentChallenge is not null && PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the way to the fair", 20);
        Earn(Manager.CurrentChallenge!.Levels[^1].Target);
        Until(() => Reachable("OpenClubChestButton") is not null, "the full chest", 60);
        // The best chest has been celebrated already, so no letter announces a better one.
        Assert.Null(NotificationManager.Instance.GetNotification("community_tier_upgrade"));
        Click("OpenClubChestButton");
        Until(() => PopupManager.Instance.IsPopupOpen<ChestRewardPopup>(), "what was in it", 20);
        PopupManager.Instance.Hide<ChestRewardPopup>();
        Until(() => Manager.CurrentChallenge!.IsClaimed, "word that it is open", 20);
        Assert.False(Stage.Root.Find("OpenClubChestButton")!.Active);
        Until(() => Shows("You have opened your treasure chest"), "its page to say so", 5);
    }

    [Fact]
    public void The_clubs_full_cart_is_celebrated_once_even_after_a_restart()
    {
        Begin();
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => Manager.CurrentChallenge is not null, "the way to the fair", 20);
        var all = Manager.CurrentChallenge!.Levels[^1].Target;
        Stage.Quit();
        Earn(all);
        StartGame();
        UntilLobby();
        Until(() =>
        {
            if (PopupManager.Instance.Top is { } news and not CommunityChallengeCompletedPopup) news.Dismiss();
            return PopupManager.Instance.IsPopupOpen<CommunityChallengeCompletedPopup>();
        }, "the full cart", 30);
        PutNewsAway();
        StartGame();
        UntilLobby();
        Until(static () => NotificationManager.Instance.GetNotification("community_challenge_completed") is not null, "the note", 20);
        PutNewsAway();
        Assert.False(PopupManager.Instance.IsPopupOpen<CommunityChallengeCompletedPopup>());
        Assert.True(Manager.CurrentChallenge!.CanClaimFinalReward);
    }

    [Fact]
    public void A_club_points_token_is_kept_until_the_player_has_joined_a_club()
    {
        Begin();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.COMMUNITY_POINTS_TOKEN}}}""");
        Until(() => Tokens == 1, "the token", 20);
        ShowToken();
        Click("UseButton");
        Until(() => Shows("Join one first"), "why it can't be used yet", 5);
        PopupManager.Instance.HideAllPopups(closeAll: true);

        Click("ClubButton");
        Click("SearchClubsButton");
        Until(() => Reachable("Join") is not null, "an open club", 20);
        Click("Join");
        Until(() => Manager.CurrentChallenge is not null && PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>(), "the way to the fair", 20);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Assert.Equal(1, Tokens);
        ShowToken();
        Click("UseButton");
        Until(() => Shows("+25 for the club"), "word of the points", 20);
        // Missions bring such points, too, so the banner mentions no token. It needs no other words either.
        Assert.Equal(["+25 for the club"], Stage.Root.Find<RewardPopup>().Single().Find<Label>()
            .Where(static label => label is { IsActiveInTree: true, Shown.Length: > 0 }).Select(static label => label.Shown));
        // The window behind the banner can still be used.
        Assert.NotNull(Reachable("CloseButton"));
        Until(() => Manager.CurrentChallenge!.PersonalProgress == 25 && Tokens == 0, "the points", 20);

        static void ShowToken() => PopupManager.Instance.Show(new Belongings(ItemManager.Instance.GetItemData(ItemIds.COMMUNITY_POINTS_TOKEN)));
    }

    private static long Tokens => InventoryManager.Instance.GetInventoryAmount(ItemIds.COMMUNITY_POINTS_TOKEN);

    private void Earn(int points) => Server.Switch($$"""{"switch":"clubPoints","userId":{{User.UserID}},"points":{{points}}}""");
}
