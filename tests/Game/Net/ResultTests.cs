/*
 * Checks how the results in a server's reply find their commands and listeners, and what happens
 * to requests that are refused, late or never answered. Each test starts the game, signs in and
 * then tells the local server by a JSON switch to answer, refuse, hold or release the requests to
 * one path. The switch must be set before the request goes out. The request then runs through
 * ExternalCommunicationManager, and the test looks at the kind of reply, the popups or the
 * balance.
 */
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Bailout;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.News;
using Quillfern.Protocol.Offers;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Tests.Net;

public sealed class ResultTests : GameTest
{
    [Fact]
    public void Each_result_in_a_reply_reaches_its_listeners()
    {
        var told = new List<string>();
        StartGame();
        SignIn();
        var line = ExternalCommunicationManager.Instance;
        line.Listen<Weather>(weather => told.Add($"first {weather.Sky}"));
        // This listener fails between two others. The third must still be called, and the failure
        // must be logged as the one expected error.
        line.Listen<Weather>(static _ => throw new InvalidOperationException("deaf"));
        line.Listen<Weather>(weather => told.Add($"second {weather.Sky}"));
        // The test doesn't know the command's number, but it is at most 60. So one of these results is the command's own.
        var results = Enumerable.Range(1, 60).SelectMany(static number => (string[])
        [
            $$"""{"cmd":"Unknown","cmdId":{{number}}}""", $$"""{"cmd":"ClaimBailoutChips","cmdId":{{number}},"nextClaimTime":{{number}}}""",
        ]);
        Server.Switch($$"""
            {"switch":"answer","path":"bailout/claim-bailout-chips","times":1,"results":[{"cmd":"Weather","cmdId":0,"sky":"clear"},
             {{string.Join(',', results)}}]}
            """);
        // Ask returns at its first await, and the reply is noted later. The listeners' words come
        // before it in the list.
        Ask();
        Until(() => told.Count > 2, "the answer", 5);
        Assert.Equal(["first clear", "second clear"], told.Take(2));
        // Each number comes twice, first with an unknown name. If that one were taken for the
        // answer, there would be no value, and the text would end after "claim " without a digit.
        Assert.Matches("^claim [1-9]", told[2]);
        Expect(errors: 1);

        async void Ask()
        {
            var reply = await line.Ask(new ClaimBailoutChips());
            told.Add($"claim {reply.Value?.NextClaimTime}");
        }
    }

    [Theory]
    [InlineData("""{"cmd":"ClaimBailoutChips","nextClaimTime":7}""", ReplyKind.Result)]
    [InlineData("""{"cmd":"Error","messageCode":4711}""", ReplyKind.Refused)]
    public void A_result_without_a_number_belongs_to_the_command_that_it_answers(string result, ReplyKind kind)
    {
        StartGame();
        SignIn();
        // The weather comes first and has no number either, so taking the first result in the
        // reply would be wrong. An error without a number has to count as the command's refusal.
        Server.Switch($$"""{"switch":"answer","path":"bailout/claim-bailout-chips","times":1,"results":[{"cmd":"Weather"},{{result}}]}""");
        var reply = ExternalCommunicationManager.Instance.Ask(new ClaimBailoutChips());
        Until(() => reply.IsCompleted, "the answer", 5);
        Assert.Equal(kind, Neighbour.Finish(() => reply).Kind);
    }

    /// <summary>Joins are answered by results with different names, and news may come before them.</summary>
    [Fact]
    public void News_without_a_number_does_not_pass_for_the_answer_to_a_command_that_expects_no_certain_name()
    {
        var told = new List<string>();
        StartGame();
        SignIn();
        var line = ExternalCommunicationManager.Instance;
        line.Listen<Weather>(weather => told.Add(weather.Sky));
        Server.Switch("""{"switch":"answer","path":"poker/play-game","times":1,"results":[{"cmd":"Weather","sky":"clear"},{"cmd":"Joined"}]}""");
        var reply = line.Call("poker/play-game");
        Until(() => reply.IsCompleted, "the answer", 5);
        // The first result goes to its listener and the second becomes the value, although neither
        // of them has a number.
        Assert.Equal(("Joined", "clear"), (Neighbour.Finish(() => reply).Value, string.Join(',', told)));
    }

