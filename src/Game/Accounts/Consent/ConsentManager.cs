using System.Text.Json;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Storage;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Accounts.Consent;

/// <summary>
/// Knows what the player allows, and whether they have accepted the current privacy policy. Each player has their own choice. A choice made
/// before the log-in applies to the player who logs in next, unless that player has already accepted the current policy. The server's
/// setting <c>ORVANE_GDPR_FLOW_ENABLED</c> selects one of two policies, each with its own texts and links.
/// </summary>
public sealed class ConsentManager : Singleton<ConsentManager>
{
    private const int GDPR_PRIVACY_POLICY_VERSION = 1;
    private const int GDPR_ORVANE_PRIVACY_POLICY_VERSION = 2;
    private const string ORVANE_GDPR_FLOW_ENABLED = "ORVANE_GDPR_FLOW_ENABLED";
    private const string ORVANE_PRIVACY_POLICY_CONFIG = "ORVANE_PRIVACY_POLICY_CONFIG";
    private const string GDPR_POLICY_VERSION_ACCEPTED = "gdpr_policy_version_accepted";

    /// <param name="PrivacyPolicyLanguageKey">Empty for the usual text.</param>
    private sealed record PrivacyPolicyConfig(int PrivacyPolicyVersion, string PrivacyPolicyLanguageKey);

    /// <summary>Suffix of the keys for a choice made before the log-in, when the player is still unknown.</summary>
    private const string NOBODY = "";

    private PrivacyPolicyConfig? m_PrivacyPolicyConfig;

    /// <summary>Whether the player's choice was made before the log-in and still has to be sent to the server.</summary>
    private bool m_SendPushSettingsToServerLater;

    /// <summary>Values that the server inserts into the texts about consent.</summary>
    private IReadOnlyList<KeyValuePair<string, string>> m_ConsentDataPairs = [];

    /// <summary>
    /// The choice of the player who is logged in. Before the log-in, the choice that will apply to the player who logs in next.
    /// </summary>
    public ConsentChoice Choice => ConsentChoice.Load(Store, Whose);
    public bool OrvaneGDPRFlowEnabled => DataPairManager.Instance.GetBool(ORVANE_GDPR_FLOW_ENABLED);

    /// <summary>
    /// Whether the player still has to accept the current policy. Before the log-in, this means the player who logs in next.
    /// </summary>
    public bool IsNewPrivacyPolicyAvailable => Store.Get(GDPR_POLICY_VERSION_ACCEPTED + Whose, 0) != CurrentVersion;

    /// <summary>The choice that is sent to the server with the log-in; null if the player hasn't chosen before logging in.</summary>
    public Protocol.Accounts.Consent? ForLogin => ConsentChoice.IsIn(Store, NOBODY) ? ToConsent() : null;

    public string PrivacyPolicyLanguageKey =>
        !OrvaneGDPRFlowEnabled ? "GDPR_GENERAL_INFO"
        : m_PrivacyPolicyConfig is { PrivacyPolicyLanguageKey: { Length: > 0 } key } ? key : "GDPR_ORVANE_GENERAL_INFO";

    private int CurrentVersion => !OrvaneGDPRFlowEnabled
        ? GDPR_PRIVACY_POLICY_VERSION
        : m_PrivacyPolicyConfig?.PrivacyPolicyVersion ?? GDPR_ORVANE_PRIVACY_POLICY_VERSION;

    private static StoredPreferences Store => SaveAndLoadProxy.Instance.Plain;
    private static string Whose => UserManager.Instance.Information.UserID is > 0 and var player ? $"_{player}" : NOBODY;

    /// <summary>Reads the settings about consent from the server's data pairs.</summary>
    public void Init(IEnumerable<KeyValuePair<string, string>> dataPairs)
    {
        m_ConsentDataPairs =
        [
            .. dataPairs.Where(static pair => pair.Key.Contains("GDPR", StringComparison.Ordinal))
                .Select(static pair => KeyValuePair.Create(pair.Key, pair.Value.Replace("\\", "", StringComparison.Ordinal))),
        ];
        if (DataPairManager.Instance.HasKey(ORVANE_PRIVACY_POLICY_CONFIG))
            ReadPolicy(DataPairManager.Instance.GetString(ORVANE_PRIVACY_POLICY_CONFIG, removeBackslash: true));
    }

