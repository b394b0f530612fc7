using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Bridges.Analytics;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Feedback;

/// <summary>
/// Sends a text to the game's developers, as an analytics event. If the server runs on the player's own machine, nobody would read it
/// there, so it is written to a file that the player can pass on.
/// </summary>
public class FeedbackFormPopup : BasePopup
{
    private const int MOST_LETTERS = 500;
    private const string FILE = "feedback.txt", DRAFT = "feedback";

    private Button? m_Send;
    private TextField? m_Words;

    protected virtual Text Title => Text.Key("PROVIDE_FEEDBACK");
    protected virtual Text Message => Text.Key("PROVIDE_FEEDBACK_MESSAGE");

    protected override Node Build()
    {
        m_Words = new TextField(Text.Key("PROVIDE_FEEDBACK_HINT"), _ => Judge())
        { Name = "Words", Limit = MOST_LETTERS, TellsRoom = true, Size = new Vector2(776, 84) };
        Drafts.Instance.Attach(DRAFT, m_Words);
        m_Words.Submitted += _ => Send();
        m_Send = new Button("ui/btn_orange", Text.Key(IsKeptHere ? "KEEP_FEEDBACK" : "GIVE_FEEDBACK"), Send, 42)
        { Name = "SendButton", Size = new Vector2(440, 116), Interactable = HasWords };
        return new PopupPanel(Title, Hide)
        {
            Size = new Vector2(920, 0),
            Content =
            {
                new Column
                {
                    Padding = new Edges(72, 104, 72, 56),
                    Spacing = 40,
                    Content =
                    {
                        new Label(Message, TextLook.Read, 30) { Size = new Vector2(760, 0), Wraps = true },
                        m_Words,
                        m_Send,
                    },
                },
            },
        };
    }

    protected override void OnAppeared() => Stage.Current.Keyboard.Focus(m_Words);

    private static bool IsKeptHere => ApplicationManager.Instance.Config.EnvironmentType == EnvironmentType.Local;

    private bool HasWords => !string.IsNullOrWhiteSpace(m_Words?.Value);

    private void Judge() => m_Send?.Interactable = HasWords;

    private void Send()
    {
        if (m_Words is null || !HasWords) return;
        if (IsKeptHere)
        {
            Save(m_Words.Value.Trim());
            return;
        }
        var pressed = new GameAnalyticsEvent("kafka.feedback").AddParam("button", "FeedbackMessagePopupGiveFeedbackClicked")
            .AddParam("text", m_Words.Value.Trim());
        AnalyticsManager.Instance.SendAnalytics(pressed, immediately: true);
        End();
        NotificationManager.Instance.EnqueueNotification(new Notification
        {
            ID = "feedback",
            Title = Text.Key("THANK_YOU"),
            Message = Text.Key("FEEDBACK_SENT"),
            IsFleeting = true,
        });
    }

    private void End()
    {
        Drafts.Instance.End(DRAFT);
        Hide();
    }

    private void Save(string words)
    {
        var file = Path.Combine(Stage.Current.Host.DataFolder, FILE);
        try
        {
            File.AppendAllText(file, string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:yyyy-MM-dd HH:mm}  {words}\n"));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The player's words can't be written: {fault.Message}");
            PopupManager.Instance.ShowSomethingWentWrong();
            return;
        }
        End();
        Show(new MessagePopupParams { Title = Text.Key("THANK_YOU"), Message = Text.Key("FEEDBACK_KEPT", ("FILE", file)) });
    }
}
