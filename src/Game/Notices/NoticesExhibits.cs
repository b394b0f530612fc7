/*
 * Supplies made-up letters and the exhibits that show them, so that toasts and the messages popup
 * can be looked at with fixed content. An exhibit pairs a function that builds the root node with
 * named states that change this node. The toast states add a new NotificationToast to it directly.
 * Those of the messages popup work through the shared NotificationManager and LetterBox instead,
 * so Build has to empty the box before a state fills it or shows it empty. Buttons and gifts here
 * finish at once and have no effect of their own.
 */
using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Notices;

public static class NoticesExhibits
{
    /// <summary>
    /// The initializer calls Showing with Friend while the class is being initialized. That works
    /// because Friend is computed on each access. A static field or auto-property with an
    /// initializer further down would still be null at this point.
    /// </summary>
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("NotificationToast", static () => new Node { Stretch = 0, Content = { new Backdrop() } },
            Showing("Friend", Friend),
            new ExhibitState("Call", static node => node.Add(Call())),
            Showing("Another table", new Notification { ID = "", Title = Text.Key("CASH_TABLE_3"), Message = Text.Key("AWAY_TOO_LONG") }),
            new ExhibitState("After a fault", static node => node.Add(new NotificationToast(
                Gift("", 0, Text.Key("STABILITY_GIFT"), Text.Key("STABILITY_GIFT_RECEIVED", ("ITEM", Text.Key("CARD_PACK_GOLDEN"))), "calendar/gift"),
                isAtTable: true))),
            new ExhibitState("After a move", static node => node.Add(new NotificationToast(
                new()
                {
                    ID = "",
                    IsFleeting = true,
                    Title = Text.Key("SIT_AND_GO_4"),
                    Message = Text.Key("YOU_WAIT_HERE_NOW", ("TABLE", Text.Key("SIT_AND_GO_1"))),
                },
                isAtTable: true))),
            BesideTable("In a hand", "BACK_IN_HAND"),
            BesideTable("After a hand", "BACK_AFTER_VOID_HAND"),
            BesideTable("After a lost hand", "BACK_AFTER_HAND_LOST"),
            Showing("Plain", new Notification
            { ID = "", Title = Text.Key("CALENDAR_BONUS_REWARD"), Message = Text.Key("CALENDAR_BONUS_REWARD_CLAIMABLE_MESSAGE") })),
        new("MessagesPopup", Build,
            new ExhibitState("Letters", static node =>
            {
                // Letters lists the newest first, so reversing it adds the oldest first. The order
                // matters for MarkAsSeen: the three numbered letters and the order are in the box
                // by then, while the club's and the four newer ones follow and stay unseen.
                foreach (var letter in Letters.Reverse())
                {
                    // The player has seen all letters that are older than the club's.
                    if (letter.ID == "club") LetterBox.Instance.MarkAsSeen();
                    NotificationManager.Instance.EnqueueNotification(letter);
                }
                // Single throws unless there is exactly one PopupLayer below the node, which Build
                // provides.
                node.Find<PopupLayer>().Single().Show<MessagesPopup>();
            }),
            new ExhibitState("Empty", static node => node.Find<PopupLayer>().Single().Show<MessagesPopup>())),
    ];

    /// <summary>Creates a letter that hangs in the lobby.</summary>
    internal static NotificationToast Gift() => new(Gift("", 0, Text.Key("GIFT_FOR_YOU"), Text.Key("GIFT_WELCOME", ("AMOUNT", Chips)), "calendar/gift"));

    /// <summary>Creates an invitation to a table, which the player gets wherever they are.</summary>
    internal static NotificationToast Call(bool isAtTable = false) => new(Invitation, isAtTable);

    /// <summary>
    /// A changed copy of Friend. IsFleeting gives the letter its wick and lets it move away from
    /// popups. DisplayTime must not be zero, since the wick's starting length is the time left
    /// divided by it.
    /// </summary>
    private static Notification Invitation => Friend with
    {
        Title = Text.Key("X_CALLS_YOU", ("NAME", Friend.Title)),
        Message = Text.Key("TABLE_AND_BLINDS", ("TABLE", Text.Key("CASH_TABLE_3")), ("BLINDS", "2K\u00A0/\u00A04K")),
        Buttons = [Answer("DECLINE", "naked"), Answer("JOIN", "green")],
        Importance = ImportanceLevel.Urgent,
        IsFleeting = true,
        DisplayTime = 30,
    };

    /// <summary>Creates a letter that is shown at a table.</summary>
    internal static NotificationToast Request() => new(Friend, isAtTable: true);

    /// <summary>
    /// The notification is created inside the lambda, so each opening of the state gets a new one.
    /// </summary>
    private static ExhibitState BesideTable(string name, string words) =>
        new(name, node => node.Add(new NotificationToast(
            new() { ID = "", Title = Text.Key("WELCOME_BACK"), Message = Text.Key(words, ("AMOUNT", Amounts.Written(17_000))) },
            isAtTable: true)));

    /// <summary>
    /// Built anew on each access, so the ages count from the current server time. The last three
    /// are a day apart: 1,440 * 1 + 1,500 = 2,940 minutes, or 49 hours, then 73 and 97 hours. IDs
    /// must differ, as Build removes letters by ID.
    /// </summary>
    private static IEnumerable<Notification> Letters =>
    [
        Invitation with { ID = "call", IsInBox = true, Shown = true, FireTime = Ago(0) },
        Invitation with { ID = "late call", IsInBox = true, Shown = true, FireTime = Ago(0.2), Message = Text.Key("GAME_INVITATION_EXPIRED"), Buttons = [] },
        Gift("gift", 12, Text.Key("GIFT_FOR_YOU"), Text.Key("GIFT_CHIPS_FROM_VILLAGE", ("AMOUNT", Chips)), "calendar/gift"),
        Gift("token", 75, Text.Key("GIFT_GOOD_TO_SEE_YOU"), Text.Key("GIFT_FOR_COMING_BACK", ("AMOUNT", Chips)), "icons/gift"),
        Friend with
        { ID = "club", IsInBox = true, FireTime = Ago(200), Title = "Hedge Club", Message = Text.Key("COMMUNITY_NOTIFICATION_INVITE"), Icon = null },
        new()
        {
            ID = "order",
            IsInBox = true,
            FireTime = Ago(1_500),
            Title = Text.Key("PURCHASE_SUCCESSFUL_TITLE", ("ORDER_ID", "20418")),
            Message = Text.Key("PURCHASE_SUCCESSFUL_MESSAGE"),
            Icon = static size => new Image("icons/chips", size),
            Extra = Answer("DOWNLOAD_RECEIPT", "blue"),
        },
        .. Enumerable.Range(1, 3).Select(static i => new Notification
        {
            ID = $"{i}",
            IsInBox = true,
            FireTime = Ago(1_440 * i + 1_500),
            Title = "Marigold",
            Message = Text.Key("COMMUNITY_ACCEPT_INVITE_FAILED_MESSAGE"),
        }),
    ];

    /// <summary>
    /// The box outlives a single exhibit, so letters from a state opened earlier would otherwise
    /// show up again, even in "Empty".
    /// </summary>
    private static Node Build()
    {
        foreach (var letter in LetterBox.Instance.Letters) NotificationManager.Instance.RemoveNotification(letter.ID);
        return new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer { Name = "Popups" } } };
    }

    private static string Chips => Amounts.Written(5_000);

    /// <summary>
    /// Server time is in milliseconds, so 0.2 minutes gives a moment 12,000 ms ago.
    /// </summary>
    private static double Ago(double minutes) => TimeManager.Instance.ServerTime - 60_000 * minutes;

    /// <summary>
    /// The picture is created only when a letter asks for it, in the size it needs, such as 116 in
    /// a HangingLetter. Taking the gift yields null instead of a reward.
    /// </summary>
    private static Notification Gift(string id, double minutes, Text title, Text message, string picture) => new()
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

    private static Notification Friend => new()
    {
        ID = "",
        Title = "Wilhelmina Teasdale",
        Message = Text.Key("FRIEND_REQUEST_RECEIVED"),
        Icon = static size => new Face(1, "avatar_07_pippa", size, 12),
        Buttons = [Answer("DECLINE", "naked"), Answer("ACCEPT", "green")],
    };

    /// <summary>
    /// The colour is part of the image path, so "green" needs an image named ui/btn_green_small.
    /// </summary>
    private static NotificationButton Answer(string text, string colour) => new(Text.Key(text), $"ui/btn_{colour}_small", static () => Task.CompletedTask);

    /// <summary>
    /// Unlike in BesideTable, the notification is created once by the caller, and each opening
    /// wraps the same one in a new toast.
    /// </summary>
    private static ExhibitState Showing(string name, Notification notification) => new(name, node => node.Add(new NotificationToast(notification)));
}
