using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Notices;

/// <summary>The letters that the server stores for the player, and the player's answers to them.</summary>
public sealed class ServerNotices : PlayerManager<ServerNotices>
{
    /// <summary>The player's answers that the server hasn't confirmed yet, by the ids of the letters.</summary>
    private readonly Dictionary<int, Task<bool>> m_Accepting = [];

    public IReadOnlyList<Notice> All { get; private set; } = [];

    /// <summary>
    /// Converts a letter for display, by its type. Features add the types that belong to them, and return null for letters that they show
    /// in another way. Letters of unknown types aren't shown.
    /// </summary>
    public Dictionary<string, Func<Notice, Notification?>> Kinds { get; } = [];

    /// <summary>Raised when the letters have been fetched, and when one has been removed.</summary>
    public readonly Event Changed = new();

    public IReadOnlyList<Notice> Of(string type) => [.. All.Where(notice => notice.Type == type)];

    /// <summary>Accepts a request or takes a gift. Returns false if that fails.</summary>
    /// <param name="failed">
    /// The message for a failure that the player hasn't been told about. Refusals and connection problems show their own messages.
    /// </param>
    public async Task<bool> Accept(Notice notice, MessagePopupParams failed)
    {
        // The same letter may hang in the lobby and be in a list. If the player accepts it in both places, the second call only waits for
        // the first one and returns false.
        if (m_Accepting.TryGetValue(notice.Id, out var first))
        {
            await first;
            return false;
        }
        try
        {
            return await (m_Accepting[notice.Id] = Answer(notice, failed));
        }
        finally
        {
            m_Accepting.Remove(notice.Id);
        }
    }

    private async Task<bool> Answer(Notice notice, MessagePopupParams failed)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new AcceptRequest { Id = notice.Id });
        if (IsDestroyed || reply.IsExplained) return false;
        if (reply.Kind == ReplyKind.Result) Remove(notice);
        if (reply.Value is { IsDone: true }) return true;
        // The letter comes back if the server still has it.
        Refresh();
        PopupManager.Instance.Show(failed);
        return false;
    }

    /// <summary>Declines a request, or reports that the player has read the letter.</summary>
    public Task PutAway(Notice notice) => Delete(notice, Delivery.Awaited);

    /// <summary>
    /// Deletes a letter whose news the player knows, without a press. Otherwise, the server would send it again at the next log-in.
    /// </summary>
    public void Forget(Notice notice)
    {
        if (All.Any(held => held.Id == notice.Id)) _ = Delete(notice, Delivery.Kept);
    }

    private async Task Delete(Notice notice, Delivery delivery)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new DeleteNotification { Id = notice.Id }, delivery: delivery);
        if (!IsDestroyed && reply.Kind == ReplyKind.Result) Remove(notice);
    }

    public async Task Fetch()
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetNotifications());
        if (!IsDestroyed && reply.IsResult(out var result) && result.HasNotifications) Apply(result.Notifications);
    }

    internal void Apply(IReadOnlyList<Notice> notices)
    {
        var gone = All.ExceptBy(notices.Select(static notice => notice.Id), static notice => notice.Id);
        foreach (var notice in gone) NotificationManager.Instance.RemoveNotification(NameOf(notice));
        // Without a number, a letter can be neither answered nor deleted.
        All = [.. notices.Where(static notice => notice.Id >= 0)];
        foreach (var notice in All)
            if (!Kinds.TryGetValue(notice.Type, out var make)) Log.Warning($"Notices of the type {notice.Type} are unknown.");
            else if (make(notice) is { } letter) NotificationManager.Instance.EnqueueNotification(letter);
        Changed.Raise();
    }

    public static string NameOf(Notice notice) => $"notice {notice.Id}";

    protected override void OnCreate()
    {
        HearAny(LoadEvents.OnGameDataRead, Refresh);
        // The player may have missed letters while the connection was lost.
        Hear(SocialLayerManager.Instance.Joined, Refresh);
        SocialLayerManager.Instance.Listen<EmptyRecord>(NoticeEvents.ON_UPDATED, _ => Refresh());
    }

    private async void Refresh() => await Fetch();

    private void Remove(Notice notice)
    {
        All = [.. All.Where(held => held.Id != notice.Id)];
        NotificationManager.Instance.RemoveNotification(NameOf(notice));
        Changed.Raise();
    }
}
