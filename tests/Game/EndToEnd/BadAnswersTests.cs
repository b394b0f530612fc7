using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.EndToEnd;

/// <summary>Whatever the server leaves out, refuses or holds back, no player is stuck on a screen that waits for nothing.</summary>
public sealed class BadAnswersTests : GameTest
{
    [Theory]
    [InlineData("config/get-config", """ "set":{"/dataPairList/GAME_EVENTS_ENABLED":"false"} """)]
    [InlineData("config/get-config", """ "remove":["/dataPairList","/gameConfig","/localization"] """)]
    [InlineData("config/get-config", """ "set":{"/localization/url":"nowhere"} """)]
    [InlineData("config/get-config", """ "results":[] """)]
    [InlineData("config/get-game-data", """ "remove":["/achievementList","/userMultiPlayerRoomInfo","/pokerStats","/gameStats","/levelList"] """)]
    [InlineData("world/get-region-data", """ "remove":["/regionList","/locationStates","/unlockedLocations"] """)]
    [InlineData("world/get-region-data", """ "results":[] """)]
    [InlineData("item/get-items", """ "results":[] """)]
    [InlineData("user/get-friend-list", """ "results":[] """)]
    [InlineData("game-event/get-game-events", """ "remove":["/gameEvents"] """)]
    [InlineData("mission/get-list", """ "results":[] """)]
    [InlineData("team/get-config", """ "results":[] """)]
    public void Players_reach_the_lobby_even_if_parts_of_an_answer_are_missing(string path, string change)
    {
        Server.Switch($$"""{"switch":"answer","path":"{{path}}","times":1,{{change}}}""");
        StartGame();
        SignIn();
    }

    [Fact]
    public void A_player_who_looks_again_for_missing_tables_finds_them()
    {
        Server.Switch("""{"switch":"answer","path":"world/get-region-data","times":1,"set":{"/regionList":[1.5]}}""");
        StartGame();
        SignIn();
        Click("LookAgainButton");
        Until(() => Reachable("PlayButton") is not null, "a table to play at", 10);
    }

    [Theory]
    [InlineData(""" "remove":["/regionList/0/areas/0/areaLocations/1/template"] """)]
    [InlineData(""" "set":{"/regionList/0/areas/0/areaLocations/1/template/seatCount":2000000000} """)]
    public void A_table_without_possible_rules_is_left_out_and_the_others_stay(string change)
    {
        Server.Switch($$"""{"switch":"answer","path":"world/get-region-data","times":1,{{change}}}""");
        StartGame();
        SignIn();
        Assert.Equal([1001, 1003, 1004, 1005], TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).Select(table => table.SaloonId));
    }

    [Theory]
    [InlineData("""{"switch":"answer","path":"user/do-account-authentication","times":1,"results":[]}""", "OkButton")]
    [InlineData("""{"switch":"error","path":"user/do-account-authentication","times":1,"messageCode":4711}""", "OkButton", "PlayAsGuestButton")]
    [InlineData("""{"switch":"refuse","where":"http","times":1}""", "CloseButton", "PlayAsGuestButton")]
    [InlineData("""{"switch":"error","path":"user/do-account-authentication","times":1,"status":500}""", "RestartButton", "PlayAsGuestButton")]
    [InlineData("""{"switch":"error","path":"config/get-game-data","times":1,"messageCode":4711}""", "OkButton", "OkButton")]
    [InlineData("""{"switch":"error","path":"config/get-game-data","times":1,"messageCode":410}""", "OkButton")]
    [InlineData("""{"switch":"error","path":"item/get-items","times":1,"status":500}""", "RestartButton")]
    public void A_log_in_that_fails_says_so_and_can_be_tried_again(string fault, params string[] wayOn)
    {
        Server.Switch(fault);
        StartGame();
        Click("GDPR_ACCEPT_ALL");
        Click("PlayAsGuestButton");
        foreach (var button in wayOn) Click(button);
        UntilLobby();
        Assert.False(PopupManager.Instance.IsAPopupOpen);
    }

    [Fact]
    public void A_log_in_without_a_token_fails()
    {
        A_log_in_that_fails_says_so_and_can_be_tried_again(
            """{"switch":"break","path":"user/do-account-authentication","times":1,"how":"missing","key":"token"}""", "OkButton");
        Expect(errors: 1);
    }

    [Theory]
    [InlineData(""" "remove":["/user"] """)]
    [InlineData(""" "set":{"/user":"?"} """)]
    [InlineData(""" "set":{"/userMultiPlayerRoomInfo":"?"} """)]
    [InlineData(""" "set":{"/userMultiPlayerRoomInfo":[1.5]} """)]
    public void Missing_or_damaged_data_of_the_player_are_requested_again(string change)
    {
        A_log_in_that_fails_says_so_and_can_be_tried_again(
            $$"""{"switch":"answer","path":"config/get-game-data","times":1,{{change}}}""", "OkButton");
        Expect(errors: 1);
    }

    [Fact]
    public void A_server_that_comes_late_is_waited_for()
    {
        Server.Stop();
        StartGame();
        Until(() => PopupManager.Instance.IsPopupOpen<ConnectionPopup>(), "word of the line", 10);
        Server.Start();
        SignIn();
        Assert.False(PopupManager.Instance.IsAPopupOpen);
    }

    [Fact]
    public void The_loading_bar_waits_for_a_missing_answer()
    {
        Server.Switch("""{"switch":"hold","path":"item/get-items","times":1}""");
        StartGame();
        Click("GDPR_ACCEPT_ALL");
        Click("PlayAsGuestButton");
        Until(() => LoadManager.Instance.Percentage >= 45, "all that needs no items", 10);
        Wait(8);
        Assert.InRange(LoadManager.Instance.Percentage, 45, 60);
        Assert.Equal($"{LoadManager.Instance.Percentage}%", ((Engine.Ui.Label)Stage.Root.Find<LoadingBar>().First().Find("Percentage")!).Shown);
        Server.Switch("""{"switch":"release","path":"item/get-items"}""");
        UntilLobby();
    }

    [Fact]
    public void After_a_maintenance_one_press_brings_the_game_back()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"maintenance","on":true}""");
        ApplicationManager.Instance.RestartGame();
        Click("OkButton");
        Until(() => !Shows("Back soon"), "the next start", 10);
        Until(() => Shows("Back soon"), "the news that it goes on", 10);
        Wait(100);
        Server.Switch("""{"switch":"maintenance","on":false}""");
        Click("OkButton");
        UntilLobby();
        Assert.False(PopupManager.Instance.IsAPopupOpen);
    }
}
