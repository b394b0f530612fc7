using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Bridges.Analytics;
using Quillfern.Game.Notices;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Feedback;

/// <summary>A line to those who build the game. It reaches them with the events of the game.</summary>
public sealed class FeedbackFormPopup : BasePopup
{
    private const int MOST_LETTERS = 500;

    private Button? m_Send;
    private TextField? m_Words;

    protected override Node Build()
    {
        m_Words = new TextField(Text.Key("PROVIDE_FEEDBACK_HINT"), _ => Judge()) { Name = "Words", Limit = MOST_LETTERS, Size = new Vector2(776, 84) };
        m_Words.Submitted += _ => Send();
        m_Send = new Button("ui/btn_orange", Text.Key("GIVE_FEEDBACK"), Send, 42) { Name = "SendButton", Size = new Vector2(440, 116), Interactable = false };
        return new PopupPanel(Text.Key("PROVIDE_FEEDBACK"), Hide)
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
                        new Label(Text.Key("PROVIDE_FEEDBACK_MESSAGE"), TextLook.Read, 30) { Size = new Vector2(760, 0), Wraps = true },
                        m_Words,
                        m_Send,
                    },
                },
            },
        };
    }

    private bool HasWords => !string.IsNullOrWhiteSpace(m_Words?.Value);

    private void Judge() => m_Send?.Interactable = HasWords;

    private void Send()
    {
        if (m_Words is null || !HasWords) return;
        var told = new GameAnalyticsEvent("kafka.feedback").AddParam("button", "FeedbackMessagePopupGiveFeedbackClicked").AddParam("text", m_Words.Value.Trim());
        AnalyticsManager.Instance.SendAnalytics(told, immediately: true);
        Hide();
        NotificationManager.Instance.EnqueueNotification(new Notification
        {
            ID = "feedback",
            Title = Text.Key("THANK_YOU"),
            Message = Text.Key("FEEDBACK_SENT"),
            IsFleeting = true,
        });
    }
}
