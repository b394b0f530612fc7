/*
 * Checks when analytics events reach the server and for which player, by reading what the server
 * has stored in its database. Events are reported through APIManager or AnalyticsManager, then the
 * server, the window focus or the player is changed. Many checks are for something that must not
 * arrive, so they follow a wait long enough for a wrong event to show up.
 */
using Quillfern.Game.Accounts;
using Quillfern.Game.Bridges.Analytics;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Storage;

namespace Quillfern.Game.Tests.Bridges;

public sealed class AnalyticsTests : GameTest
{
    [Fact]
    public void Events_from_while_the_server_was_down_are_reported_once_for_the_right_player()
    {
        StartGame();
        SignIn();
        Until(static () => ShopManager.Instance.IsShopReady, "the shop", 30);
        var product = ShopManager.Instance.ShopProductList.First(static product => product.Cents == 499);
        // The server stops before the report, so the event can only arrive after a later start of
        // the game.
        Server.Stop();
        APIManager.Instance.ReportAPIAction(
            APIActionList.DEAL_EVENT, new DealEvent(product.Package, "DealPopup", "Lanterns", "DIRECT_PURCHASE", "Click", 60, 0, 1, false));
        Wait(1);
        var player = User.UserID;
        string[] identity = [Path.Combine(Host.DataFolder, "identity.json"), Path.Combine(Host.DataFolder, "spare.identity.json")];
        StartAnew();
        Server.Start();
        // Both copies of the identity are moved away, so the next start makes a new guest while
        // the unsent event stays in the data folder.
        foreach (var file in identity) File.Move(file, file + ".kept");
        StartGame();
        Until(() => Shows("The key is lost"), "the reason why he is a stranger", 30);
        Click("OkButton");
        Click("PlayAsGuestButton");
        Click("GDPR_ACCEPT_ALL");
        UntilLobby();
        Wait(12);
        Assert.NotEqual(player, User.UserID);
        Assert.Empty(Events("kafka.client_promo_message"));

        foreach (var file in identity) File.Move(file + ".kept", file, overwrite: true);
        // The first start must deliver the event. In the second it is already stored, so Until
        // returns at once, and the wait after the loop gives a repeated event time to appear
        // before Assert.Single.
        for (var i = 0; i < 2; i++)
        {
            StartGame();
            UntilLobby();
            Until(() => Events("kafka.client_promo_message").Count > 0, "the event", 20);
        }
        Wait(12);
        Assert.Equal(player, User.UserID);
        Assert.Contains("\"price_point\":4.99,\"promo_action\":\"Click\"", Assert.Single(Events("kafka.client_promo_message")), StringComparison.Ordinal);
    }

    [Fact]
    public void Few_events_are_sent_when_the_window_loses_the_focus_and_without_a_server_the_game_quits_after_a_second()
    {
        StartGame();
        SignIn();
        for (var i = 0; i < 3; i++) Report();
        // After twelve seconds three events are still held back; going to the background is what
        // sends them.
        Wait(12);
        Assert.Empty(Events("kafka.feedback"));
        Host.IsInBackground = true;
        Until(() => Events("kafka.feedback").Count == 3, "the events", 5);
        Host.IsInBackground = false;
        Wait(1);
        Assert.Equal(3, Events("kafka.feedback").Count);

        Server.Stop();
        Report();
        var before = Stage.Time.Real;
        Stage.Quit();
        Until(() => Stage.IsQuitting, "the end of the game", 2);
        // Quitting with an unsent event and no server may take about a second, with 0.1 allowed
        // for the last frames.
        Assert.InRange(Stage.Time.Real - before, 0, 1.1);

        static void Report() => AnalyticsManager.Instance.SendAnalytics(new GameAnalyticsEvent("kafka.feedback"));
    }

    [Fact]
    public void Events_of_one_player_are_not_sent_for_the_next_who_still_reads_the_privacy_policy()
    {
        StartGame();
        SignIn();
        AnalyticsManager.Instance.SendAnalytics(new GameAnalyticsEvent("kafka.feedback"));
        var player = User.UserID;
        // A new secret in first place makes the restarted game sign in as another player.
        DeviceGuests.PutFirst(new(DeviceIdentity.NewSecret()));
        ApplicationManager.Instance.RestartGame();
        Until(() => Reachable("GDPR_ACCEPT_ALL") is not null, "the question", 30);
        Assert.True(User.UserID > 0 && User.UserID != player);
        // Losing the focus would normally send waiting events, so this is the moment when the
        // first player's event could go out under the second.
        Host.IsInBackground = true;
        Wait(2);
        Assert.Empty(Events("kafka.feedback"));
    }

    /// <summary>
    /// ToArray finishes the lazy filter inside the server's callback. The type is searched for in
    /// the whole body, not in a parsed field.
    /// </summary>
    private IReadOnlyList<string> Events(string type) => Server.Ask(server =>
        server.Database.Query($"SELECT body FROM event", static row => row.GetString(0))
            .Where(text => text.Contains(type, StringComparison.Ordinal)).ToArray());
}
