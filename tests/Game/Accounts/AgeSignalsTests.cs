using Quillfern.Game.Accounts.Age;
using Quillfern.Game.Accounts.Age.Signals;
using Quillfern.GameBase.Core.Configuration;
using static Quillfern.Game.Accounts.Age.Signals.AgeVerificationStatus;

namespace Quillfern.Game.Tests.Accounts;

public sealed class AgeSignalsTests
{
    /// <summary>
    /// For each scenario of each store: whether the store answers, its answer or the type of its exception, and whether the player is
    /// blocked.
    /// </summary>
    [Theory]
    [InlineData(Store.Google, "AdultUser", true, VerifiedAdult, false, VerifiedAdult)]
    [InlineData(Store.Google, "MinorUser", true, VerifiedMinor, true, VerifiedMinor)]
    [InlineData(Store.Google, "DeclaredAdult", true, VerifiedAdult, false, VerifiedAdult)]
    [InlineData(Store.Google, "DeclaredMinor", true, VerifiedMinor, true, VerifiedMinor)]
    [InlineData(Store.Google, "SupervisedApprovalPending", true, VerifiedMinor, true, VerifiedMinor)]
    [InlineData(Store.Google, "SupervisedApprovalDenied", true, VerifiedMinor, true, VerifiedMinor)]
    [InlineData(Store.Google, "AgeUnknownUser", true, VerificationRequired, true, VerificationRequired)]
    [InlineData(Store.Google, "IneligibleUser", false, EligibleAgeUnknown, false, NotEligible)]
    [InlineData(Store.Google, "EligibleUser", false, EligibleAgeUnknown, false, NotEligible)]
    [InlineData(Store.Google, "LongDelay", false, EligibleAgeUnknown, false, NotEligible)]
    [InlineData(Store.Google, "GenericException", null, typeof(GoogleAgeVerificationException), false, Error)]
    [InlineData(Store.Google, "UnsupportedOsException", null, typeof(ApiNotAvailableException), false, Error)]
    [InlineData(Store.Google, "SdkVersionOutdatedException", null, typeof(SdkVersionOutdatedException), false, Error)]
    [InlineData(Store.Editor, "AdultUser", true, VerifiedAdult, false, VerifiedAdult)]
    [InlineData(Store.Editor, "MinorUser", true, VerifiedMinor, true, VerifiedMinor)]
    [InlineData(Store.Editor, "DeclaredAdult", true, VerifiedAdult, false, VerifiedAdult)]
    [InlineData(Store.Editor, "DeclaredMinor", true, VerifiedAdult, false, VerifiedAdult)]
    [InlineData(Store.Editor, "SupervisedApprovalPending", true, VerifiedAdult, false, VerifiedAdult)]
    [InlineData(Store.Editor, "SupervisedApprovalDenied", true, VerifiedAdult, false, VerifiedAdult)]
    [InlineData(Store.Editor, "EligibleUser", true, VerifiedAdult, false, VerifiedAdult)]
    [InlineData(Store.Editor, "SdkVersionOutdatedException", true, VerifiedAdult, false, VerifiedAdult)]
    [InlineData(Store.Editor, "AgeUnknownUser", true, EligibleAgeUnknown, false, EligibleAgeUnknown)]
    [InlineData(Store.Editor, "IneligibleUser", false, VerifiedAdult, false, NotEligible)]
    [InlineData(Store.Editor, "GenericException", true, typeof(AgeVerificationNativeException), false, EligibleAgeUnknown)]
    [InlineData(Store.Editor, "UnsupportedOsException", true, typeof(UnsupportedOsException), false, EligibleAgeUnknown)]
    [InlineData(Store.Apple, "AdultUser", true, VerifiedAdult, false, VerifiedAdult)]
    [InlineData(Store.Apple, "MinorUser", true, VerifiedMinor, true, VerifiedMinor)]
    [InlineData(Store.Apple, "AgeUnknownUser", true, EligibleAgeUnknown, false, EligibleAgeUnknown)]
    [InlineData(Store.Apple, "UnsupportedOsException", true, typeof(UnsupportedOsException), false, EligibleAgeUnknown)]
    public async Task Each_scenario_gives_the_answer_of_its_store(
        Store store, string name, bool? isEligible, object verdict, bool shouldBlock, AgeVerificationStatus status)
    {
        var verifier = new AgeVerificationBuilder { Store = store, Scenario = PredefinedScenarios.ByName[name] }.Build();
        if (isEligible is { } expected) Assert.Equal(expected, await verifier.IsEligibleForVerificationAsync());
        else await Assert.ThrowsAsync((Type)verdict, () => verifier.IsEligibleForVerificationAsync());
        if (verdict is Type fault) await Assert.ThrowsAsync(fault, () => verifier.VerifyIsAdultAsync());
        else Assert.Equal((AgeVerificationStatus)verdict, (await verifier.VerifyIsAdultAsync()).Status);
        var (isBlocked, result) = await verifier.VerifyShouldBlockUserAsync();
        Assert.Equal((shouldBlock, status, verdict is Type), (isBlocked, result.Status, result.NativeException is not null));
    }

    [Fact]
    public async Task An_answer_that_can_t_be_read_ends_the_question()
    {
        var api = new SilentApi();
        var asked = new GoogleAgeVerification(new AgeSignalsBridge(api)).VerifyIsAdultAsync();
        api.Answer!(new(0, 18, MostRecentApprovalDate: long.MaxValue));
        await Assert.ThrowsAsync<AgeVerificationInvalidOperationException>(() => asked);
    }

