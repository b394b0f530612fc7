using Quillfern.Engine;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Notices;

/// <summary>Shows the player's letters one after another: the most important first, then the oldest.</summary>
public sealed class NotificationManager : PlayerManager<NotificationManager>, IUpdate
{
    private readonly List<Notification> m_Notifications = [];
    private NotificationToast? m_Toast;
    private bool m_IsLobbySeen;

    /// <summary>
    /// Whether a letter was waiting in the last frame and could already have appeared. At a table, a banner that has waited for the same moment
    /// opens in that frame, and comes first.
    /// </summary>
    private bool m_WasFree;

    /// <summary>
    /// Raised when a letter has been added or removed, and when one appears on the screen. Not raised when a letter disappears from the
    /// screen because it has been shown long enough.
    /// </summary>
    public readonly Event Changed = new();

    /// <summary>
    /// Returns whether the game soon restarts in the lobby, for example for the log-in of a new day. That would interrupt a letter, so letters
    /// that aren't urgent are shown after it.
    /// </summary>
    public Func<bool> IsRestartNear { private get; set; } = static () => false;

    /// <summary>Whether a letter is on the screen.</summary>
    public bool IsLetterOpen => m_Toast is { IsDestroyed: false };

    public IReadOnlyList<Notification> GetNotifications() => m_Notifications;

    /// <summary>Whether the letter with this ID is on the screen.</summary>
    public bool IsOpen(string id) => m_Toast is { IsDestroyed: false, IsLeaving: false } && m_Toast.Notification.ID == id;

    public Notification? GetNotification(string id) => m_Notifications.Find(held => held.ID == id);

    /// <summary>Adds a letter. Returns false if there is one with the same ID.</summary>
    public bool EnqueueNotification(Notification notification)
    {
        if (GetNotification(notification.ID) is not null) return false;
        m_Notifications.Insert(1 + m_Notifications.FindLastIndex(held =>
            (notification.Importance, held.FireTime).CompareTo((held.Importance, notification.FireTime)) <= 0), notification);
        Changed.Raise();
        return true;
    }

    public bool RemoveNotification(string id)
    {
        if (m_Notifications.RemoveAll(held => held.ID == id) == 0) return false;
        if (m_Toast?.Notification.ID == id) m_Toast.Leave();
        Changed.Raise();
        return true;
    }

    /// <summary>Deletes a letter that the player doesn't want any more, or that is outdated. Its sender can then delete it, too.</summary>
    internal void PutAway(Notification letter)
    {
        letter.PutAway?.Invoke();
        RemoveNotification(letter.ID);
    }

    private static bool IsShowdown => PopupManager.Instance.TableOnScreen is { IsShowdown: true };

    public void Update()
    {
        // While the game is still loading, reminders already have to let an urgent letter go first. It would be too late after them.
        Attention.Urgent = m_Notifications.Exists(static held => held is { Shown: false, IsUrgent: true }) ? Node : null;
        var wasFree = m_WasFree;
        m_WasFree = false;
        if (!m_IsLobbySeen) return;
        if (m_Toast is { IsDestroyed: true }) Finish(m_Toast.Notification);
        if (m_Toast is { IsLeaving: true }) return;
        if (m_Toast is not null && !Attention.IsFreeFor(m_Toast.Kind, m_Toast))
        {
            MakeRoom(m_Toast);
            return;
        }
        // The list is sorted, so the first suitable letter is the most important one.
        var next = m_Notifications.Find(static held => !held.Shown && !(held.WaitsForLobby && PopupManager.Instance.TableOnScreen is not null));
        if (next is null) return;
        if (next.TimeLeft < NotificationToast.SECONDS_TO_READ || next.IsTrue?.Invoke() == false)
        {
            PutAway(next);
            return;
        }
        if (m_Toast is not null && !(next.IsUrgent && m_Toast.IsReplaceable)) return;
        m_WasFree = Attention.IsFreeFor(next.IsUrgent ? Unasked.UrgentLetter : Unasked.Letter, m_Toast);
        if (!m_WasFree || !wasFree && PopupManager.Instance.TableOnScreen is not null) return;
        if (!next.IsUrgent && IsRestartNear()) return;
        if (m_Toast is null) Show(next);
        // Two invitations would otherwise take turns.
        else if (m_Toast.Notification.IsUrgent) m_Toast.Leave();
        else MakeRoom(m_Toast);
    }

    /// <summary>
    /// Sends the open letter away. If it <see cref="Notification.CanWait"/> in the letter box, it isn't shown again. Any other letter is shown
    /// again if the player had no time to read it, and an urgent letter always is. A showdown can interrupt any letter, so after a showdown
    /// even letters that can wait are shown again if the player had no time to read them.
    /// </summary>
    private static void MakeRoom(NotificationToast open)
    {
        var letter = open.Notification;
        if ((!letter.CanWait || IsShowdown) && (!open.IsRead || letter.IsUrgent)) Repeat(letter);
        open.Leave();
    }

    /// <summary>Lets an interrupted letter come again, but only once if it can wait in the letter box.</summary>
    private static void Repeat(Notification letter) => (letter.Shown, letter.WasInterrupted) = (letter.CanWait && letter.WasInterrupted, true);

    protected override void OnCreate()
    {
        Node.Stretch = 0;
        Hear(LoadEvents.OnMainFadeOutCompleted, Begin);
        Hear(TimeEvents.OnSecondPassed, RemoveWorthless);
        HearAny(Stage.Current.Scenes.Loaded, HideUntilNextScene);
    }

    private void Begin() => m_IsLobbySeen = true;

    /// <summary>
    /// Removes letters whose time is over and letters with outdated news, also from the letter box. Invitations can be repeated and then last
    /// longer, so the feature that has sent them removes them.
    /// </summary>
    private void RemoveWorthless()
    {
        while (m_Notifications.Find(static held =>
            !held.IsFleeting && held.EndTime <= TimeManager.Instance.ServerTime || held.IsTrue?.Invoke() == false) is { } over)
            PutAway(over);
    }

    private void Show(Notification next)
    {
        next.Shown = true;
        m_Toast = new NotificationToast(next);
        Node.Add(m_Toast);
        Changed.Raise();
    }

    private void Finish(Notification shown)
    {
        m_Toast = null;
        if (!shown.Shown) return;
        if (shown is { IsFleeting: true, IsInBox: false }) m_Notifications.Remove(shown);
        shown.WhenGone?.Invoke();
    }

    /// <summary>
    /// Removes the current letter when the scene changes. The new scene shows it again, since letters look different there.
    /// </summary>
    private void HideUntilNextScene()
    {
        if (m_Toast is not { IsLeaving: false }) return;
        Repeat(m_Toast.Notification);
        m_Toast.Destroy();
        Finish(m_Toast.Notification);
    }
}
