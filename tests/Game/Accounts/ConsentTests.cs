using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts.Consent;
using Quillfern.Game.Start;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Accounts;

public sealed class ConsentTests : StageTest
{
    private static ConsentManager Consent => ConsentManager.Instance;

    [Fact]
    public void A_new_policy_asks_again_and_one_that_can_t_be_read_changes_nothing()
    {
        Configure();
        Assert.True(Consent.IsNewPrivacyPolicyAvailable);
        Consent.SetGDPRSettings(ConsentChoice.All, settingsOnly: false);
        Assert.False(Consent.IsNewPrivacyPolicyAvailable);

        Configure(("ORVANE_GDPR_FLOW_ENABLED", "true"), ("ORVANE_PRIVACY_POLICY_CONFIG", """{\"privacyPolicyLanguageKey\":\"X\"}"""));
        Assert.True(Consent.IsNewPrivacyPolicyAvailable);
        Assert.Equal("GDPR_ORVANE_GENERAL_INFO", Consent.PrivacyPolicyLanguageKey);

        Configure(("ORVANE_GDPR_FLOW_ENABLED", "true"),
            ("ORVANE_PRIVACY_POLICY_CONFIG", """{\"privacyPolicyVersion\":3,\"privacyPolicyLanguageKey\":\"GDPR_TERMS\"}"""));
        Consent.SetGDPRSettings(new ConsentChoice(true, false, false, false, false), settingsOnly: false);
        Assert.False(Consent.IsNewPrivacyPolicyAvailable);
        Assert.Equal("GDPR_TERMS", Consent.PrivacyPolicyLanguageKey);
        Assert.Equal(
            """{"shownGdpr":true,"analytics":true,"personalisedAds":false,"remarketing":true,"segmentation":false,"newsletter":false,"consent":true}""",
            Consent.ToConsent().ToJson().ToJsonString());

        Configure(("ORVANE_GDPR_FLOW_ENABLED", "true"), ("ORVANE_PRIVACY_POLICY_CONFIG", """{\"privacyPolicyVersion\":4}"""));
        Assert.True(Consent.IsNewPrivacyPolicyAvailable);
        Assert.Equal("GDPR_ORVANE_GENERAL_INFO", Consent.PrivacyPolicyLanguageKey);
        Consent.SetGDPRSettings(ConsentChoice.All, settingsOnly: false);

        Configure(("ORVANE_GDPR_FLOW_ENABLED", "true"), ("ORVANE_PRIVACY_POLICY_CONFIG", "no JSON"));
        Assert.False(Consent.IsNewPrivacyPolicyAvailable);
        Configure();
        Assert.True(Consent.IsNewPrivacyPolicyAvailable);
    }

    [Theory]
    [InlineData("https://localhost:8443/api/", "Everything stays on your own machine")]
    [InlineData("https://play.example/api/", "To the server that this game was set up for")]
    public void Only_a_game_with_its_own_server_says_that_all_data_stay_on_this_computer(string server, string words)
    {
        Stage.Thread.Post(() => _ = GameRoot.Start(Stage, Task.FromResult(new BaseConfig { ApiUrl = server })));
        Until(() => ApplicationManager.HasInstance && ApplicationManager.Instance.Config.ApiUrl == server, "the start", 20);
        Configure();
        PopupManager.Instance.Show(new ConsentQuestion());
        Assert.Contains(words, ((Label)Stage.Root.Find("GeneralInfo")!).Shown, StringComparison.Ordinal);
    }

    [Fact]
    public void Explanations_of_options_contain_the_servers_values_even_without_brackets()
    {
        Consent.Init([new("GDPR_PARTNERS", "three <partners>")]);
        var texts = Texts.Find;
        Texts.Find = static _ => "Shared with GDPR_PARTNERS.";
        var shown = new Label(Consent.Explain("GDPR_ADS_INFO"), TextLook.Plain, 20).Shown;
        Texts.Find = texts;
        Assert.Equal("Shared with three <partners>.", shown);
    }

    [Fact]
    public void Escape_leads_from_the_options_back_to_the_text_but_not_past_the_question()
    {
        Configure();
        PopupManager.Instance.Show(new ConsentQuestion(Answered: static () => Assert.Fail("Nobody has answered.")));
        Wait(1);
        ((Button)Stage.Root.Find("GDPR_OTHER_OPTIONS")!).Press();
        Assert.False(Stage.Root.Find("Reading")!.Active);
        Assert.True(Stage.Keyboard.Escape());
        Assert.True(Stage.Root.Find("Reading")!.Active);
        Assert.False(PopupManager.Instance.IsPopupOpen<QuitGamePopup>());
        Stage.Keyboard.Escape();
        Assert.True(PopupManager.Instance.IsPopupOpen<QuitGamePopup>());
    }

    [Fact]
    public void A_player_who_changes_their_mind_in_the_settings_saves_what_they_have_chosen_and_nothing_else()
    {
        Configure(("ORVANE_GDPR_FLOW_ENABLED", "true"));
        // This policy has no switch for the groups, so that choice must stay.
        Consent.SetGDPRSettings(new ConsentChoice(false, Segmentation: true, false, true, false), settingsOnly: false);
        foreach (var isSettings in new[] { false, true })
        {
            PopupManager.Instance.Show(new ConsentQuestion(OnlySettings: isSettings));
            Assert.Equal(!isSettings, Stage.Root.Find<Button>().Any(static button => button is { Name: "GDPR_ACCEPT_ALL", IsActiveInTree: true }));
            Assert.Equal(isSettings, Stage.Root.Find("GDPR_SAVE_AND_CLOSE")!.IsActiveInTree);
            if (isSettings)
            {
                ((Toggle)Stage.Root.Find("OFFERSSwitch")!).Press();
                ((Button)Stage.Root.Find("GDPR_SAVE_AND_CLOSE")!).Press();
            }
            PopupManager.Instance.HideAllPopups(closeAll: true);
            Wait(1);
        }
        Assert.Equal(new ConsentChoice(true, true, false, true, false), Consent.Choice);
    }

    [Fact]
    public void The_address_of_the_privacy_policy_is_shown_if_no_browser_opens()
    {
        Configure(("GDPR_QUILLFERN_PRIVACY", "gopher://policy"));
        Consent.PrivacyPolicyClicked();
        Wait(1);
        Assert.Contains("gopher://policy", ((Label)Stage.Root.Find("Message")!).Shown, StringComparison.Ordinal);
    }

    private static void Configure(params (string Key, string Value)[] pairs)
    {
        var all = pairs.Select(pair => KeyValuePair.Create(pair.Key, pair.Value)).ToArray();
        DataPairManager.Instance.Init(all);
        Consent.Init(all);
    }
}
