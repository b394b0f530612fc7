using Quillfern.Engine.Ui;

namespace Quillfern.Game.Feedback;

/// <summary>The form for feedback, with the words for players who open it themselves in the settings.</summary>
public sealed class ContactPopup : FeedbackFormPopup
{
    protected override Text Title => Text.Key("CONTACT_US");
    protected override Text Message => Text.Key("CONTACT_US_MESSAGE");
}
