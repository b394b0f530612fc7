using System.Text.Json.Nodes;
using Quillfern.Engine.Ui;
using Quillfern.Game.CatchingUp;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Levels;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Tests.Missions;

public sealed class MissionTests : GameTest
{
    private static MissionController Daily => MissionCollectionManager.Instance.Daily;
    private static MissionController Weekly => MissionCollectionManager.Instance.Weekly;

    [Fact]
    public void Completed_missions_can_be_claimed_and_their_three_chests_open_in_order()
    {
        Begin();
        Click("MissionsButton");
        Until(() => Reachable("ClaimButton") is not null, "the mission to come in", 5);
        foreach (var mission in Daily.Missions.ToArray()) Finish(mission);
        Until(() => Daily.ClaimableCount == 9, "the missions", 5);
        for (var left = 8; left >= 0; left--)
        {
            var wasReady = Daily.HasReward;
            Click("ClaimButton");
            Until(() => Daily.ClaimableCount == left, "the reward", 5);
            if (Daily.HasReward && !wasReady)
                Assert.False(Stage.Root.Find("Chest1")!.Find<Image>().First().IsActiveInTree, "The points are still flying to the counter.");
        }
        Assert.Equal((130, 130), (Daily.Achievement!.Progress, Weekly.Achievement!.Progress));
        var account = Server.Ask(game => game.Accounts.Get((int)User.UserID));
        Assert.Equal((account.Level, account.Xp), (User.Level, User.GetExperience()));
        Until(() => Stage.Root.Find<Label>().Any(static label => label is { Name: "Points", Shown: "130" }), "the points on the board", 5);

        for (var chest = 1; chest <= 3; chest++)
        {
            // Whichever chest is clicked, the lowest one opens.
            Click("Chest3");
            Until(() => PopupManager.Instance.IsPopupOpen<ChestRewardPopup>(), "the chest", 5);
            Assert.Equal(chest, Daily.Achievement.Levels.Count(static level => level.Claimed));
            Assert.True(Daily.Achievement.Levels[chest - 1].Claimed);
            PopupManager.Instance.Hide<ChestRewardPopup>();
        }
        // The chests have brought enough experience for a new level, which is celebrated after the board has closed.
        PopupManager.Instance.Hide<MissionCollectionPopup>();
        Click("CollectButton");
        var balance = Server.Ask(game => game.Purse.Of((int)User.UserID));
        Until(() => Wallet.Instance.ShownChips == balance.Chips, "the chips on the counter", 10);
        Assert.Equal(balance.BoardMoney, User.HalvestraMoney);
    }

    [Fact]
    public void The_board_opens_on_the_day_rather_than_the_hunt_and_calls_while_only_a_chest_waits()
    {
        Server.Switch("""{"switch":"event","kind":"blitzEvent","startsIn":0,"seconds":3600}""");
        Begin();
        var hunt = MansionHunts.Instance.Current!;
        Finish(hunt.Missions[0]);
        Until(() => (Daily.ClaimableCount, hunt.ClaimableCount) == (1, 1), "a mission of each", 5);
        Click("MissionsButton");
        Until(() => ShowsKey("MISSION_DAILY_LOGIN_COUNT"), "the missions of the day", 5);
        PopupManager.Instance.HideAllPopups(closeAll: true);

        foreach (var mission in Daily.Missions.ToArray()) Finish(mission);
        Until(() => Daily.ClaimableCount == 9, "the missions", 5);
        foreach (var mission in (Mission[])[hunt.Missions[0], .. Daily.Missions])
        {
            var claim = MissionClaims.Instance.Claim(mission);
            Until(() => claim.IsCompleted, "its reward", 5);
        }
        Assert.True(Daily.HasReward);
        Assert.Contains(Stage.Root.Find<MissionsHUDButton>().Single().Find<HudBadge>(), static badge => badge.Active && badge.Find<Label>().Single().Shown == "!");
    }

