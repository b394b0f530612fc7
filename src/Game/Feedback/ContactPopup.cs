using Quillfern.Engine.Ui;

namespace Quillfern.Game.Feedback;

/// <summary>The same form for players who open it themselves, from the settings.</summary>
public sealed class ContactPopup : FeedbackFormPopup
{
    protected override Text Title => Text.Key("CONTACT_US");
    protected override Text Message => Text.Key("CONTACT_US_MESSAGE");
}
