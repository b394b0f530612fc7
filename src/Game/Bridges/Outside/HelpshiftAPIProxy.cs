using System.Globalization;
using System.Runtime.InteropServices;
using Quillfern.Game.Bridges.Push;
using Quillfern.GameBase;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.Game.Bridges.Outside;

/// <summary>The help desk, where players read answers and ask questions.</summary>
public interface IHelpDeskSdk
{
    void Install();

    /// <param name="code">Two small letters.</param>
    void SetLanguage(string code);
    void Login(IReadOnlyDictionary<string, string> player);
    void Logout();

    /// <summary>Says where the help desk can send notices about its answers. The token is empty if this device can't get any.</summary>
    void RegisterPushToken(string token);
    void ShowFaqs(IReadOnlyDictionary<string, string> player);
    void ShowSingleFaq(string article, IReadOnlyDictionary<string, string> player);
    void ShowConversation(IReadOnlyDictionary<string, string> player);
}

/// <summary>Opens the help desk, and tells it who the player is.</summary>
/// <param name="emailAddress">Returns the address of the e-mail account that this device remembers, empty for none.</param>
public sealed class HelpshiftAPIProxy(IHelpDeskSdk sdk, Func<string> emailAddress) : IAPIProxy
{
    /// <summary>The group to which the server has assigned the player. This server has no groups.</summary>
    private const string SEGMENT = "0";

    public IReadOnlyCollection<string> InterestedActions { get; } =
    [
        APIActionList.USER_LOGGED_IN, APIActionList.LOG_OUT, APIActionList.HELPSHIFT_SHOW_FAQ, APIActionList.HELPSHIFT_SHOW_PARTICULAR_FAQ,
        APIActionList.HELPSHIFT_SHOW_CONVERSATION, APIActionList.HELPSHIFT_SHOW_GIVE_FEEDBACK,
    ];

    private static bool IsProductionServer => ApplicationManager.Instance.Config.Release;
    private static string UserId => UserManager.Instance.Information.UserID is > 0 and var id ? id.ToString(CultureInfo.InvariantCulture) : "";

    /// <summary>The game's own number for this device. It says nothing about the machine.</summary>
    private static string DeviceId => UserManager.Instance.DeviceID;

    public void Start() => sdk.Install();

    public void ReportAction(string action, object?[] arguments)
    {
        switch (action)
        {
            case APIActionList.USER_LOGGED_IN when IsProductionServer: LogIn(); break;
            case APIActionList.LOG_OUT when IsProductionServer: sdk.Logout(); break;
            case APIActionList.HELPSHIFT_SHOW_FAQ: sdk.ShowFaqs(Introduce()); break;
            case APIActionList.HELPSHIFT_SHOW_PARTICULAR_FAQ when arguments is [string { Length: > 0 } article, ..]:
                sdk.ShowSingleFaq(
                article, Introduce()); break;
            case APIActionList.HELPSHIFT_SHOW_CONVERSATION: sdk.ShowConversation(Introduce()); break;
            case APIActionList.HELPSHIFT_SHOW_GIVE_FEEDBACK: sdk.ShowConversation(Introduce("qf feedback")); break;
        }
    }

    private void LogIn()
    {
        sdk.SetLanguage(CultureInfo.InstalledUICulture.TwoLetterISOLanguageName);
        sdk.Login(new Dictionary<string, string>
        {
            ["userId"] = UserId,
            ["userEmail"] = Session.Instance.LoginType == LoginType.Email ? emailAddress() : "",
            ["deviceUniqueIdentifier"] = DeviceId,
        });
    }

    /// <summary>Registers the device for notices about answers, and returns what the help desk is told about the player.</summary>
    private Dictionary<string, string> Introduce(string tag = "")
    {
        sdk.RegisterPushToken(PushNotificationManager.Instance.PushToken);
        var user = UserManager.Instance.Information;
        var band = user.Level switch { <= 10 => "0-10", <= 30 => "11-30", <= 50 => "31-50", <= 70 => "51-70", _ => "71-100" };
        string[] tags =
        [
            $"level_{band}", $"segment - {SEGMENT}", $"Version {ApplicationManager.Instance.Config.BuildVersion}",
            .. tag.Length > 0 ? (ReadOnlySpan<string>)[tag] : [],
        ];
        return new()
        {
            ["chips"] = user.Chips.ToString(CultureInfo.InvariantCulture),
            ["level"] = user.Level.ToString(CultureInfo.InvariantCulture),
            ["userId"] = UserId,
            ["deviceId"] = DeviceId,
            ["deviceUniqueIdentifier"] = DeviceId,
            ["deviceModel"] = RuntimeInformation.RuntimeIdentifier,
            ["operatingSystem"] = RuntimeInformation.OSDescription,
            ["connectProvider"] = Session.Instance.LoginType == LoginType.Facebook ? "FACEBOOK" : ApplicationManager.Instance.Config.BuildPlatformText,
            ["userSegment"] = SEGMENT,
            ["gameLanguage"] = LanguageManager.Instance.CurrentLanguage,
            ["showSearchOnNewConversation"] = "yes",
            ["engagementData"] = "null",
            ["showConversationWithMeta"] = "yes",
            ["tags"] = string.Join(", ", tags),
        };
    }
}

/// <summary>Records what the help desk would receive, without the player's address and token.</summary>
internal sealed class RecordedHelpDesk : IHelpDeskSdk
{
    private readonly ServiceRecorder m_Recorder = new("help-desk");

    public void Install() => m_Recorder.Write("install");
    public void SetLanguage(string code) => m_Recorder.Write("setLanguage", ("code", code));

    public void Login(IReadOnlyDictionary<string, string> player) =>
        Write("login", new Dictionary<string, string>(player) { ["userEmail"] = Hide(player["userEmail"]) });

    public void Logout() => m_Recorder.Write("logout");
    public void RegisterPushToken(string token) => m_Recorder.Write("registerPushToken", ("token", Hide(token)));
    public void ShowFaqs(IReadOnlyDictionary<string, string> player) => Write("showFaqs", player);
    public void ShowSingleFaq(string article, IReadOnlyDictionary<string, string> player) => Write($"showSingleFaq {article}", player);
    public void ShowConversation(IReadOnlyDictionary<string, string> player) => Write("showConversation", player);

    private static string Hide(string secret) => secret.Length > 0 ? "not recorded" : "";

    private void Write(string call, IReadOnlyDictionary<string, string> player) =>
        m_Recorder.Write(call, [.. player.Select(static value => (value.Key, value.Value))]);
}
