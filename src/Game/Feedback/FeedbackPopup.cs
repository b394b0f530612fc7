using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Bridges.Analytics;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Feedback;

/// <summary>
/// Asks whether the player likes the game. If so, it suggests rating the game in its store, if there is one; otherwise, it asks for
/// criticism.
/// </summary>
public sealed class FeedbackPopup : BasePopup
{
    protected override Node Build() => new PopupPanel(Text.Key("FEEDBACK"), OnCloseClicked)
    {
        Size = new Vector2(920, 0),
        IsFromPembrik = true,
        Content =
        {
            new Column
            {
                Padding = new Edges(72, 112, 72, 56),
                Spacing = 56,
                Content =
                {
                    new Label(Text.Key("DO_LIKE_GAME"), TextLook.DarkBold, 38) { Name = "Message", Size = new Vector2(680, 0), Wraps = true },
                    new AnswerRow(default, OnDislikeClicked, default, OnLikeClicked),
                },
            },
        },
    };

    public override bool Dismiss()
    {
        OnCloseClicked();
        return true;
    }

    private static void Report(string button) =>
        AnalyticsManager.Instance.SendAnalytics(new GameAnalyticsEvent("kafka.feedback").AddParam("button", button));

    private void OnLikeClicked()
    {
        Report("FeedbackPopupLikeClicked");
        FeedbackManager.Instance.FeedbackClicked();
        Hide();
        // Without a store there is no place to rate the game.
        if (ApplicationManager.Instance.Config.AppUrl.Length == 0)
            Show(new MessagePopupParams { Title = Text.Key("THANK_YOU"), Message = Text.Key("FEEDBACK_LIKED") });
        else Show(new MessagePopupParams
        {
            Title = Text.Key("RATE_US"),
            Message = Text.Key("RATE_US_MESSAGE"),
            ButtonText = Text.Key("RATE_US"),
            ButtonAction = RateUs,
            ShowCloseButton = true,
            CloseAction = static () => Report("FeedbackMessagePopupCloseClicked"),
        });
    }

    private static void RateUs()
    {
        Report("FeedbackMessagePopupRateUsClicked");
        ApplicationManager.Instance.OpenUrl(ApplicationManager.Instance.Config.AppUrl);
    }

    private void OnDislikeClicked()
    {
        Report("FeedbackPopupDislikeClicked");
        FeedbackManager.Instance.FeedbackClicked();
        Hide();
        if (!FeedbackFeature.HasHelpDesk) Show<FeedbackFormPopup>();
        else Show(new MessagePopupParams
        {
            Title = Text.Key("PROVIDE_FEEDBACK"),
            Message = Text.Key("PROVIDE_FEEDBACK_MESSAGE"),
            ButtonText = Text.Key("CONTACT_US"),
            ButtonAction = GiveFeedback,
            ShowCloseButton = true,
            CloseAction = static () => Report("FeedbackMessagePopupCloseClicked"),
        });
    }

    private static void GiveFeedback()
    {
        Report("FeedbackMessagePopupGiveFeedbackClicked");
        APIManager.Instance.ReportAPIAction(APIActionList.HELPSHIFT_SHOW_GIVE_FEEDBACK);
    }

    private void OnCloseClicked()
    {
        Report("FeedbackPopupCloseClicked");
        Hide();
    }
}
