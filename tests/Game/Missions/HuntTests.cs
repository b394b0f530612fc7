using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk;
using Quillfern.Game.CatchingUp;
using Quillfern.Game.Cups;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Tests.Missions;

public sealed class HuntTests : GameTest
{
    private const int DAY = 86_400;

    private Node? Note => Stage.Root.Find("MissionNote");

    private static MansionHuntController? Current => MansionHunts.Instance.Current;

    [Fact]
    public void A_hunt_begins_by_the_clock_leads_to_the_mansion_and_can_restart()
    {
        Begin(startsIn: 60, seconds: DAY);
        Click("MissionsButton");
        Wait(1);
        var name = MansionHunts.Instance.Controllers[0].Name;
        Assert.True(Reachable(name) is null && !IsMarked("icons/paw_green"));
        PassTime(61);
        Until(() => Reachable(name) is not null, "the sign of the hunt", 5);
        Assert.True(IsMarked("icons/paw_green"));
        Click(name);

        Earn(8);
        Assert.True(Current!.IsCompleted);
        Until(() => Shows("Claim rewards"), "the dog's arrival at the mansion", 10);
        Click("HuntButton");
        Until(() => PopupManager.Instance.IsPopupOpen<ChestRewardPopup>(), "the chest", 5);
        PopupManager.Instance.Hide<ChestRewardPopup>();
        Until(() => Shows("Replay"), "the way back", 5);
        Server.Switch("""{"switch":"hold","path":"game-event/get-game-events","times":1}""");
        Click("HuntButton");
        Until(() => Reachable("PlayMissionButton") is not null, "the open missions, before the hunt has been fetched again", 5);
        Server.Switch("""{"switch":"release","path":"game-event/get-game-events"}""");
        Until(() => Current is { Achievement.Progress: 0 } hunt && hunt.Missions.All(static mission => mission.Progress == 0), "the new hunt", 5);
        Until(() => Shows("Show rewards") && Reachable(name) is not null, "its first picture", 5);
        // In the replay, the lobby points out finished missions again.
        MissionReminder.Instance.RecordReminder();
        Do(Current!.Missions[0]);
        Assert.True(MissionReminder.Instance.IsReminderDue);
        Assert.Equal(Server.Ask(game => game.Purse.Of((int)User.UserID)).Chips, Wallet.Instance.Chips);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        // The chest may have raised the player's chip status, which opens a window.
        PutNewsAway();
        Until(() => Reachable("HuntDogButton") is not null, "the dog beside the board", 5);
    }

    [Fact]
    public void Another_servers_hunt_has_that_servers_title()
    {
        Server.Switch("""
            {"switch":"answer","path":"game-event/get-game-events","set":{"/gameEvents/blitzEvent/0/eventTitleLanguageKey":"Autumn hunt"}}
            """);
        Begin(startsIn: 0, seconds: DAY);
        Click("MissionsButton");
        Click(MansionHunts.Instance.Controllers[0].Name);
        Until(() => Shows("Autumn hunt"), "the title", 10);
        Assert.False(Shows("HUNT_"));
        Forgive(static line => line.Text.Contains("Autumn hunt"));
    }

    [Fact]
    public void The_dogs_bar_shows_the_mission_that_is_closest_to_its_end_until_the_chest_can_be_claimed()
    {
        Begin(startsIn: 0, seconds: 3600);
        Advance(MissionKeywords.WIN_HANDS, 5);
        Until(() => Bar().Find<Label>().Single().Shown == "5 / 10", "the first mission", 5);
        Advance(MissionKeywords.SEE_FLOPS, 20);
        Until(() => Bar().Find<Label>().Single().Shown == "20 / 30", "the next one", 5);
        Click("HuntDogButton");
        Earn(8);
        Assert.True(Current!.HasReward);
        Assert.False(Bar().Active);
        Assert.True(IsMarked("icons/paw_green"));
        var chest = MissionClaims.Instance.ClaimReward(Current!);
        Until(() => chest.IsCompleted, "the chest", 5);
        Assert.False(IsMarked("icons/paw_green"));

        ProgressBar Bar() => Stage.Root.Find<MansionHuntHUDButton>().Single().Find<ProgressBar>().Single();

        void Advance(string keyword, int value) => Server.Switch($$"""
            {"switch":"progress","userId":{{User.UserID}},"missionId":{{Current!.Missions.First(one => one.Keyword == keyword).MissionId}},"value":{{value}}}
            """);
    }

