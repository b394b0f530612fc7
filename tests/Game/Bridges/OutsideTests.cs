/*
 * Checks what outside services are told and that the game does without them. The first test plays
 * through the consent dialogs and reads the attribution log in the data folder, where the
 * service's calls are written as lines. The second adds a FirebaseAPIProxy around a service that
 * throws, never answers or answers late, and expects the lobby to be reached in each case.
 */
using System.Globalization;
using Quillfern.Game.Accounts.Consent;
using Quillfern.Game.Bridges.Outside;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.Game.Tests.Bridges;

public sealed class OutsideTests : GameTest
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Services_record_events_only_with_consent_and_otherwise_only_the_refusal(bool allows)
    {
        StartGame();
        if (allows) Click("GDPR_ACCEPT_ALL");
        else
        {
            Click("GDPR_OTHER_OPTIONS");
            Click("GDPR_SAVE_AND_CLOSE");
        }
        Click("PlayAsGuestButton");
        UntilLobby();
        var culture = CultureInfo.CurrentCulture;
        // German writes 4.99 as "4,99", so the price in the log shows whether it was formatted
        // independently of the player's culture.
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("de-DE");
        APIManager.Instance.ReportAPIAction(APIActionList.LEVEL_CHANGED, 7, 6);
        Until(static () => ShopManager.Instance.IsShopReady, "the shop", 30);
        ShopEvents.OnTransactionCompleted.Raise(new()
        { PackageId = ShopManager.Instance.ShopProductList.First(static product => product.Cents == 499).PackageId });
        CultureInfo.CurrentCulture = culture;

        var noted = File.ReadAllLines(Path.Combine(Host.DataFolder, "services", "attribution.log"));
        if (!allows)
        {
            // After a refusal the log holds one line, the refusal itself; the level and the
            // purchase reported above leave no trace.
            Assert.Contains("\"dataUsage\":\"False\"", Assert.Single(noted), StringComparison.Ordinal);
            return;
        }
        // Withdrawing one choice must be passed on at once, so the log is read again and its last
        // line checked. The list read earlier still serves the checks below.
        ConsentManager.Instance.SetGDPRSettings(ConsentChoice.All with { Remarketing = false }, settingsOnly: false);
        Assert.Contains(
            "\"remarketingEnabled\":\"False\"", File.ReadAllLines(Path.Combine(Host.DataFolder, "services", "attribution.log"))[^1], StringComparison.Ordinal);
        foreach (var expected in new[] { "session_start", "user_level_7", "\"af_revenue\":\"4.99\"", $"\"id\":\"{UserManager.Instance.Information.UserID}\"" })
            Assert.Contains(noted, line => line.Contains(expected, StringComparison.Ordinal));
    }

    [Theory]
    [InlineData("throws")]
    [InlineData("silent")]
    [InlineData("late")]
    public void A_service_that_fails_keeps_nobody_from_the_lobby(string how)
    {
        var service = new Service(how);
        // The bridge is added before StartGame, so that it is started along with the game.
        APIManager.Instance.AddAPIProxy(() => new FirebaseAPIProxy(service), BuildPlatform.MicrosoftStore);
        StartGame();
        Until(() => service.IsAsked, "the start of the service", 10);
        // The service has been asked but has not answered yet, so this event must be kept until it
        // does and is lost if it never does.
        APIManager.Instance.ReportAPIAction(APIActionList.FIREBASE_LOG_EVENT, "before");
        if (how == "late") service.Answer.SetResult(true);
        SignIn();
        // For "throws" and "silent" the condition holds at once; only the late service is waited
        // for.
        Until(() => how != "late" || service.Logged.Count > 0, "the late service", 30);
        Assert.Equal(how == "late", service.Logged.Contains("before"));
    }

    private sealed class Service(string how) : IAppAnalyticsSdk
    {
        public TaskCompletionSource<bool> Answer { get; } = new();
        public List<string> Logged { get; } = [];
        public bool IsAsked { get; private set; }

        public Task<bool> CheckDependencies()
        {
            IsAsked = true;
            // The method is not async, so the exception leaves the call itself instead of arriving
            // in a failed task. In the other cases the task stays open until the test sets Answer.
            return how == "throws" ? throw new InvalidOperationException("There is no such service.") : Answer.Task;
        }

        public void LogEvent(string name, IReadOnlyDictionary<string, string> values) => Logged.Add(name);
        public void SetConsent(bool ads, bool analytics) { }
    }
}