    [Fact, AlsoOtherServer]
    public void The_page_of_the_week_follows_its_chests_after_the_daily_missions_have_been_replaced()
    {
        Begin();
        // The missions of the week don't bring enough points for a chest.
        var claim = MissionClaims.Instance.Claim(Daily.Missions.Single(static mission => mission.IsClaimable));
        Until(() => claim.IsCompleted, "the points of a daily mission", 5);
        PopupManager.Instance.Show(new MissionBoard(Weekly));
        foreach (var mission in Weekly.Missions.ToArray()) Finish(mission);
        Until(() => Weekly.Missions.All(static mission => mission.IsClaimable), "the missions", 5);
        // While the rewards stand below the title, a long title has less room.
        foreach (var note in Weekly.Missions.Select(mission => Stage.Root.Find(mission.Title)!))
            Assert.All(note.Find<Label>(), label => Assert.InRange(note.ToLocal(label.ToWorld(new(0, label.Box.Top))).Y, note.Box.Bottom, note.Box.Top));
        while (!Weekly.HasReward)
        {
            var left = Weekly.ClaimableCount - 1;
            Click("ClaimButton");
            Until(() => Weekly.ClaimableCount == left, "the reward", 5);
        }
        Assert.False(ShowsKey("CHEST_IS_READY"), "The points are still flying to the counter.");
        Until(() => ShowsKey("CHEST_IS_READY"), "the chest", 2);
        var fetched = MissionCollectionManager.Instance.Refresh(Daily);
        Until(() => fetched.IsCompleted, "the missions of the day", 5);
        Click("Chest1");
        Until(() => PopupManager.Instance.IsPopupOpen<ChestRewardPopup>(), "the chest", 5);
        Until(() => ShowsKey("CHEST_IS_YOURS"), "its new state", 2);
    }

    [Fact]
    public void A_claimed_mission_stays_claimed_if_its_list_has_been_fetched_again_meanwhile()
    {
        Begin();
        Server.Switch("""{"switch":"hold","path":"daily-mission/get-list","times":1}""");
        var fetched = MissionCollectionManager.Instance.Refresh(Daily);
        var claim = MissionClaims.Instance.Claim(Daily.Missions.Single(static mission => mission.IsClaimable));
        Server.Switch("""{"switch":"release","path":"daily-mission/get-list"}""");
        Until(() => fetched.IsCompleted && claim.IsCompleted, "both answers", 5);
        Assert.Equal((1, 0), (Daily.ClaimedCount, Daily.ClaimableCount));
    }

    [Fact]
    public void Points_of_a_mission_count_once_if_the_game_learns_of_the_claim_before_its_answer_arrives()
    {
        Begin();
        var mission = Daily.Missions.Single(static mission => mission.IsClaimable);
        Server.Switch("""{"switch":"hold","path":"mission/claim","times":1}""");
        var claim = MissionClaims.Instance.Claim(mission);
        // The server carries out the claim, but keeps its answer.
        Wait(0.5f);
        CatchUpManager.Instance.Ask();
        Until(() => mission.IsClaimed, "the news", 10);
        Server.Switch("""{"switch":"release","path":"mission/claim"}""");
        Until(() => claim.IsCompleted, "the answer", 5);
        var points = mission.Rewards.Single(static reward => reward.Type == MissionRewards.ACTIVITY_POINTS).Value;
        Assert.Equal((points, points), (Daily.Achievement!.Progress, Weekly.Achievement!.Progress));
    }

    [Fact]
    public void Progress_reported_while_a_list_is_being_fetched_is_kept()
    {
        foreach (var kind in (ReadOnlySpan<string>)["mania", "blitzEvent"])
            Server.Switch($$"""{"switch":"event","kind":"{{kind}}","startsIn":0,"seconds":3600}""");
        Begin();
        foreach (var (path, list) in (ReadOnlySpan<(string, MissionController)>)
            [
                ("daily-mission/get-list", Daily),
                ("mission/get-list", ManiaMissions.Instance.Controllers.Single()),
                ("game-event/get-game-events", MansionHunts.Instance.Controllers.Single()),
            ])
        {
            var mission = list.Missions.First(static mission => !mission.IsDone);
            Server.Switch($$"""{"switch":"hold","path":"{{path}}","times":1}""");
            var fetched = MissionCollectionManager.Instance.Refresh(list);
            // The server writes the list, but keeps it.
            Wait(0.5f);
            Finish(mission);
            Until(() => mission.IsClaimable, "the progress", 5);
            Server.Switch($$"""{"switch":"release","path":"{{path}}"}""");
            Until(() => fetched.IsCompleted, "the list", 5);
            Assert.True(MissionCollectionManager.Instance.ControllerOf(mission)!.GetMission(mission.MissionId)!.IsClaimable, path);
        }
    }