    [Fact]
    public void Players_who_lack_cards_are_led_to_the_hunt_even_if_they_can_claim_something_elsewhere()
    {
        Begin(startsIn: 0, seconds: DAY);
        Assert.True(MissionCollectionManager.Instance.Daily.ClaimableCount > 0);
        _ = BoardwalkManager.Instance.UpgradeTile(BoardwalkManager.Instance.BoardwalkData!.Streets.First());
        Until(() => ShowsKey("NOT_ENOUGH_CARDS_TITLE"), "what is missing", 10);
        Click("OkButton");
        Until(() => Shows("Show rewards"), "the page of the hunt", 5);
    }

    [Fact]
    public void A_hunt_that_was_restarted_on_another_device_begins_again_here()
    {
        Begin(startsIn: 0, seconds: DAY);
        Click("HuntDogButton");
        Earn(8);
        var hunt = Current!;
        var chest = MissionClaims.Instance.ClaimReward(hunt);
        Until(() => chest.IsCompleted, "the chest", 5);
        var restart = ExternalCommunicationManager.Instance.Ask(new ResetHunt { GameEventId = hunt.GameEvent.Data.GameEventID });
        Until(() => restart.IsCompleted, "the restart", 5);
        CatchUpManager.Instance.Ask();
        Until(() => hunt.Achievement!.Progress == 0, "the news", 10);
        Assert.All(hunt.Missions, static mission => Assert.Equal((0, false), (mission.Progress, mission.IsClaimed)));
        Assert.False(hunt.CanReplayEvent);
        PopupManager.Instance.Hide<ChestRewardPopup>();
        Until(() => Reachable("PlayMissionButton") is not null, "the open missions on the page", 5);
    }

    [Theory, AlsoOtherServer]
    [InlineData("CASH_GAME")]
    [InlineData("TOWER_GAME")]
    public void After_a_hunt_the_last_checkpoints_chest_can_be_claimed(string game)
    {
        Begin(startsIn: 0, seconds: 3600, game);
        Click("HuntDogButton");
        Earn(3);
        Assert.Equal((2, false), (Current!.Checkpoint, Current.HasReward));
        PassTime(3601);
        var hunt = MansionHunts.Instance.Controllers[0];
        Until(() => hunt.HasEnded && Shows("Claim rewards"), "the end", 5);
        // The tower is no card of the lobby that could have a mark.
        Assert.Equal(game == "CASH_GAME", IsMarked("icons/paw_green"));
        Click("HuntButton");
        Until(() => PopupManager.Instance.IsPopupOpen<ChestRewardPopup>(), "the chest", 5);
        Assert.True(hunt.Achievement!.Levels[1].Claimed);
        Assert.False(IsMarked("icons/paw_green"));
    }

