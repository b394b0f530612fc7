using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts.Age;
using Quillfern.Game.Breaks;
using Quillfern.Game.Coupons;
using Quillfern.Game.Members;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Coupons;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Tests.Members;

public sealed class WaysOutTests : GameTest
{
    [Fact]
    public void A_player_who_asks_to_be_deleted_is_asked_at_their_next_log_in_until_they_take_it_back()
    {
        StartGame();
        SignIn();
        var id = User.UserID;
        AccountDeletionManager.StartDeletionProcess();
        Click("YesButton");
        Click("YesButton");
        Fill("WordToVerify", "delete");
        Wait(0.5f);
        Assert.Null(Reachable("ConfirmButton"));
        Fill("WordToVerify", "DELETE");
        Click("ConfirmButton");
        Until(static () => PopupManager.Instance.IsPopupOpen<FarewellPopup>(), "the farewell", 30);
        Click("OkButton");

        Click("PlayAsGuestButton");
        Server.Switch("""{"switch":"answer","path":"user/cancel-account-deletion","times":1,"set":{"/success":false}}""");
        Click("CancelDeletionButton");
        Until(() => Shows("That didn't work"), "the refusal", 20);
        Click("OkButton");
        Click("CancelDeletionButton");
        UntilLobby();
        Assert.Equal(id, User.UserID);
        StartGame();
        UntilLobby();
    }

    [Fact]
    public void After_a_deletion_request_with_an_address_the_computers_guest_is_a_new_player()
    {
        StartGame();
        Click("GDPR_ACCEPT_ALL");
        SignUp("second@example.org", "a good one");
        UntilLobby();
        var id = User.UserID;
        AccountDeletionManager.StartDeletionProcess();
        Click("YesButton");
        Click("YesButton");
        Fill("WordToVerify", "DELETE");
        Click("ConfirmButton");
        Until(() => ShowsKey("ACCOUNT_WITH_EMAIL_IS_KEPT_UNTIL_X"), "the farewell", 30);
        Click("OkButton");
        Click("PlayAsGuestButton");
        Click("GDPR_ACCEPT_ALL");
        UntilLobby();
        Assert.NotEqual(id, User.UserID);
    }

    [Theory]
    [InlineData(20, false)]
    [InlineData(21, true)]
    public void The_question_about_age_is_asked_once_and_who_is_too_young_stays_outside(int age, bool isOldEnough)
    {
        Server.Switch("""{"switch":"answer","path":"config/get-config","set":{"/gameConfig/ageGateRequired":true}}""");
        StartGame();
        Answer(age);
        if (isOldEnough)
        {
            SignIn();
            StartGame();
            UntilLobby();
            Session.Instance.Logout();
            Until(static () => PopupManager.Instance.IsPopupOpen<AgeVerificationPopupNew>(), "the question after the log-out", 30);
            return;
        }
        Until(() => Shows("The gate is closed"), "the gate", 30);
        StartGame();
        Until(() => Shows("The gate is closed"), "the gate after a restart", 30);
        Assert.Null(Stage.Root.Find("AgeSlider"));
        Assert.DoesNotContain(Directory.GetFiles(Host.DataFolder), static file => File.ReadAllText(file).Contains("ageLocked", StringComparison.Ordinal));
    }

    [Fact]
    public void A_break_keeps_its_player_out_until_it_ends_also_while_its_service_is_away()
    {
        StartGame();
        SignIn();
        var id = User.UserID;
        Server.Switch($$"""{"switch":"rest","userId":{{id}},"seconds":3600}""");
        StartGame();
        Until(() => Shows("Quillfern sleeps"), "the night", 30);
        Server.Switch("""{"switch":"error","path":"break/status","status":404}""");
        StartGame();
        Until(() => Shows("Quillfern sleeps"), "the night without the service", 60);
        Assert.Equal(SceneNames.START_SCENE, SceneName);

        // The server still doesn't say whether somebody has a break. On a computer where no break is stored, a new player can play all the
        // same.
        StartGame(elsewhere: true);
        SignIn();
        Assert.NotEqual(id, User.UserID);
    }

