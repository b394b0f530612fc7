using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Feedback;

public static class FeedbackExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        Popup("FeedbackPopup", static popups => popups.Show<FeedbackPopup>()),
        Popup("FeedbackFormPopup", static popups => popups.Show<FeedbackFormPopup>()),
    ];

    private static Exhibit Popup(string name, Action<IPopupManager> show) => new(name, () =>
    {
        var popups = new PopupLayer();
        show(popups);
        return new Node { Stretch = 0, Content = { new Backdrop { Shade = 0.1f }, popups } };
    });
}