    /// <summary>Only the server knows whether the chest has been opened on another device. Its error 504 says that nothing is left.</summary>
    [Theory]
    [InlineData(4711, true)]
    [InlineData(ClaimAchievement.REFUSED, false)]
    public void A_failed_claim_does_not_lose_the_chest_of_a_past_hunt_that_the_server_no_longer_lists(int error, bool isKept)
    {
        Begin(startsIn: 0, seconds: 3600);
        Click("HuntDogButton");
        Earn(3);
        var id = Current!.GameEvent.Data.GameEventID;
        PassTime(3601);
        Until(() => Shows("Claim rewards"), "the end", 5);
        Server.Switch($$"""{"switch":"error","path":"achievement/claim-blitz-achievement","messageCode":{{error}},"times":1}""");
        Server.Switch("""{"switch":"answer","path":"game-event/get-game-events","remove":["/gameEvents/blitzEvent"]}""");
        Click("HuntButton");
        Until(() => PopupManager.Instance.Top is not MissionCollectionPopup, "the refusal", 5);
        PopupManager.Instance.Top!.Dismiss();
        Wait(1);
        Assert.Equal(isKept, Current is not null);
        if (!isKept) return;
        Click("HuntButton");
        Until(PopupManager.Instance.IsPopupOpen<ChestRewardPopup>, "the chest", 5);
        Assert.True(MansionHunts.Instance.Controllers.Single(hunt => hunt.GameEvent.Data.GameEventID == id).HasClaimedReward);
    }

    [Fact]
    public void After_a_hunt_its_chest_on_the_notice_board_counts_everything_that_was_done()
    {
        Begin(startsIn: 0, seconds: 3600);
        Click("HuntDogButton");
        Earn(1);
        var hunt = Current!;
        foreach (var mission in hunt.Missions.OrderBy(static mission => mission.DisplayOrder).Skip(1).Take(2).ToArray()) Do(mission);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        PassTime(3601);
        Until(() => hunt.HasReward, "the end", 5);
        Assert.Equal(MissionCollectionManager.Instance.ClaimableMissions, Stage.Root.Find<MissionsHUDButton>().Single().Find<HudBadge>()
            .Max(static badge => badge.Count));

        // The hunt's page is opened from the notice board, since the dog may lead to another hunt by now.
        Click("MissionsButton");
        Click(hunt.Name);
        Click("HuntButton");
        Until(() => PopupManager.Instance.IsPopupOpen<ChestRewardPopup>(), "the chest", 5);
        Assert.True(hunt.Achievement!.Levels[1].Claimed);
        // The opened chest was that of the second checkpoint, the last one that was reached.
        Assert.Equal(2, hunt.Checkpoint);
        Assert.False(hunt.IsShown);
    }

    [Fact]
    public void After_a_hunt_its_missions_can_be_claimed_but_lead_to_no_table()
    {
        Begin(startsIn: 0, seconds: 3600);
        Click("HuntDogButton");
        var hunt = Current!;
        Do(hunt.Missions[0]);
        Until(() => Reachable("PlayMissionButton") is not null, "a way to the tables", 5);
        PassTime(3601);
        Until(() => hunt.HasEnded && Reachable("PlayMissionButton") is null, "notes without a way", 5);
        Assert.NotNull(Reachable("ClaimButton"));
    }

