using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.Game.Reminders;

/// <summary>
/// Reminds players who are using another window of what is ready in the game. When the game ends, the system takes over the planned reminders.
/// </summary>
public sealed class LocalNotificationsManager : PlayerManager<LocalNotificationsManager>
{
    private readonly List<Reminder> m_Planned = [];
    private bool m_IsAway;
    private bool m_IsExcluded;

    /// <summary>Whether the player has reached the lobby or a table. Before that, the data for new reminders is missing.</summary>
    private bool m_HasArrived;

    public IReadOnlyList<Reminder> Planned => m_Planned;

    public static bool IsLocalNotificationEnabled(NotificationType type) =>
        LocalNotificationsSetting.All.Any(setting => setting.Enabled && setting.Types.Contains(type));

    public void ClearAllNotifications() => m_Planned.Clear();

    protected override void OnCreate()
    {
        Hear(TimeEvents.OnSecondPassed, WatchWindow);
        Hear(LoadEvents.OnMainFadeOutCompleted, Arrive);
        Hear(UserEvents.OnBreakKnown, HandleBreak);
        Hear(Stage.Current.Quitting, LeaveToSystem);
    }

    /// <summary>
    /// Ends the reminders that the last game has left to the system. Also lets <see cref="WatchWindow"/> plan new ones if the game has restarted
    /// in the background.
    /// </summary>
    private void Arrive()
    {
        (m_HasArrived, m_IsAway) = (true, false);
        Stage.Current.Host.LeaveNotices([]);
    }

    /// <summary>Deletes the reminders of a player who takes a break from the game.</summary>
    private void HandleBreak(bool isExcluded)
    {
        m_IsExcluded = isExcluded;
        if (!isExcluded) return;
        ClearAllNotifications();
        Stage.Current.Host.LeaveNotices([]);
    }

    private void WatchWindow()
    {
        var isAway = Stage.Current.Host.IsInBackground;
        if (isAway != m_IsAway)
        {
            m_IsAway = isAway;
            if (isAway) Plan();
            else ClearAllNotifications();
        }
        if (isAway) ShowDue();
    }

    private void ShowDue()
    {
        foreach (var reminder in m_Planned.FindAll(static reminder => reminder.FireTime <= Stage.Current.Host.Clock))
        {
            Log.Info($"Reminder: {reminder.Title} {reminder.Message}");
            Stage.Current.Host.ShowNotice(reminder.Title, reminder.Message, reminder.Picture);
            m_Planned.Remove(reminder);
        }
    }

    private void Plan()
    {
        m_Planned.Clear();
        foreach (var (type, seconds) in Features.Bring(static feature => feature.ToComeBackFor))
            if (!m_IsExcluded && IsLocalNotificationEnabled(type)) m_Planned.Add(new Reminder(type, Stage.Current.Host.Clock + Math.Floor(seconds)));
    }

    private void LeaveToSystem()
    {
        // If the player closes the game while it still loads, the reminders of the last game stay.
        if (!m_HasArrived) return;
        // If the player closes the game from another window, a new plan would repeat reminders that have been shown there.
        if (!m_IsAway) Plan();
        Stage.Current.Host.LeaveNotices(
        [
            .. m_Planned.OrderBy(static reminder => reminder.FireTime)
                .Select(static reminder => new LeftNotice(reminder.FireTime, reminder.Title, reminder.Message, reminder.Picture, reminder.Latest)),
        ]);
    }
}
