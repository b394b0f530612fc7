using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Notices;

public static class NoticesExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("NotificationToast", static () => new Node { Stretch = 0, Content = { new Backdrop() } },
            Showing("Friend", m_Friend),
            Showing("Call", m_Friend with { Title = "Marigold keeps you a seat", Message = "Lantern Square, 2K / 4K", Buttons = [Answer("Join", "green")], IsFleeting = true, DisplayTime = 30 }),
            Showing("Plain", new Notification { ID = "", Title = "The gift calendar begins", Message = "Fourteen doors wait for you" })),
    ];

    private static Notification m_Friend => new()
    {
        ID = "",
        Title = "Ana María",
        Message = "would like to be your friend",
        Icon = static size => new Face(1, "avatar_07_pippa", size, 12),
        Buttons = [Answer("Decline", "naked"), Answer("Accept", "green")],
    };

    private static NotificationButton Answer(string text, string colour) => new(text, $"ui/btn_{colour}_small", static () => Task.CompletedTask);

    private static ExhibitState Showing(string name, Notification notification) => new(name, node => node.Add(new NotificationToast(notification)));
}