    /// <summary>Players aren't told when a report fails that the game has sent in the background.</summary>
    [Theory]
    [InlineData(500, false)]
    [InlineData(403, true)]
    public void A_refused_background_report_is_shown_only_if_the_player_can_not_go_on(int code, bool isTold)
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"error","path":"user/do-kafka-event","messageCode":{{code}}}""");
        var report = ExternalCommunicationManager.Instance.Call("user/do-kafka-event", delivery: Delivery.Kept);
        Until(() => report.IsCompleted, "the refusal", 20);
        // A popup may open a little after the report has ended. Without the wait, the case that
        // expects none would pass too early.
        Wait(0.5f);
        Assert.Equal(isTold, PopupManager.Instance.IsPopupOpen<ErrorMessagePopup>());
    }

    /// <summary>If an answer takes too long, the game doesn't give up, but sends the request again.</summary>
    [Fact]
    public void A_late_answer_comes_with_the_next_attempt()
    {
        StartGame();
        SignIn();
        // Only one request is held. The first attempt runs out after its second, and the next one
        // gets the normal answer.
        Server.Switch("""{"switch":"hold","path":"bailout/claim-bailout-chips","times":1}""");
        var reply = ExternalCommunicationManager.Instance.Ask(new ClaimBailoutChips(), TimeSpan.FromSeconds(1));
        Until(() => reply.IsCompleted, "the second answer", 30);
        Assert.True(Neighbour.Finish(() => reply).IsAnswered);
        Assert.False(PopupManager.Instance.IsPopupOpen<ConnectionPopup>());
    }

    /// <summary>At a table, requests that the game sends by itself fail silently, and keep nobody from playing.</summary>
    [Theory]
    [InlineData("Offer/check-for-offers", false, true)]
    [InlineData("Offer/check-for-offers", true, false)]
    [InlineData("announcement/get-list", true, false)]
    [InlineData("PromotionMessage/get-current-promotions", true, false)]
    [InlineData("bailout/claim-bailout-chips", true, true)]
    public void A_missing_answer_is_reported_at_a_table_only_if_the_player_is_waiting_for_it(string path, bool isAtTable, bool isTold)
    {
        StartGame();
        SignIn();
        if (isAtTable) PopupManager.Instance.TableOnScreen = new TableInSight("1");
        // There is no limit on the times here, so every attempt is held and the request must end
        // in GaveUp.
        Server.Switch($$"""{"switch":"hold","path":"{{path}}"}""");
        // Each path needs the request that is sent to it. A path without a line of its own would
        // send ClaimBailoutChips, which the switch wouldn't hold.
        var end = path switch
        {
            "Offer/check-for-offers" => EndOf(new CheckForOffers()),
            "announcement/get-list" => EndOf(new GetAnnouncements()),
            "PromotionMessage/get-current-promotions" => EndOf(new GetCurrentPromotions()),
            _ => EndOf(new ClaimBailoutChips()),
        };
        var hasTold = false;
        Until(() =>
        {
            // The popup is looked for on each turn and remembered, since it could open and close
            // again before the last attempt ends.
            hasTold |= PopupManager.Instance.IsPopupOpen<ConnectionPopup>();
            return end.IsCompleted;
        }, "the end of all attempts", 30);
        Wait(0.5f);
        Assert.Equal((ReplyKind.GaveUp, isTold), (Neighbour.Finish(() => end), hasTold || PopupManager.Instance.IsPopupOpen<ConnectionPopup>()));

        // The short limit of 0.3 seconds for an attempt lets all of them run out within the 30
        // seconds of the test.
        static async Task<ReplyKind> EndOf<T>(HttpRequest<T> request) where T : HttpResult, new() =>
            (await ExternalCommunicationManager.Instance.Ask(request, TimeSpan.FromSeconds(0.3))).Kind;
    }

    [Fact]
    public void A_background_request_delays_the_players_own_requests_only_briefly()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"hold","path":"Offer/check-for-offers"}""");
        // The held request is made first, so the player's request would be stuck behind it if the
        // line waited for its answer.
        var own = ExternalCommunicationManager.Instance.Ask(new CheckForOffers(), TimeSpan.FromSeconds(1));
        var press = ExternalCommunicationManager.Instance.Ask(new ClaimBailoutChips());
        Until(() => press.IsCompleted, "what the player waits for", 30);
        // The background request is still open after the player's is done. It was passed over, not
        // given up, and is answered once the server lets go.
        Assert.False(own.IsCompleted);
        Server.Switch("""{"switch":"release","path":"Offer/check-for-offers"}""");
        Until(() => own.IsCompleted, "the rest", 30);
        Assert.True(Neighbour.Finish(() => own).IsAnswered);
    }

    /// <summary>A table's message may overtake the answer to an earlier command.</summary>
    [Fact]
    public void An_older_balance_never_takes_the_place_of_a_newer_one()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"hold","path":"heartbeat/heartbeat","times":1}""");
        var late = ExternalCommunicationManager.Instance.Call("heartbeat/heartbeat");
        Until(static () => ExternalCommunicationManager.Instance.IsBusy, "the question", 5);
        // The pause lets the question reach the server before the newer balance is set, so that
        // its answer is really the older one.
        Wait(0.5f);
        Wallet.Instance.Apply(new Balance(70_000, 5, 100));
        Server.Switch("""{"switch":"release","path":"heartbeat/heartbeat"}""");
        Until(() => late.IsCompleted, "the late answer", 5);
        Assert.Equal((70_000, 5), (User.Chips, User.HalvestraMoney));
        // The third number decides, not the order of arrival or the amount: 99 is below the 100
        // already applied and changes nothing, while 101 replaces the balance, even with fewer
        // chips.
        Wallet.Instance.Apply(new Balance(1, 1, 99));
        Wallet.Instance.Apply(new Balance(2, 2, 101));
        Assert.Equal((2, 2), (User.Chips, User.HalvestraMoney));
    }

    [Fact]
    public void An_ignored_answer_does_not_hold_up_the_next_request()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"hold","path":"heartbeat/heartbeat","times":1}""");
        var old = ExternalCommunicationManager.Instance.Call("heartbeat/heartbeat", delivery: Delivery.Aside with { TellsStanding = true });
        var next = ExternalCommunicationManager.Instance.Ask(new ClaimBailoutChips());
        Wait(0.5f);
        // This makes the held answer outdated before it is released.
        Wallet.Instance.Apply(new Balance(70_000, 5, 100));
        Server.Switch("""{"switch":"release","path":"heartbeat/heartbeat"}""");
        Until(() => next.IsCompleted, "the next answer", 5);
        // The old request ends as given up although its answer came, and the next one gets
        // through. If it stayed open instead, Finish would have nothing to return.
        Assert.Equal(ReplyKind.GaveUp, Neighbour.Finish(() => old).Kind);
    }

    /// <summary>
    /// Stands for news that no command has asked for. Its Name equals the cmd text in the replies
    /// above, which links such a result to the listeners of this type.
    /// </summary>
    private sealed class Weather : HttpResult
    {
        public string Sky = "";
        public override string Name => "Weather";
        protected override void Fields(JsonKeys keys) => Sky = keys.Text("sky", Sky);
    }
}