    [Fact]
    public void Break_that_begins_meanwhile_closes_the_open_game_once()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"error","path":"break/status","status":404}""");
        Server.Switch($$"""{"switch":"rest","userId":{{User.UserID}},"seconds":3600}""");
        Until(static () => PopupManager.Instance.IsPopupOpen<BreakPopup>(), "the night", 30);
        var restarts = 0;
        GameEvents.OnRestart.Add(() => restarts++);
        // The server says again that a break has begun.
        var isTold = false;
        _ = CatchUp();
        Until(() => isTold, "the answer", 10);
        Wait(5);
        Assert.Equal(0, restarts);

        async Task CatchUp() => isTold = (await ExternalCommunicationManager.Instance.Ask(new CatchUp())).IsAnswered;
    }

    [Theory]
    [InlineData("a break")]
    [InlineData("a deletion")]
    public void A_player_who_shares_a_computer_with_a_player_who_may_not_play_plays_all_the_same(string bar)
    {
        StartGame();
        SignIn();
        var id = User.UserID;
        if (bar == "a break") Server.Switch($$"""{"switch":"rest","userId":{{id}},"seconds":3600}""");
        else
        {
            var asked = ExternalCommunicationManager.Instance.Ask(new RequestAccountDeletion());
            Until(() => asked.IsCompleted, "the deletion", 30);
        }
        StartGame();

        Click("OtherPlayerButton");
        SignUp("second@example.org", "a good one");
        Click("GDPR_ACCEPT_ALL");
        UntilLobby();
        Assert.NotEqual(id, User.UserID);

        // The first player still isn't allowed to play.
        Session.Instance.ChangePlayer();
        Click("PlayAsGuestButton");
        Until(() => Reachable("OtherPlayerButton") is not null, "the same bar", 30);
    }

    [Fact]
    public void Another_player_can_log_in_while_the_first_one_has_a_break()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"error","path":"user/do-account-authentication","messageCode":437}""");
        StartGame();
        Until(() => Shows("Quillfern sleeps"), "the refusal", 30);
        Click("OtherPlayerButton");
        Until(() => Reachable("EmailRegisterButton") is not null, "the log-in", 30);
    }

    [Fact]
    public void A_break_can_be_begun_also_after_the_server_has_started_again()
    {
        StartGame();
        SignIn();
        Server.Stop();
        Server.Start();
        SelfExcludeManager.Instance.SelfExclude();
        Until(() => Host.Opened.Count > 0, "the page", 30);
        using var browser = new HttpClient();
        Assert.Contains("1 week", Neighbour.Finish(() => browser.GetStringAsync(Host.Opened[0])));
    }

    [Fact]
    public void A_late_answer_opens_the_page_on_which_a_break_can_be_begun_all_the_same()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"hold","path":"user/get-credentials-jwt","times":1}""");
        SelfExcludeManager.Instance.SelfExclude();
        Wait(12);
        Assert.Empty(Host.Opened);
        Server.Switch("""{"switch":"release","path":"user/get-credentials-jwt"}""");
        Until(() => Host.Opened.Count > 0, "the page", 30);
        Assert.Contains("&key=", Host.Opened[0]);
    }

    [Fact]
    public void A_player_who_logs_out_while_the_page_for_a_break_is_being_opened_gets_no_page()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"hold","path":"user/get-credentials-jwt","times":1}""");
        SelfExcludeManager.Instance.SelfExclude();
        Wait(1);
        Session.Instance.Logout();
        Until(() => Reachable("PlayAsGuestButton") is not null, "the log-in", 30);
        Assert.Empty(Host.Opened);
    }

    [Fact]
    public void A_player_without_a_browser_can_read_the_address_of_a_page_during_a_break()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"rest","userId":{{User.UserID}},"seconds":3600}""");
        Until(static () => PopupManager.Instance.IsPopupOpen<BreakPopup>(), "the night", 30);
        ApplicationManager.Instance.OpenUrl("gopher://help");
        Until(() => Reachable("OkButton") is not null && Shows("gopher://help"), "the address", 5);
    }

    [Fact]
    public void When_a_break_is_over_the_player_comes_in()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"rest","userId":{{User.UserID}},"seconds":30}""");
        ApplicationManager.Instance.RestartGame();
        Until(static () => PopupManager.Instance.IsPopupOpen<BreakPopup>(), "the night", 30);
        Server.Switch("""{"switch":"clock","forwardSeconds":60}""");
        Until(() => Reachable("ComeInButton") is not null, "the morning", 60);
        Click("ComeInButton");
        UntilLobby();
    }

    [Fact]
    public void A_coupon_is_asked_for_once_and_one_without_an_answer_keeps_nobody()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"hold","path":"coupon/redeem-coupon"}""");
        PopupManager.Instance.Show<RedeemCouponPopup>();
        Fill("Code", "fern-leaf");
        Click("RedeemButton");
        Assert.Null(Reachable("RedeemButton"));
        Click("CloseButton");
        PopupManager.Instance.Show<RedeemCouponPopup>();
        Fill("Code", "FERN-2062");
        Server.Switch("""{"switch":"release","path":"coupon/redeem-coupon"}""");
        Until(() => Shows("From your coupon"), "the things", 30);
        Click("RedeemButton");
        Until(() => Shows("Nobody here knows this code."), "the refusal", 30);
    }

    [Theory]
    [InlineData("level_too_low_perform_action", "LEVEL_TOO_LOW_PERFORM_ACTION")]
    [InlineData("a reason without a text", CouponRefusals.UNKNOWN)]
    public void A_refused_coupon_shows_the_servers_reason(string message, string key)
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"set":{"/message":"{{message}}"},"switch":"answer","path":"coupon/redeem-coupon"}""");
        PopupManager.Instance.Show<RedeemCouponPopup>();
        Fill("Code", "FERN-2062");
        Click("RedeemButton");
        Until(() => ShowsKey(key), "the refusal", 30);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_line_for_the_next_coupon_is_empty(bool isClosedMeanwhile)
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"hold","path":"coupon/redeem-coupon"}""");
        PopupManager.Instance.Show<RedeemCouponPopup>();
        Fill("Code", "FERN-2025");
        Click("CloseButton");
        Wait(1);
        PopupManager.Instance.Show<RedeemCouponPopup>();
        Assert.Equal("", Line());
        Fill("Code", "FERN-LEAF");
        Click("RedeemButton");
        if (isClosedMeanwhile) Click("CloseButton");
        Server.Switch("""{"switch":"release","path":"coupon/redeem-coupon"}""");
        Until(() => Shows("From your coupon"), "the things", 30);
        Until(() => !PopupManager.Instance.IsPopupOpen<RedeemCouponPopup>(), "the end of its window", 10);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Wait(1);
        PopupManager.Instance.Show<RedeemCouponPopup>();
        Assert.Equal("", Line());

        string Line()
        {
            Until(() => Stage.Root.Find<TextField>().Any(static line => line.IsActiveInTree), "the line", 10);
            return Stage.Root.Find<TextField>().Single(static line => line.IsActiveInTree).Value;
        }
    }

    [Fact]
    public void Coupon_for_a_pack_pays_the_chips_in_it()
    {
        Server.Stop();
        File.WriteAllText(Path.Combine(Server.Folder, "settings.json"), """{"coupons":{"CHIPS":[7001]}}""");
        Server.Start();
        StartGame();
        SignIn();
        var before = Wallet.Instance.Chips;
        PopupManager.Instance.Show<RedeemCouponPopup>();
        Fill("Code", "chips");
        Click("RedeemButton");
        Until(() => Shows("From your coupon"), "the chips", 30);
        Assert.Equal(before + 50_000, Wallet.Instance.Chips);
    }

    private void Answer(int age)
    {
        Until(() => Stage.Root.Find<StepSlider>().Any(), "the question", 30);
        // The first screen names the minimum age, which would suggest an answer.
        Assert.DoesNotContain(Stage.Root.Find<Frame>(), static sign => sign is { Name: "MinimumAge", IsActiveInTree: true });
        Stage.Root.Find<StepSlider>().Single().Find<Slider>().Single().Value = age;
        Click("VerifyButton");
        Click("ConfirmButton");
    }
}