    /// <summary>The player presses about once a second, and aims at what was there half a second before.</summary>
    [Fact]
    public void Claim_buttons_stay_where_they_are_until_the_pointer_has_left_the_list()
    {
        Begin(startsIn: 0, seconds: 3600);
        Click("HuntDogButton");
        Mission[] done = [.. Current!.Missions.Take(4)];
        foreach (var mission in done) Do(mission);
        Wait(1);
        var first = ButtonOf(done[0]);
        foreach (var mission in done)
        {
            var aim = ButtonOf(mission);
            Wait(0.4f);
            ClickAt(aim);
            Wait(1.1f);
            Assert.True(mission.IsClaimed);
        }
        Assert.False(PopupManager.Instance.IsPopupOpen<StartCashGamePopup>());
        Point(Vector2.Zero);
        Until(() => Reachable("PlayMissionButton") is { } next && Stage.Screen.ToPixels(next.WorldPosition).Y < first.Y + 20, "the open missions in their place", 5);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Claim_buttons_stay_where_they_are_if_the_pointer_leaves_the_list_only_on_its_way_to_the_next(bool isAnswerLate)
    {
        Begin(startsIn: 0, seconds: 3600);
        Click("HuntDogButton");
        Mission[] done = [.. Current!.Missions.Take(3)];
        foreach (var mission in done) Do(mission);
        Wait(1);
        Vector2[] places = [.. done.Select(ButtonOf)];
        var before = Stage.Root.Find(done[0].Title)!.WorldPosition;
        foreach (var place in places)
        {
            if (isAnswerLate) Server.Switch("""{"switch":"hold","path":"mission/claim"}""");
            ClickAt(place);
            Wait(0.3f);
            Point(Vector2.Zero);
            Wait(0.3f);
            if (isAnswerLate) Server.Switch("""{"switch":"release","path":"mission/claim"}""");
            Wait(0.3f);
        }
        Assert.All(done, static mission => Assert.True(mission.IsClaimed));
        Assert.Equal(before, Stage.Root.Find(done[0].Title)!.WorldPosition);
        Wait(1.5f);
        Assert.NotEqual(before, Stage.Root.Find(done[0].Title)!.WorldPosition);
    }

    [Fact]
    public void Players_can_claim_a_mission_each_second_by_the_keys()
    {
        Begin(startsIn: 0, seconds: 3600);
        Click("HuntDogButton");
        Mission[] done = [.. Current!.Missions.Take(4)];
        foreach (var mission in done) Do(mission);
        Wait(1);
        Point(Vector2.Zero);
        foreach (var _ in done)
        {
            Until(() =>
            {
                Key(Engine.Input.Key.Tab);
                return Stage.Keyboard.Focused?.Name == "ClaimButton";
            }, "the next button", 1);
            Key(Engine.Input.Key.Enter);
            Wait(0.9f);
        }
        Assert.All(done, static mission => Assert.True(mission.IsClaimed));
    }

    [Fact]
    public void Hunt_missions_name_the_tables_that_count_and_lead_there()
    {
        Begin(startsIn: 0, seconds: 3600, "SIT_N_GO");
        Click("HuntDogButton");
        Click("TablesButton");
        Until(() => Shows("Copper Acorn") && Shows("Night Owl"), "the names of the tables", 5);
        // A click beside the balloon closes it.
        ClickAt(new Vector2(0, 500));
        Click("PlayMissionButton");
        Until(() => PopupManager.Instance.IsPopupOpen<SitNGoPopup>(), "a cup", 5);
    }

    /// <summary>Another server may give several tables the same name. Here the first of them is open to the player, and the second isn't.</summary>
    [Fact]
    public void Tables_of_the_same_name_are_named_once_and_look_open_if_one_of_them_is()
    {
        const int CLOSED = 2002;
        var number = Server.Ask(static server => server.Floor.Catalogue.Describe().Locations.ToList().FindIndex(static one => one.SaloonId == CLOSED));
        Server.Switch($$$"""
            {"switch":"answer","path":"world/get-region-data","set":{"/regionList/0/areas/0/areaLocations/{{{number}}}/languageKeyName":"SIT_AND_GO_1"}}
            """);
        Begin(startsIn: 0, seconds: 3600, "SIT_N_GO");
        Assert.True(TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == CLOSED).Locked);
        Click("HuntDogButton");
        Click("TablesButton");
        Until(() => Shows("Night Owl"), "the names of the tables", 5);
        var name = PopupManager.Instance.Top!.Find<Label>().Single(static label => label.Shown == "Brass Lantern");
        Assert.DoesNotContain(name.Parent!.Find<Image>(), image => image.Parent == name.Parent && image.Picture?.Name == "icons/lock");
    }

