using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Notices;

/// <summary>Told over the social line: there are other letters than before.</summary>
public static class NoticeEvents
{
    public const string ON_UPDATED = "onNotificationsUpdated";
}

public sealed class GetNotifications : HttpRequest<NotificationsTold>
{
    public override string Path => "notification/get-notifications";
    public override Delivery Delivery => Delivery.Aside;
}

public sealed class NotificationsTold : HttpResult
{
    public override string Name => "GetNotifications";

    public IReadOnlyList<Notice> Notifications = [];

    protected override void Fields(JsonKeys keys) => Notifications = keys.List("notifications", Notifications);
}

/// <summary>Puts a letter away. That declines what it asks.</summary>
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

/// <summary>Says yes to what a letter asks, or takes what it brings.</summary>
public sealed class AcceptRequest : HttpRequest<RequestAccepted>
{
    public override string Path => "notification/accept-request";

    public int Id;

    protected override void Fields(JsonKeys keys) => Id = keys.Int("notificationId", Id);
}

public sealed class RequestAccepted : HttpResult
{
    public override string Name => "AcceptRequest";

    /// <summary>False when the letter is gone, or when it can't be done any more.</summary>
    public bool IsDone;
    public int Id = -1;
    public string Type = "";

    protected override void Fields(JsonKeys keys)
    {
        IsDone = keys.Bool("result", IsDone);
        Id = keys.Int("notificationId", Id);
        Type = keys.Text("notificationType", Type);
    }
}