    /// <summary>
    /// Saves a choice, and also that the player has accepted the policy. If a player is logged in, the server gets the choice immediately.
    /// </summary>
    public void SetGDPRSettings(ConsentChoice choice, bool settingsOnly)
    {
        Save(choice);
        if (Whose != NOBODY) Send(ToConsent(settingsOnly));
        ReportRemarketing();
    }

    /// <summary>
    /// Called after a log-in. From now on the player's own choice applies or, if they haven't accepted the current policy yet, the choice
    /// made before the log-in.
    /// </summary>
    public void FollowPlayer()
    {
        var said = ConsentChoice.IsIn(Store, NOBODY) ? ConsentChoice.Load(Store, NOBODY) : null;
        ConsentChoice.Delete(Store, NOBODY);
        m_SendPushSettingsToServerLater = said is not null && IsNewPrivacyPolicyAvailable;
        if (m_SendPushSettingsToServerLater) Save(said!);
        else APIManager.Instance.ReportAPIAction(APIActionList.CONSENT_SETTINGS_SENT);
    }

    /// <summary>Converts the player's choice into the record that is sent to the server.</summary>
    public Protocol.Accounts.Consent ToConsent(bool settingsOnly = false)
    {
        var choice = Choice;
        return new()
        {
            WasShown = true,
            Analytics = true,
            Remarketing = choice.Remarketing,
            Segmentation = choice.Segmentation,
            Newsletter = choice.Newsletter,
            HasAgreed = !settingsOnly && OrvaneGDPRFlowEnabled,
        };
    }

    /// <summary>Returns a text about consent whose placeholders are replaced with the server's values.</summary>
    public Text Fill(string key) => Text.Key(
        key,
        [
            .. m_ConsentDataPairs.Select(static pair => (pair.Key, (Text)pair.Value)),
            // If the game uses other servers, it can't promise what happens to the data there.
            ("WHERE_IT_GOES", Text.Key(ApplicationManager.Instance.Config.IsOnThisMachine ? "GDPR_KEPT_HERE" : "GDPR_KEPT_ELSEWHERE")),
        ]);

    /// <summary>Returns the explanation of an option. In it, the server's values also replace their names without brackets.</summary>
    public Text Explain(string key) => Text.MarkedBy(() => m_ConsentDataPairs.Aggregate(
        Fill(key).Value, static (text, pair) => text.Replace(pair.Key, Text.Escape(pair.Value), StringComparison.Ordinal)));

    public void TermsClicked() => Open(CommonSettings.TERMS);
    public void PrivacyPolicyClicked() => Open(CommonSettings.PRIVACY);

    protected override void OnCreate() => Hear(GameEvents.OnGameDataProcessed, SendChoice);

    private void Open(string dataPair)
    {
        if (OrvaneGDPRFlowEnabled) dataPair += "_V2";
        ApplicationManager.Instance.OpenUrl(DataPairManager.Instance.GetString(dataPair, removeBackslash: true));
    }

    private void Save(ConsentChoice choice)
    {
        choice.Save(Store, Whose);
        Store.Set(GDPR_POLICY_VERSION_ACCEPTED + Whose, CurrentVersion);
        APIManager.Instance.ReportAPIAction(APIActionList.CONSENT_SETTINGS_SENT);
    }

    private static void Send(Protocol.Accounts.Consent consent) =>
        _ = ExternalCommunicationManager.Instance.Call(Protocol.Accounts.Consent.PATH, consent.ToJson());

    private void ReportRemarketing() => APIManager.Instance.ReportAPIAction(
        APIActionList.APPS_FLYER_SEND_EVENT, "Opted_out_of_rm", new Dictionary<string, string> { ["remarketingEnabled"] = $"{Choice.Remarketing}" });

    private void SendChoice()
    {
        ReportRemarketing();
        if (!m_SendPushSettingsToServerLater) return;
        m_SendPushSettingsToServerLater = false;
        Send(ToConsent());
    }

    /// <summary>Reads which policy the server demands. If that can't be read, the default policy is used.</summary>
    private void ReadPolicy(string text)
    {
        try
        {
            var policy = JsonText.Parse(text);
            if (policy.Int("privacyPolicyVersion") is > 0 and var version)
                m_PrivacyPolicyConfig = new PrivacyPolicyConfig(version, policy.Text("privacyPolicyLanguageKey"));
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException)
        {
            Log.Warning($"The server's privacy policy can't be read: {fault.Message}");
        }
    }
}