    [Theory]
    [InlineData(0, 17, VerifiedMinor)]
    [InlineData(0, null, EligibleAgeUnknown)]
    [InlineData(5, null, VerificationRequired)]
    [InlineData(6, 30, EligibleAgeUnknown)]
    public async Task A_missing_answer_of_the_store_never_counts_as_adult(int status, int? lower, AgeVerificationStatus expected)
    {
        var api = new SilentApi { Immediately = new(status, lower) };
        Assert.Equal(expected, (await new GoogleAgeVerification(new AgeSignalsBridge(api)).VerifyIsAdultAsync()).Status);
    }

    [Theory]
    [InlineData("""{"success":true,"state":"sharing","ageLower":13,"ageUpper":17}""", VerifiedMinor)]
    [InlineData("""{"success":true,"state":"sharing","ageLower":17}""", EligibleAgeUnknown)]
    [InlineData("""{"success":true,"state":"Sharing","ageLower":18}""", EligibleAgeUnknown)]
    [InlineData("""{"success":false,"errorCode":"UnsupportedOS.16","errorMessage":"old"}""", typeof(UnsupportedOsException))]
    [InlineData("""{"success":false,"errorMessage":"?"}""", typeof(IosAgeVerificationException))]
    [InlineData("null", typeof(AgeVerificationInvalidOperationException))]
    [InlineData("no JSON", typeof(AgeVerificationInvalidOperationException))]
    public async Task A_range_of_ages_is_read_as_it_was_shared(string reply, object expected)
    {
        var plugin = new Plugin();
        var verifier = new IosAgeVerification(new AgeRangeServiceBridge(plugin));
        var (first, second) = (verifier.VerifyIsAdultAsync(), verifier.VerifyIsAdultAsync());
        Assert.Equal(["18"], plugin.Gates);
        plugin.Reply?.Invoke(reply);
        plugin.Reply?.Invoke("""{"success":true,"state":"sharing","ageLower":18}""");
        if (expected is Type fault) await Assert.ThrowsAsync(fault, () => first);
        else Assert.Equal((AgeVerificationStatus)expected, (await first).Status);
        Assert.Equal(first.IsFaulted, (await Task.WhenAny(second)).IsFaulted);
    }

    [Theory]
    [InlineData("SUCCESS", "VERIFIED", VerifiedAdult)]
    [InlineData("SUCCESS", "CONSENT_NOT_GRANTED", VerifiedMinor)]
    [InlineData("SUCCESS", "verified", NotEligible)]
    [InlineData("FEATURE_NOT_SUPPORTED", "VERIFIED", Error)]
    [InlineData("SOMETHING ELSE", "VERIFIED", null)]
    public async Task The_age_data_of_a_device_count_only_with_the_status_success(string response, string user, AgeVerificationStatus? expected)
    {
        var verifier =
            new AmazonAgeVerification(new UserAgeDataBridge(new Row(new() { ["responseStatus"] = response, ["userStatus"] = user, ["ageLower"] = 13 })));
        if (expected is null) await Assert.ThrowsAsync<AgeVerificationInvalidOperationException>(() => verifier.VerifyShouldBlockUserAsync());
        else Assert.Equal(expected, (await verifier.VerifyShouldBlockUserAsync()).Result.Status);
    }

    [Fact]
    public void The_servers_age_settings_ignore_capitals_and_invalid_ones_have_no_effect()
    {
        var section = PlatformAgeGateConfig.LoadFromJson("""
            {"android":{"enabled":true,"testMode":true,"scenario":"adultuser"}}
            """).For(BuildPlatform.GooglePlay)!;
        Assert.Equal((true, PredefinedScenarios.ByName["AdultUser"]), (section.Enabled, section.BuildScenario()));
        Assert.Equal((AgeSignalsUserStatus.Verified, 12),
            ((section with { Scenario = "?", AgeLower = 12 }).BuildScenario() is var own ? own.ExplicitUserStatus : null, own.ExplicitAgeLower));
        Assert.Null(PlatformAgeGateConfig.LoadFromJson("no JSON").For(BuildPlatform.GooglePlay));
        Assert.Null(PlatformAgeGateConfig.LoadFromJson("").For(BuildPlatform.MicrosoftStore));
    }

    internal sealed class SilentApi : IAgeSignalsApi
    {
        public AgeSignalsAnswer? Immediately { get; init; }
        public Action<AgeSignalsAnswer>? Answer { get; private set; }

        public void CheckAgeSignals(Action<AgeSignalsAnswer> succeeded, Action<int?, string?> failed)
        {
            Answer = succeeded;
            if (Immediately is not null) succeeded(Immediately);
        }
    }

    private sealed class Plugin : IAgeRangePlugin
    {
        public List<string> Gates { get; } = [];
        public Action<string>? Reply { get; private set; }

        public void IsEligibleForAgeFeatures(Action<string> reply) => reply("""{"success":true,"isEligible":true}""");

        public void RequestAgeRange(string gates, Action<string> reply)
        {
            Gates.Add(gates);
            Reply = reply;
        }
    }

    private sealed class Row(Dictionary<string, object?> values) : IUserAgeDataProvider
    {
        public IReadOnlyDictionary<string, object?> Query(CancellationToken cancelled) => values;
    }
}