    [Theory]
    [InlineData(3)]
    [InlineData(6)]
    public void The_overview_of_a_hunt_shows_everything_in_its_chests(int prizes)
    {
        Begin(startsIn: 0, seconds: 3600);
        Prize[] contents = [.. Enumerable.Range(1, prizes).Select(static i => Prize.Chips(i * 11_000))];
        foreach (var level in Current!.Achievement!.Levels) ItemManager.Instance.GetItemData(level.Rewards[0].Value)!.ChestRewards = contents;
        PopupManager.Instance.Show(new HuntRewards(Current));
        Until(() => Shows($"{prizes * 11},000"), "the last prize", 5);
        // Each prize lies on its checkpoint's paper, below the one before.
        foreach (var label in PopupManager.Instance.Top!.Find<Label>().Where(static label => label.Shown.EndsWith(",000", StringComparison.Ordinal)))
        {
            var (prize, paper) = (label.Parent!, label.Parent!.Parent!);
            Assert.True(prize.Box.Corner.Y + prize.Y > paper.Box.Corner.Y, label.Shown);
        }
    }

    /// <summary>The table stays open during the event, but the lobby doesn't show it.</summary>
    [Theory]
    [InlineData("CASH_GAME", GameEventKinds.ROYAL_POKER, 1003)]
    [InlineData("SIT_N_GO", GameEventKinds.POKER_PARTY, 2001)]
    public void A_mission_leads_to_its_only_table_even_while_an_events_table_takes_its_place(string game, string kind, int location)
    {
        Server.Switch($$"""{"switch":"event","kind":"{{kind}}","startsIn":0,"seconds":3600}""");
        Begin(startsIn: 0, seconds: 3600, game);
        User.Level = 12;
        var table = TournamentManager.Instance.Tournaments.Single(table => table.SaloonId == location);
        Assert.NotEqual(table, TournamentManager.Instance.GetGameEventTournament(table));
        var mission = Current!.Missions[0];
        mission.TemplateIds = [table.Template.WorldTemplateId];
        // The new level opens other windows.
        PutNewsAway();
        Click("HuntDogButton");
        Until(() => Stage.Root.Find(mission.Title) is not null, "the mission", 5);
        Stage.Root.Find(mission.Title)!.Find<DestinationButton>().Single().Press();
        Until(() => (PopupManager.Instance.IsPopupOpen<StartCashGamePopup>() || PopupManager.Instance.IsPopupOpen<SitNGoPopup>())
            && ShowsKey(table.LanguageKeyName), "the table", 5);
    }

    [Fact]
    public void Hunt_missions_say_when_a_closed_game_opens()
    {
        Begin(startsIn: 0, seconds: 3600, "LUCKY_DICE");
        Click("HuntDogButton");
        Until(() => Shows("Opens at level"), "the level", 5);
        Assert.Null(Reachable("PlayMissionButton"));
    }

    [Theory]
    [InlineData("CASH_GAME", true)]
    [InlineData("TOWER_GAME", false)]
    public void Only_a_hunt_whose_game_is_open_calls_the_player(string game, bool calls)
    {
        Begin(startsIn: 0, seconds: 3600, game);
        Assert.Equal(calls, MansionHunts.Instance.IsReminderDue(Current!));
    }

    [Fact]
    public void The_dog_announces_a_hunt_only_once_even_if_the_game_starts_again()
    {
        Begin(startsIn: 0, seconds: 3600);
        Until(() => !MansionHunts.Instance.IsReminderDue(Current!), "the news", 30);
        StartGame();
        UntilLobby();
        Assert.False(MansionHunts.Instance.IsReminderDue(Current!));
    }

