using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Login.Consent;
using Quillfern.Game.Tests.Support;

namespace Quillfern.Game.Tests.Login;

public sealed class ConsentTests : StageTest
{
    private static ConsentManager Consent => ConsentManager.Instance;

    [Fact]
    public void A_new_policy_asks_again_and_one_that_can_t_be_read_changes_nothing()
    {
        Tell();
        Assert.True(Consent.IsNewPrivacyPolicyAvailable);
        Consent.SetGDPRSettings(ConsentChoice.All, settingsOnly: false);
        Assert.False(Consent.IsNewPrivacyPolicyAvailable);

        Tell(("ORVANE_GDPR_FLOW_ENABLED", "true"), ("ORVANE_PRIVACY_POLICY_CONFIG", """{\"privacyPolicyLanguageKey\":\"X\"}"""));
        Assert.True(Consent.IsNewPrivacyPolicyAvailable);
        Assert.Equal("GDPR_ORVANE_GENERAL_INFO", Consent.PrivacyPolicyLanguageKey);

        Tell(("ORVANE_GDPR_FLOW_ENABLED", "true"),
            ("ORVANE_PRIVACY_POLICY_CONFIG", """{\"privacyPolicyVersion\":3,\"privacyPolicyLanguageKey\":\"GDPR_TERMS\"}"""));
        Consent.SetGDPRSettings(new ConsentChoice(true, false, false, false, false), settingsOnly: false);
        Assert.False(Consent.IsNewPrivacyPolicyAvailable);
        Assert.Equal("GDPR_TERMS", Consent.PrivacyPolicyLanguageKey);
        Assert.Equal(
            """{"shownGdpr":true,"analytics":true,"personalisedAds":false,"remarketing":true,"segmentation":false,"newsletter":false,"consent":true}""",
            Consent.GetJsonObject().ToJsonString());

        Tell(("ORVANE_GDPR_FLOW_ENABLED", "true"), ("ORVANE_PRIVACY_POLICY_CONFIG", "no JSON"));
        Assert.False(Consent.IsNewPrivacyPolicyAvailable);
        Tell();
        Assert.True(Consent.IsNewPrivacyPolicyAvailable);
    }

    private static void Tell(params (string Key, string Value)[] pairs)
    {
        var all = pairs.Select(pair => KeyValuePair.Create(pair.Key, pair.Value)).ToArray();
        DataPairManager.Instance.Init(all);
        Consent.Init(all);
    }
}