    [Fact]
    public void A_page_whose_missions_are_fetched_again_stays_as_the_player_has_left_it()
    {
        Server.Switch("""{"switch":"event","kind":"mania","startsIn":0,"seconds":3600}""");
        Begin();
        PopupManager.Instance.Show(new MissionBoard(Daily));
        Until(() => Reachable("ClaimButton") is not null, "the missions of the day", 5);
        var list = Stage.Root.Find<MissionCollectionPopup>().Single().Find<ScrollView>().Single();
        var end = list.Range;
        Assert.True(end.Y > 0);
        list.Offset = end;
        Fetch(Daily);
        Assert.Equal(end, list.Offset);

        var mania = ManiaMissions.Instance.Controllers.Single();
        PopupManager.Instance.Show(new MissionBoard(mania, mania.Missions[2]));
        Until(() => Shows("For mission 3"), "the selected mission", 5);
        Fetch(mania);
        Assert.NotSame(mania, ManiaMissions.Instance.Controllers.Single());
        Assert.True(Shows("For mission 3"));

        void Fetch(MissionController missions)
        {
            var fetched = MissionCollectionManager.Instance.Refresh(missions);
            Until(() => fetched.IsCompleted, "the missions", 5);
            Wait(0.1f);
        }
    }

    [Fact]
    public void Opened_weekly_chests_make_room_for_those_that_have_no_shelf()
    {
        Begin();
        var points = Weekly.Achievement!;
        points.Levels = [.. points.Levels, new() { Level = 3, Target = 900, Rewards = points.Levels[0].Rewards }];
        PopupManager.Instance.Show(new MissionBoard(Weekly));
        Until(() => Reachable("Chest2") is not null, "the chests", 5);
        Assert.Null(Reachable("Chest3"));
        points.Levels[0].Claimed = true;
        MissionEvents.OnAchievementLevelClaimed.Raise(Weekly);
        Wait(0.1f);
        Assert.Equal((false, true, true), (Reachable("Chest1") is not null, Reachable("Chest2") is not null, Reachable("Chest3") is not null));
    }

    [Fact]
    public void The_list_of_what_a_weekly_chest_contains_stays_inside_the_window()
    {
        Begin();
        PopupManager.Instance.Show(new MissionBoard(Weekly));
        Click("Chest1");
        Until(() => ShowsKey("CONTAINING"), "what is in it", 5);
        Wait(1);
        var paper = Stage.Root.Find<BalloonPaper>().Single(static paper => paper.IsActiveInTree).Body;
        var (top, bottom) = (paper.ToWorld(new(0, paper.Box.Top)).Y, paper.ToWorld(new(0, paper.Box.Bottom)).Y);
        Assert.InRange(top, 0, Stage.Screen.Canvas.Y / 2);
        Assert.InRange(bottom, -Stage.Screen.Canvas.Y / 2, top);
    }

    [Fact]
    public void Missions_completed_before_midnight_are_paid_in_the_running_game_and_reported_by_letter()
    {
        Begin();
        foreach (var mission in Daily.Missions.ToArray()) Finish(mission);
        Until(() => Daily.ClaimableCount == 9, "the missions", 5);
        Server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        // Any answer carries the new time to the game.
        _ = ServerNotices.Instance.Fetch();
        Until(() => Daily.HasEnded, "the new day", 5);
        Click("MissionsButton");
        Until(() => !Daily.HasEnded, "the new missions", 5);
        PopupManager.Instance.Hide<MissionCollectionPopup>();
        Until(() => PopupManager.Instance.IsPopupOpen<LevelUpPopup>(), "the new level", 5);
        var account = Server.Ask(game => game.Accounts.Get((int)User.UserID));
        Assert.Equal((account.Level, account.Xp), (User.Level, User.GetExperience()));
        Assert.Equal(1, InventoryManager.Instance.GetInventoryAmount(ItemIds.DIAMOND_CHEST));
        Until(() => ServerNotices.Instance.Of(MissionNotices.OVER).Count == 1, "the letter", 5);
    }

