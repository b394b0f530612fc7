using Quillfern.Engine.Gallery;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Feedback;

public static class FeedbackExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        PopupExhibits.Open("FeedbackPopup", static popups => popups.Show<FeedbackPopup>()),
        PopupExhibits.Open("FeedbackFormPopup", static popups => popups.Show<FeedbackFormPopup>()),
        PopupExhibits.Open("ContactPopup", static popups => popups.Show<ContactPopup>()),
    ];
}
