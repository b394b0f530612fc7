using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Clock;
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
        new("MessagesPopup", Build,
            new ExhibitState("Letters", static node =>
            {
                foreach (var letter in m_Letters) NotificationManager.Instance.EnqueueNotification(letter);
                node.Find<PopupLayer>().Single().Show<MessagesPopup>();
            }),
            new ExhibitState("Empty", static node => node.Find<PopupLayer>().Single().Show<MessagesPopup>())),
    ];

    private static IEnumerable<Notification> m_Letters =>
    [
        Gift("gift", 12, "A gift for you", "5,000 chips from the village", "calendar/gift"),
        Gift("token", 75, "Good to see you again", "A surprise, for the first evening back", "icons/gift"),
        m_Friend with { ID = "club", IsInBox = true, FireTime = Ago(200), Title = "Hedge Club", Message = "would like you as a member", Icon = null },
        new() { ID = "order", IsInBox = true, FireTime = Ago(1_500), Title = "Order 20418 is paid", Message = "Thank you! The chips are in your purse", Icon = static size => new Image("icons/chips", size) },
        .. Enumerable.Range(1, 3).Select(static i => new Notification { ID = $"{i}", IsInBox = true, FireTime = Ago(1_440 * i + 1_500), Title = "Marigold", Message = "This invitation is over" }),
    ];

    private static Node Build()
    {
        LetterBox.Instance.SeenUntil = Ago(600);
        foreach (var letter in LetterBox.Instance.Letters) NotificationManager.Instance.RemoveNotification(letter.ID);
        return new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer { Name = "Popups" } } };
    }

    private static double Ago(double minutes) => TimeManager.Instance.ServerTime - 60_000 * minutes;

    private static Notification Gift(string id, double minutes, string title, string message, string picture) => new()
    {
        ID = id,
        IsInBox = true,
        Shown = true,
        FireTime = Ago(minutes),
        Title = title,
        Message = message,
        Icon = size => new Image(picture, size),
        Gift = static () => Task.FromResult<Reward?>(null),
    };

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
