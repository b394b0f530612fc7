using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Notices;

/// <summary>Messages about letters on the social connection. There is only one: it says that the player's letters have changed.</summary>
public static class NoticeEvents
{
    public const string ON_UPDATED = "onNotificationsUpdated";
}

public sealed class GetNotifications : HttpRequest<NotificationsResult>
{
    public override string Path => "notification/get-notifications";
    public override Delivery Delivery => Delivery.Renewal;
}

public sealed class NotificationsResult : HttpResult
{
    public override string Name => "GetNotifications";

    private static readonly List<Notice> m_Missing = [];

    public IReadOnlyList<Notice> Notifications = m_Missing;

    /// <summary>Whether the answer contains the list. Without it, the player's letters haven't changed.</summary>
    public bool HasNotifications => Notifications != m_Missing;

    protected override void Fields(JsonKeys keys) => Notifications = keys.List("notifications", Notifications);
}

/// <summary>Deletes a letter. If the letter contains a request, such as a friend request, this declines the request.</summary>
public sealed class DeleteNotification : HttpRequest<NotificationDeleted>
{
    public override string Path => "notification/delete-notification";

    public int Id;

    protected override void Fields(JsonKeys keys) => Id = keys.Int("notificationId", Id);
}

public sealed class NotificationDeleted : HttpResult
{
    public override string Name => "DeleteNotification";

    protected override void Fields(JsonKeys keys) { }
}

/// <summary>Accepts the request in a letter, or takes the gift.</summary>
public sealed class AcceptRequest : HttpRequest<RequestAccepted>
{
    public override string Path => "notification/accept-request";

    public int Id;

    protected override void Fields(JsonKeys keys) => Id = keys.Int("notificationId", Id);
}

public sealed class RequestAccepted : HttpResult
{
    public override string Name => "AcceptRequest";

    /// <summary>False if the letter no longer exists, or if it is too late to accept the request.</summary>
    public bool IsDone;
    public int Id = -1;
    public string Type = "";

    protected override void Fields(JsonKeys keys)
    {
        IsDone = keys.Success("result", IsDone);
        Id = keys.Int("notificationId", Id);
        Type = keys.Text("notificationType", Type);
    }
}