    [Fact]
    public void A_hand_advances_missions_at_once_and_notes_report_each_third()
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0,"seed":7}""");
        Begin();
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayButton");
        var hands = Daily.Missions.First(static mission => mission.Keyword == MissionKeywords.PLAY_HANDS);
        Until(() => Reachable("FoldButton") is not null, "the player's turn", 30);
        Click("FoldButton");
        Until(() => hands.Progress == 1, "the end of the hand", 30);
        Wait(1);
        Assert.Null(Stage.Root.Find("MissionNote"));
        Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{hands.MissionId}},"value":4}""");
        Until(() =>
        {
            if (Stage.Root.Find("MissionNote") is not null) return true;
            // The note waits while it is the player's turn, and the next hand may begin before it has appeared.
            Reachable("FoldButton")?.Press();
            return false;
        }, "the note", 30);
        Assert.InRange(hands.Progress, 5, 9);
        Click("MissionsButton");
        Until(() => Shows($"{hands.Progress} / 15"), "the board at the table", 5);
        Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{hands.MissionId}},"value":14}""");
        PopupManager.Instance.HideAllPopups(closeAll: false);
        Click("MissionsButton");
        Until(() =>
        {
            (Reachable("CheckButton") ?? Reachable("FoldButton"))?.Press();
            return hands.IsClaimable;
        }, "the last hand", 120);
        Until(() => Reachable("ClaimButton") is not null, "the button", 1);
    }

    [Fact]
    public void Claims_of_missions_wait_for_a_late_answer_and_none_is_lost()
    {
        Begin();
        foreach (var mission in Daily.Missions.Take(4).ToArray()) Finish(mission);
        Until(() => Daily.ClaimableCount == 4, "four missions", 5);
        Click("MissionsButton");
        Server.Switch("""{"switch":"error","path":"mission/claim","messageCode":4711,"times":1}""");
        Click("ClaimButton");
        Until(static () => PopupManager.Instance.Top is not MissionCollectionPopup, "the refusal", 5);
        PopupManager.Instance.Top!.Dismiss();
        Assert.Equal(4, Daily.ClaimableCount);
        Server.Switch("""{"switch":"hold","path":"mission/claim","times":1}""");
        Wait(1);
        foreach (var button in Stage.Root.Find<Button>().Where(static button => button is { Name: "ClaimButton", Active: true }).ToArray()) button.Press();
        Wait(1);
        Assert.Equal(4, Daily.ClaimableCount);
        Server.Switch("""{"switch":"release","path":"mission/claim"}""");
        Until(() => Daily.ClaimableCount == 0, "all that were pressed", 5);
        Assert.Equal(Server.Ask(game => game.Purse.Of((int)User.UserID)).Chips, Wallet.Instance.Chips);
    }

    [Fact]
    public void At_midnight_the_open_board_gets_a_new_list_and_a_reached_chest_is_kept()
    {
        Begin();
        foreach (var mission in Daily.Missions.ToArray()) Finish(mission);
        Until(() => Daily.ClaimableCount == 9, "the missions", 5);
        Click("MissionsButton");
        var (old, lists) = (Daily.Missions[0].MissionId, 0);
        MissionEvents.OnMissionsRefreshed.Add(Count);
        PassTime(86_400);
        Until(() => Daily.GetMission(old) is null, "the new list", 10);
        Wait(8);
        MissionEvents.OnMissionsRefreshed.Remove(Count);
        Assert.Equal(1, lists);
        Assert.Equal(0, Daily.Achievement!.Progress);
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.DIAMOND_CHEST) == 1, "the chests of yesterday", 5);

        void Count(MissionController list) => lists += list == Daily ? 1 : 0;
    }

    [Fact]
    public void A_chest_pressed_in_the_days_last_second_opens_and_leaves_the_next_days_chests_closed()
    {
        Begin();
        Click("MissionsButton");
        foreach (var mission in Daily.Missions.ToArray())
        {
            Finish(mission);
            Until(() => mission.IsClaimable, "the mission", 5);
            var claim = MissionClaims.Instance.Claim(mission);
            Until(() => claim.IsCompleted, "its points", 5);
        }
        Until(() => Reachable("Chest1") is not null, "the chest", 10);
        // The server's day is over, but the game doesn't know yet.
        Server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        Click("Chest1");
        Until(() => PopupManager.Instance.IsPopupOpen<ChestRewardPopup>(), "the chest", 10);
        Until(() => Daily.Achievement!.Progress == 0, "the new list", 10);
        Assert.DoesNotContain(Daily.Achievement!.Levels, static level => level.Claimed);
    }

    [Fact]
    public void The_letter_about_a_mission_disappears_if_the_game_learns_only_later_that_it_was_claimed()
    {
        Begin();
        // Letters wait while the player is reading something.
        PopupManager.Instance.Show(new MessagePopupParams { Title = "Wait" });
        var mission = Daily.Missions.First(static mission => !mission.IsClaimable);
        Finish(mission);
        Until(() => LetterAbout(mission) is not null, "the letter", 5);
        // The claim is sent past the manager, as if the player had claimed the mission on another device.
        var claim = ExternalCommunicationManager.Instance.Ask(new ClaimMission { MissionId = mission.MissionId });
        Until(() => claim.IsCompleted, "the claim", 5);
        CatchUpManager.Instance.Ask();
        Until(() => mission.IsClaimed, "the news", 10);
        Assert.Null(LetterAbout(mission));
    }

    [Fact]
    public void Finished_missions_are_announced_once_by_the_notice_board_or_by_a_letter()
    {
        Begin();
        PutNewsAway();
        var open = Daily.Missions.Where(static mission => !mission.IsClaimable).ToArray();
        PopupManager.Instance.Show(new MissionBoard(Daily));
        Finish(open[0]);
        Until(() => LetterAbout(open[0]) is not null, "the letter", 5);
        PopupManager.Instance.Hide<MissionCollectionPopup>();
        for (var left = 120; left > 0; left--)
        {
            Step();
            Assert.False(NotificationManager.Instance.IsOpen(LetterAbout(open[0])!.ID));
        }
        Assert.False(MissionReminder.Instance.IsReminderDue);

        Finish(open[1]);
        Until(() => LetterAbout(open[1]) is { Shown: true }, "the letter", 10);
        Until(() => !MissionReminder.Instance.IsReminderDue, "its end", 10);
    }

    [Fact]
    public void From_the_second_level_on_a_letter_mentions_the_daily_visit()
    {
        Begin();
        // Letters wait while the player is reading something.
        PopupManager.Instance.Show(new MessagePopupParams { Title = "Wait" });
        Wait(1);
        Assert.Null(LetterAbout(Visit()));
        User.Level = 2;
        Until(() => LetterAbout(Visit()) is not null, "the letter", 5);

        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":5}""");
        StartGame();
        UntilLobby();
        Until(() => LetterAbout(Visit()) is not null, "the letter after the next start", 5);
        Wait(1);
        // It is shown only after the player's first table of the day.
        Assert.False(LetterAbout(Visit())!.Shown);

        static Mission Visit() => Daily.Missions.Single(static mission => mission.Keyword == MissionKeywords.DAILY_LOGIN);
    }

    [Fact]
    public void A_chest_sounds_only_once_while_the_server_opens_it()
    {
        Begin();
        EarnChest();
        PopupManager.Instance.Show(new MissionBoard(Daily));
        Server.Switch("""{"switch":"hold","path":"achievement/claim-achievement","times":1}""");
        Click("Chest1");
        Assert.True(IsSounding());
        Until(() => !IsSounding(), "the end of the sound", 5);
        Click("Chest1");
        Assert.False(IsSounding());

        static bool IsSounding() => SoundManager.Instance.IsPlaying(SoundNames.CHEST_UNLOCK);
    }

    [Fact]
    public void A_chest_opens_at_once_even_if_the_server_only_puts_it_among_the_players_belongings()
    {
        Begin();
        EarnChest();
        // The server opens the chest after all and doesn't say so. The game opens this one instead.
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.CLASSIC_CHEST}}}""");
        Server.Switch("""{"switch":"answer","path":"achievement/claim-achievement","times":1,"remove":["/contents"]}""");
        _ = MissionClaims.Instance.ClaimReward(Daily);
        Until(PopupManager.Instance.IsPopupOpen<ChestRewardPopup>, "the chest", 10);
    }

    [Fact]
    public void A_chest_is_marked_as_opened_even_if_the_answer_does_not_say_which_level_comes_next()
    {
        Begin();
        EarnChest();
        Server.Switch("""{"switch":"answer","path":"achievement/claim-achievement","times":1,"remove":["/nextAchievement"]}""");
        _ = MissionClaims.Instance.ClaimReward(Daily);
        Until(() => Daily.Achievement!.Levels[0].Claimed, "the opened chest", 10);
    }

    [Fact]
    public void Letters_about_completed_missions_disappear_at_the_end_of_the_day()
    {
        Begin();
        // Letters wait while the player is reading something.
        PopupManager.Instance.Show(new MessagePopupParams { Title = "Wait" });
        var mission = Daily.Missions.First(static mission => !mission.IsClaimable);
        Finish(mission);
        Until(() => LetterAbout(mission) is not null, "the letter", 5);
        TimeManager.Instance.ServerTime += 86_400_000;
        Wait(1.1f);
        Assert.Null(LetterAbout(mission));
    }

    [Fact]
    public void A_day_without_missions_says_when_the_next_ones_come()
    {
        Server.Faults.EditResult = static result =>
        {
            if ((string?)result["cmd"] == new DailyMissionsResult().Name) result["missions"] = new JsonArray();
        };
        StartGame();
        SignIn();
        PopupManager.Instance.Show(new MissionBoard(MissionCollectionManager.Instance.Daily));
        Until(() => ShowsKey("ALL_MISSIONS_DONE"), "the end of the list", 20);
        Assert.DoesNotContain(Stage.Root.Find<Loader>(), static loader => loader.IsActiveInTree);
    }

    [Fact]
    public void A_refused_list_keeps_nobody_from_the_lobby_and_comes_when_the_board_is_opened()
    {
        Server.Switch("""{"switch":"error","path":"daily-mission/get-list","messageCode":4711}""");
        StartGame();
        SignIn();
        Assert.Empty(Daily.Missions);
        Server.Switch("""{"switch":"reset"}""");
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Click("MissionsButton");
        Until(() => Daily.Missions.Count == 9, "the list", 10);
        Assert.True(Shows("Play 40 poker hands"));
    }

    [Fact]
    public void Lists_that_the_game_replaces_by_itself_fail_without_a_message()
    {
        Begin();
        PutNewsAway();
        Server.Switch("""{"switch":"error","path":"daily-mission/get-list","messageCode":4711,"times":1}""");
        PassTime(86_400);
        // The first progress of the new day makes the game fetch its missions.
        Server.Ask(game =>
        {
            game.Features.Get<Quillfern.Server.Missions.MissionsFeature>()!.Count((int)User.UserID, (MissionKeywords.SAY_HELLO, 1));
            return true;
        });
        Until(() => MissionCollectionManager.Instance.Daily.Refreshing, "the request", 5);
        Until(() => !MissionCollectionManager.Instance.Daily.Refreshing, "the refusal", 5);
        Wait(1);
        Assert.Null(PopupManager.Instance.Top);
    }

    private static Notification? LetterAbout(Mission mission) =>
        NotificationManager.Instance.GetNotification($"{mission.MissionType}_{mission.MissionId}");

    [Fact]
    public void A_reminder_that_waits_behind_a_popup_is_not_yet_given()
    {
        Begin();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":2}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        var mission = MissionCollectionManager.Instance.Daily.Missions.First(static mission => mission is { IsClaimable: false, IsClaimed: false });
        Finish(mission);
        Until(() => MissionReminder.Instance.IsReminderDue && MissionCollectionManager.Instance.Claimables > 0, "something to claim", 10);
        PopupManager.Instance.ShowMessage("Title", "Message");
        // The notice board is created again when the player returns from a table.
        Stage.Root.Add(new MissionsHUDButton { Place = HudPlace.Notices });
        Wait(3);
        Assert.True(MissionReminder.Instance.IsReminderDue);
        Click("OkButton");
        Until(() => !MissionReminder.Instance.IsReminderDue, "the reminder", 10);
        Assert.True(ShowsKey("UNCLAIMED_MISSIONS"));
    }

    private void Begin()
    {
        StartGame();
        SignIn();
        UntilOnline();
    }

    /// <summary>Completes and claims missions of the day until they have brought a chest.</summary>
    private void EarnChest()
    {
        foreach (var mission in Daily.Missions.ToArray()) Finish(mission);
        Until(() => Daily.ClaimableCount == 9, "the missions", 5);
        while (!Daily.HasReward)
        {
            var claim = MissionClaims.Instance.Claim(Daily.Missions.First(static mission => mission.IsClaimable));
            Until(() => claim.IsCompleted, "the points", 5);
        }
    }

    private void Finish(Mission mission) =>
        Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{mission.MissionId}},"value":{{mission.Target}}}""");
}
