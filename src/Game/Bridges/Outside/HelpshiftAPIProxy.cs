using System.Globalization;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Core.Localisation;
using Quillfern.Game.Core.Player;

namespace Quillfern.Game.Bridges.Outside;

/// <summary>The help desk, where players read answers and ask questions.</summary>
public interface IHelpDeskSdk
{
    void Install();
    void Login(string userId);
    void Logout();
    void ShowFaqs(IReadOnlyDictionary<string, string> player);
    void ShowSingleFaq(string article, IReadOnlyDictionary<string, string> player);
    void ShowConversation(IReadOnlyDictionary<string, string> player);
}

/// <summary>Opens the help desk, and tells it who the player is.</summary>
public sealed class HelpshiftAPIProxy(IHelpDeskSdk sdk) : IAPIProxy
{
    public IReadOnlyCollection<string> InterestedActions { get; } =
    [
        APIActionList.USER_LOGGED_IN, APIActionList.LOG_OUT, APIActionList.HELPSHIFT_SHOW_FAQ, APIActionList.HELPSHIFT_SHOW_PARTICULAR_FAQ,
        APIActionList.HELPSHIFT_SHOW_CONVERSATION, APIActionList.HELPSHIFT_SHOW_GIVE_FEEDBACK,
    ];

    private static bool IsProductionServer => ApplicationManager.Instance.Config.Release;
    private static string UserId => UserManager.Instance.Information.UserID is > 0 and var id ? id.ToString(CultureInfo.InvariantCulture) : "";

    public void Start() => sdk.Install();

    public void ReportAction(string action, object?[] arguments)
    {
        switch (action)
        {
            case APIActionList.USER_LOGGED_IN when IsProductionServer: sdk.Login(UserId); break;
            case APIActionList.LOG_OUT when IsProductionServer: sdk.Logout(); break;
            case APIActionList.HELPSHIFT_SHOW_FAQ: sdk.ShowFaqs(GetMetaData()); break;
            case APIActionList.HELPSHIFT_SHOW_PARTICULAR_FAQ when arguments is [string { Length: > 0 } article, ..]:
                sdk.ShowSingleFaq(
                article, GetMetaData()); break;
            case APIActionList.HELPSHIFT_SHOW_CONVERSATION: sdk.ShowConversation(GetMetaData()); break;
            case APIActionList.HELPSHIFT_SHOW_GIVE_FEEDBACK: sdk.ShowConversation(GetMetaData("qf feedback")); break;
        }
    }

    private static Dictionary<string, string> GetMetaData(string tag = "")
    {
        var user = UserManager.Instance.Information;
        var band = user.Level switch { <= 10 => "0-10", <= 30 => "11-30", <= 50 => "31-50", <= 70 => "51-70", _ => "71-100" };
        string[] tags = [$"level_{band}", $"Version {ApplicationManager.Instance.Config.BuildVersion}", .. tag.Length > 0 ? (ReadOnlySpan<string>)[tag] : []];
        return new()
        {
            ["chips"] = user.Chips.ToString(CultureInfo.InvariantCulture),
            ["level"] = user.Level.ToString(CultureInfo.InvariantCulture),
            ["userId"] = UserId,
            ["deviceId"] = UserManager.Instance.DeviceID,
            ["operatingSystem"] = System.Runtime.InteropServices.RuntimeInformation.OSDescription,
            ["gameLanguage"] = LanguageManager.Instance.CurrentLanguage,
            ["tags"] = string.Join(", ", tags),
        };
    }
}

/// <summary>Records what the help desk would receive.</summary>
internal sealed class RecordedHelpDesk : IHelpDeskSdk
{
    private readonly ServiceRecorder m_Recorder = new("help-desk");

    public void Install() => m_Recorder.Write("install");
    public void Login(string userId) => m_Recorder.Write("login", ("userId", userId));
    public void Logout() => m_Recorder.Write("logout");
    public void ShowFaqs(IReadOnlyDictionary<string, string> player) => Write("showFaqs", player);
    public void ShowSingleFaq(string article, IReadOnlyDictionary<string, string> player) => Write($"showSingleFaq {article}", player);
    public void ShowConversation(IReadOnlyDictionary<string, string> player) => Write("showConversation", player);

    private void Write(string call, IReadOnlyDictionary<string, string> player) =>
        m_Recorder.Write(call, [.. player.Select(static value => (value.Key, value.Value))]);
}
