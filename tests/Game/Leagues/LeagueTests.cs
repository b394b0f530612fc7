using Quillfern.Engine.Ui;
using Quillfern.Game.CatchingUp;
using Quillfern.Game.Items;
using Quillfern.Game.Leagues;
using Quillfern.Game.Leagues.Challenge;
using Quillfern.Game.Missions;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Tests.Leagues;

public sealed class LeagueTests : GameTest
{
    private const int WEEK = 7 * 86_400;

    public LeagueTests()
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0,"seed":7}""");
        StartGame();
        SignIn();
    }

    private static LeaguesData Data => LeagueManager.Instance.Data;

    [Fact]
    public void The_tenth_hand_brings_a_rank_which_table_and_lobby_show()
    {
        // The league's button shows in turn what it leads to and the rank.
        Until(() => Shows("First hands"), "the first hands", 5);
        Stand(""" "handsPlayed":9 """);
        SitDown();
        Until(() => Reachable("FoldButton") is not null, "the player's turn", 20);
        Click("FoldButton");
        Until(() => Shows("Hand 10 of 10"), "the last of the first hands", 30);
        Until(() => Shows("Your new rank") && Shows("Copper I"), "the banner", 20);
        Assert.Equal(new LeaguePlace(0, 0), Data.Place);

        GoHome();
        Until(() => Shows("Copper I"), "the rank", 5);
        // The lowest rank has no perks, so the lobby doesn't celebrate it.
        Wait(2);
        Assert.False(PopupManager.Instance.IsPopupOpen<LeagueChangedPopup>());
        Assert.False(HasCheckpoint());
    }

    [Fact]
    public void A_rank_from_the_last_hand_of_a_cup_is_celebrated_in_the_lobby()
    {
        Stand(""" "leagueIndex":0,"rankIndex":0,"points":49 """);
        Server.Switch("""{"switch":"seat","userId":1001,"seatIndex":0}""");
        var wheel = TournamentManager.Instance.GetTournamentsByType(TournamentType.SpinAndPlay).First();
        TableStarter.Instance.StartTournament(new TournamentRequest(wheel, wheel.MinBuyin));
        Until(static () => GamesController.Instance.Active?.Table.Seats.User is not null, "a seat", 20);
        // The player's last chips are the small blind, and the next villager has the aces.
        Server.Switch($$"""
            {"switch":"hand","gameId":{{GamesController.Instance.Active!.GameId}},"button":2,"stacks":[50,3725,3725],"cards":"2d Ac 8h 7s Ad 3c 4s 9d Tc Kd Js"}
            """);
        Until(() => Reachable("PlayAgainButton") is not null, "the result", 60);
        Click("LeaveButton");
        Until(() => PopupManager.Instance.IsPopupOpen<LeagueChangedPopup>(), "the great scene", 20);
        Assert.True(Shows("Your new rank") && Shows("Copper II"));
    }

    /// <summary>A rank can also change without a hand, for example when the player's week ends.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_banner_for_a_new_rank_waits_while_the_player_is_asked(bool isFromHand)
    {
        SitDown();
        Until(() => Reachable("FoldButton") is not null, "the player's turn", 20);
        LeagueEvents.OnLeagueUpdated.Raise(new(new(0, 0), new(0, 1))
        { GameId = isFromHand ? GamesController.Instance.Active!.GameId : "", From = (40, 50), To = (2, 75), AddedPoints = 12 });
        Wait(5);
        Assert.False(Shows("Promoted to"));
        Click("FoldButton");
        Until(() => Shows("Promoted to"), "the banner", 10);
    }

    [Fact]
    public void A_hand_that_ends_after_the_rank_was_lost_counts_towards_the_next_one()
    {
        SitDown();
        LeagueEvents.OnLeagueUpdated.Raise(new(new(1, 0), new(0, 2, IsUnranked: true))
        { GameId = GamesController.Instance.Active!.GameId, From = (3, 230), To = (7, 10), AddedHandsPlayed = 1 });
        Until(() => Shows("Hand 7 of 10"), "the progress to the next rank", 20);
    }

    [Fact]
    public void A_rank_lost_after_a_hand_without_points_is_not_shown_as_plus_0()
    {
        SitDown();
        LeagueEvents.OnLeagueUpdated.Raise(new(new(1, 0), new(0, 2)) { GameId = GamesController.Instance.Active!.GameId, From = (3, 230), To = (0, 210) });
        var gain = Stage.Root.Find("LeagueGain") as Label;
        Until(() =>
        {
            Assert.DoesNotContain("+0", gain!.Shown, StringComparison.Ordinal);
            return Shows("Back to");
        }, "the banner", 20);
    }

    [Fact]
    public void A_rank_lost_in_the_lobby_is_heard_even_if_it_changes_no_perk()
    {
        Server.Switch("""{"switch":"answer","path":"config/get-config","set":{"/dataPairList/LEAGUE_PERKS_AVAILABLE":"false"}}""");
        StartGame();
        UntilLobby();
        Assert.False(SoundManager.Instance.IsPlaying(SoundNames.LEAGUE_DEMOTED));
        LeagueEvents.OnLeagueUpdated.Raise(new(new(1, 0), new(0, 2)));
        Until(static () => SoundManager.Instance.IsPlaying(SoundNames.LEAGUE_DEMOTED), "the sound", 1);
    }

    [Fact]
    public void The_open_ladder_follows_what_is_played_under_it()
    {
        Stand(""" "handsPlayed":3 """);
        SitDown();
        Until(() => Reachable("FoldButton") is not null, "the player's turn", 20);
        var before = Data.Progress.Done;
        Click("FoldButton");
        PopupManager.Instance.Show<LeaguePopup>();
        Until(() => Data.Progress.Done > before, "the end of the hand", 30);
        Until(() => Shows($"Hands to go: {Data.Progress.Needed - Data.Progress.Done}"), "the ladder", 2);
        // With the first rank comes the chest of its league.
        Stand(""" "handsPlayed":9 """);
        Until(() => !Data.Place.IsUnranked, "the first rank", 60);
        Until(() => ShowsKey("LEAGUE_CHEST_FILLS"), "its chest", 2);
    }

    [Fact]
    public void A_failed_request_for_the_new_week_does_not_interrupt_the_player()
    {
        PutNewsAway();
        Server.Switch("""{"switch":"error","path":"user/get-league","messageCode":500}""");
        LeagueManager.Instance.GetUserLeagueData();
        Wait(1);
        Assert.False(PopupManager.Instance.IsAPopupOpen);
    }

    [Fact]
    public void An_answer_from_before_a_hand_does_not_take_back_its_league_points()
    {
        Stand(""" "leagueIndex":0,"rankIndex":1,"points":10 """);
        StartGame();
        UntilLobby();
        PutNewsAway();
        Until(static () => !IsAsking, "the answers", 10);
        Server.Switch("""{"switch":"hold","path":"user/catch-up"}""");
        CatchUpManager.Instance.Ask();
        Wait(0.5f);
        Stand(""" "leagueIndex":0,"rankIndex":1,"points":20 """);
        LeagueManager.Instance.UpdateLeagueData(new()
        {
            userId = (int)User.UserID,
            rankIndex = 1,
            totalLeaguePoints = 20,
            leagueResetTime = (int)Server.Now.ToUnixTimeSeconds() + WEEK,
        });
        var lowest = Data.UserLeague.points;
        Assert.Equal(20, lowest);
        LeagueEvents.OnLeagueUpdated.Add(_ => lowest = Math.Min(lowest, Data.UserLeague.points));
        Server.Switch("""{"switch":"release","path":"user/catch-up"}""");
        Wait(1);
        Until(static () => !IsAsking, "the late answer", 10);
        Assert.Equal((20, 20), (lowest, Data.UserLeague.points));
    }

    [Fact]
    public void The_next_rank_is_celebrated_at_the_table_and_once_in_the_lobby()
    {
        // With this data pair, the window also shows by how much the new rank raises the free bonuses.
        Server.Switch("""{"switch":"answer","path":"config/get-config","set":{"/dataPairList/LEAGUE_PERKS_AVAILABLE":"true"}}""");
        Server.Switch("""{"switch":"answer","path":"config/get-game-data","set":{"/bonusCollectList":[{"reward":{"chips":10000}},{"reward":{"gold":40}}]}}""");
        Stand(""" "leagueIndex":0,"rankIndex":0,"points":49 """);
        StartGame();
        UntilLobby();
        SitDown();
        Until(() => Press("CallButton") || Shows("Promoted to") && Shows("Copper II"), "the banner", 60);
        // The mission for the daily visit pays more at each rank.
        var visit = Server.Ask(static game => game.Features.Get<Quillfern.Server.Leagues.LeaguesFeature>()!.LoginPointsOf((int)User.UserID));
        Until(() => MissionCollectionManager.Instance.Daily.Missions.Single(static mission => mission.Keyword == MissionKeywords.DAILY_LOGIN)
            .Rewards[0].Value == visit, "its new reward", 5);
        GoHome();
        Until(() => PopupManager.Instance.IsPopupOpen<LeagueChangedPopup>(), "the great scene", 5);
        Until(() => Stage.Root.Find<LeagueChangedPopup>().Single().Find("Scene")!.X > 10 && Stage.Root.Find<LobbyHud>().Single().X > 10,
            "the shield to land and shake the lobby", 2);
        Wait(1);
        Assert.True(Shows("10,000") && Shows("10,500") && Shows("+2%"));
        Click("OnwardButton");
        Assert.True(HasCheckpoint());

        SitDown();
        GoHome();
        Wait(1);
        Assert.False(PopupManager.Instance.IsAPopupOpen);
    }

    [Fact]
    public void The_mission_for_todays_visit_names_the_bonus_of_the_rank_only_until_it_is_claimed()
    {
        Server.Switch("""{"switch":"answer","path":"config/get-config","set":{"/dataPairList/LEAGUE_PERKS_AVAILABLE":"true"}}""");
        Stand(""" "leagueIndex":0,"rankIndex":1,"points":50 """);
        StartGame();
        UntilLobby();
        Click("OnwardButton");
        Click("MissionsButton");
        Until(() => Explains("Acorns with Copper II"), "the bonus", 5);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        var claim = MissionClaims.Instance.Claim(Visit());
        Until(() => claim.IsCompleted && Visit().IsClaimed, "the points", 5);
        Click("MissionsButton");
        Until(() => Explains("That's all it took."), "the usual explanation", 5);

        bool Explains(string words) => Stage.Root.Find(Visit().Title) is { } note
            && note.Find<Label>().Any(label => label.Shown.Contains(words, StringComparison.Ordinal));
        static Mission Visit() => MissionCollectionManager.Instance.Daily.Missions.Single(static mission => mission.Keyword == MissionKeywords.DAILY_LOGIN);
    }

    /// <summary>The words "Chip leader", for example, rise where the points burst out of the seat, and have a sound of their own.</summary>
    [Fact]
    public void League_points_at_the_seat_wait_for_words_that_rise_there()
    {
        Server.Switch("""{"switch":"bots","break":true}""");
        SitDown();
        var game = GamesController.Instance.Active!;
        Until(() => game.View!.UserSeat is not null, "the player's own seat", 10);
        LeagueEvents.OnLeagueUpdated.Raise(
            new(new LeaguePlace(0, 1), new LeaguePlace(0, 1)) { GameId = game.GameId, From = (10, 100), To = (40, 100), AddedPoints = 30 });
        Wait(3);
        game.View!.UserSeat!.Status.ReserveWords(4);
        Wait(2.5f);
        Assert.False(Shows("+30"));
        Until(() => Shows("+30"), "the points", 3);
    }

    [Fact]
    public void A_rank_without_new_perks_is_only_celebrated_at_the_table()
    {
        Server.Switch("""{"switch":"answer","path":"config/get-config","set":{"/dataPairList/LEAGUE_PERKS_AVAILABLE":"false"}}""");
        Stand(""" "leagueIndex":0,"rankIndex":0,"points":49 """);
        StartGame();
        UntilLobby();
        SitDown();
        Until(() => Press("CallButton") || Shows("Promoted to") && Shows("Copper II"), "the banner", 60);
        GoHome();
        Wait(2);
        Assert.False(PopupManager.Instance.IsPopupOpen<LeagueChangedPopup>());
    }

    [Fact]
    public void A_week_below_the_checkpoint_ends_one_rank_lower_with_one_request()
    {
        Stand(""" "leagueIndex":1,"rankIndex":0,"points":3 """);
        StartGame();
        UntilLobby();
        Until(() => Shows("Bronze I"), "the rank", 5);
        // An unclaimed mission would be paid when the new missions arrive, and then the game asks for everything.
        var claim = MissionClaims.Instance.Claim(MissionCollectionManager.Instance.Daily.Missions.Single(static mission => mission.IsClaimable));
        Until(() => claim.IsCompleted, "the claim", 5);
        // If the claim has overtaken a request for everything, the game repeats that a second later.
        PutNewsAway();

        PassTime(WEEK + 5);
        var answers = 0;
        LeagueEvents.OnLeagueUpdated.Add(_ => answers++);
        Until(() => Shows("Copper III"), "the fall", 10);
        Wait(5);
        Assert.InRange(LeagueManager.Instance.LeagueTimeLeft, WEEK - 60, WEEK);
        Assert.Equal(1, answers);
    }

    [Fact]
    public void A_rank_that_was_lost_while_the_game_was_closed_is_told_once()
    {
        Stand(""" "leagueIndex":1,"rankIndex":0,"points":3 """);
        StartGame();
        UntilLobby();
        PutNewsAway();
        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{WEEK + 5}}}""");
        StartGame();
        UntilLobby();
        Until(() =>
        {
            if (PopupManager.Instance.Top is { } news and not LeagueChangedPopup) news.Dismiss();
            return PopupManager.Instance.IsPopupOpen<LeagueChangedPopup>();
        }, "the fall", 30);
        Assert.True(Shows("Copper III"));
        PutNewsAway();
        StartGame();
        UntilLobby();
        Wait(5);
        Assert.False(PopupManager.Instance.IsPopupOpen<LeagueChangedPopup>());
    }

    [Fact, AlsoOtherServer]
    public void A_full_league_chest_is_announced_and_opened_once()
    {
        Stand(""" "leagueIndex":0,"rankIndex":1,"points":3,"chestPoints":200 """);
        StartGame();
        UntilLobby();
        var chips = Wallet.Instance.Chips;
        // The window for the new rank opens first.
        Click("OnwardButton");
        Until(() => Shows("Full chest: Copper League"), "the letter", 10);
        Click("LeagueButton");
        Click("OpenLeagueChestButton");
        Until(() => PopupManager.Instance.IsPopupOpen<ChestRewardPopup>(), "what is in it", 10);
        PopupManager.Instance.Hide<ChestRewardPopup>();
        Until(() => Shows("0 / 200"), "the next chest", 10);
        var paid = Server.Ask(static game => game.Purse.Of((int)User.UserID).Chips);
        Assert.True(paid > chips);
        Until(() => Wallet.Instance.ShownChips == paid, "the counter", 10);
        Assert.False(LeagueChallenge.Instance.IsClaimable);
        Assert.Null(Reachable("OpenLeagueChestButton"));
    }

    [Fact]
    public void A_hand_at_the_table_fills_the_chest()
    {
        Stand(""" "leagueIndex":1,"rankIndex":0,"points":10 """);
        StartGame();
        UntilLobby();
        PutNewsAway();
        SitDown();
        Until(() => Press("CallButton") || Press("CheckButton") || LeagueChallenge.Instance.Data.pointsAchieved > 0, "points in the chest", 60);
    }

    /// <summary>Whether the player's progress in the lobby has the mark of the checkpoint.</summary>
    private bool HasCheckpoint() => Stage.Root.Find<Shade>().Any(static shade => shade is { Name: "Notch", Active: true });

    private void Stand(string place) => Server.Switch($$"""{"switch":"league","userId":1001,{{place}}}""");

    /// <summary>Presses a button if that is possible. Always returns false, so that a condition can contain the call.</summary>
    private bool Press(string button)
    {
        Reachable(button)?.Press();
        return false;
    }

    private void GoHome()
    {
        Click("LeaveButton");
        Click("YesButton");
        Until(() => SceneName == SceneNames.MAIN_SCENE && !SceneLoadManager.Instance.IsLoadingScene, "the lobby", 20);
    }

    private void SitDown()
    {
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "a seat", 20);
    }
}