    [Fact]
    public void The_dog_does_not_announce_a_hunt_that_the_player_has_begun_behind_a_window()
    {
        Begin(startsIn: 0, seconds: 3600);
        PopupManager.Instance.Show(new MessagePopupParams { Message = "Level 2" });
        var mission = Current!.Missions[0];
        Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{mission.MissionId}},"value":1}""");
        Until(() => mission.Progress == 1, "the progress", 10);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        for (var i = 0; i < 10; i++)
        {
            Wait(1);
            Assert.False(ShowsKey("NEW_PEMBRIK_MANSION_HUNT_AVAILABLE_TOOLTIP"));
        }
    }

    [Fact]
    public void Hunt_progress_in_games_without_tables_is_shown_in_the_lobby()
    {
        Begin(startsIn: 0, seconds: 3600, "LUCKY_DICE");
        var mission = Current!.Missions[0];
        Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{mission.MissionId}},"value":1}""");
        Until(() => Stage.Root.Find("MissionNote") is { IsActiveInTree: true }, "the dog's note", 10);
    }

    [Fact]
    public void Hunt_progress_gets_no_note_of_its_own_while_another_note_is_shown()
    {
        Begin(startsIn: 0, seconds: 3600);
        foreach (var mission in Current!.Missions.Take(2))
        {
            Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{mission.MissionId}},"value":1}""");
            Until(() => mission.Progress == 1 && Note is not null, "the first note", 15);
        }
        Until(() => Note is null, "its end", 5);
        Wait(4);
        Assert.Null(Note);
    }

    [Fact]
    public void A_mission_claimed_on_the_notice_board_gets_no_note_afterwards()
    {
        Begin(startsIn: 0, seconds: 3600);
        Click("HuntDogButton");
        Earn(1);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Wait(2);
        Assert.Null(Stage.Root.Find("MissionNote"));
    }

    [Fact]
    public void The_hunt_goes_on_when_an_answer_leaves_out_the_events()
    {
        Begin(startsIn: 0, seconds: 3600);
        var missing = 0;
        ExternalCommunicationManager.Instance.Listen<GameEventsResult>(result => missing += result.HasEvents ? 0 : 1);
        Server.Switch("""{"switch":"answer","path":"user/catch-up","remove":["/gameEvents"]}""");
        CatchUpManager.Instance.Ask();
        Until(() => missing > 0, "the answer", 10);
        Assert.NotNull(Current);

        Server.Switch("""{"switch":"answer","path":"game-event/get-game-events","remove":["/gameEvents"]}""");
        var answer = GameEventsManager.Instance.GetGameEvents();
        Until(() => answer.IsCompleted, "the answer", 10);
        Assert.NotNull(Current);
    }

    /// <summary>Whether a card in the lobby shows this picture, which means that a mission can be played there.</summary>
    private bool IsMarked(string picture) =>
        Stage.Root.Find<Image>().Any(image => image is { IsActiveInTree: true, Parent.Name: "MissionMark" } && image.Picture?.Name == picture);

    private void Begin(int startsIn, int seconds, string game = "CASH_GAME")
    {
        Server.Switch($$"""{"switch":"event","kind":"blitzEvent","startsIn":{{startsIn}},"seconds":{{seconds}},"themeColor":"green","game":"{{game}}"}""");
        StartGame();
        SignIn();
        UntilOnline();
    }

    /// <summary>Completes some missions of the hunt and claims their points.</summary>
    private void Earn(int count)
    {
        var hunt = Current!;
        foreach (var mission in hunt.Missions.OrderBy(static mission => mission.DisplayOrder).Take(count).ToArray())
        {
            Do(mission);
            Click("ClaimButton");
            Until(() => mission.IsClaimed, "its points", 5);
        }
    }

    private Vector2 ButtonOf(Mission mission) =>
        Stage.Screen.ToPixels(Stage.Root.Find(mission.Title)!.Find<Button>().Single(static button => button.Name == "ClaimButton").WorldPosition);

    /// <summary>Moves the pointer without a press.</summary>
    /// <param name="place">In pixels.</param>
    private void Point(Vector2 place) => Stage.Pointer.Post(new Engine.Input.InputEvent(Engine.Input.InputKind.Move, place));

    private void Do(Mission mission)
    {
        Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{mission.MissionId}},"value":{{mission.Target}}}""");
        Until(() => mission.IsClaimable, mission.Title, 5);
    }
}
