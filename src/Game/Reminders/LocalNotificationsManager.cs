using System.Text.Json.Nodes;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;

namespace Quillfern.Game.Reminders;

/// <summary>
/// Reminds players who are using another window of what is ready in the game. The planned reminders are also written to a file, so that
/// another program can show them after the game has been closed. They are deleted when the player returns to the game.
/// </summary>
public sealed class LocalNotificationsManager : PlayerManager<LocalNotificationsManager>
{
    private const string FILE = "reminders.json";

    private readonly List<Reminder> m_Planned = [];
    private bool m_IsAway;
    private bool m_IsExcluded;

    public IReadOnlyList<Reminder> Planned => m_Planned;

    private static string BookFile => Path.Combine(Stage.Current.Host.DataFolder, FILE);

    public static bool IsLocalNotificationEnabled(NotificationType type) =>
        LocalNotificationsSetting.All.Any(setting => setting.Enabled && setting.Types.Contains(type));

    public void ClearAllNotifications()
    {
        m_Planned.Clear();
        Write();
    }

    protected override void OnCreate()
    {
        Hear(TimeEvents.OnSecondPassed, WatchWindow);
        Hear(LoadEvents.OnMainFadeOutCompleted, Reschedule);
        Hear(UserEvents.OnBreakKnown, HandleBreak);
        Hear(Stage.Current.Quitting, Plan);
    }

    /// <summary>
    /// Deletes the reminders that the previous run has left, since the player is back. If the game has restarted in the background, it then
    /// plans new reminders.
    /// </summary>
    private void Reschedule()
    {
        m_IsAway = false;
        if (File.Exists(BookFile)) ClearAllNotifications();
    }

    /// <summary>Deletes the reminders of a player who takes a break from the game.</summary>
    private void HandleBreak(bool isExcluded)
    {
        m_IsExcluded = isExcluded;
        if (isExcluded) ClearAllNotifications();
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
        var due = m_Planned.FindAll(static reminder => reminder.FireTime <= Stage.Current.Host.Clock);
        if (due.Count == 0) return;
        foreach (var reminder in due)
        {
            Log.Info($"Reminder: {reminder.Title} {reminder.Message}");
            Stage.Current.Host.ShowNotice(reminder.Title, reminder.Message);
            m_Planned.Remove(reminder);
        }
        Write();
    }

    private void Plan()
    {
        m_Planned.Clear();
        foreach (var (type, seconds) in Features.Bring(static feature => feature.ToComeBackFor))
            if (!m_IsExcluded && IsLocalNotificationEnabled(type)) m_Planned.Add(new Reminder(type, Stage.Current.Host.Clock + Math.Floor(seconds)));
        Write();
    }

    private void Write()
    {
        try
        {
            File.WriteAllText(BookFile, new JsonArray([.. m_Planned.Select(static reminder => reminder.ToJson())]).ToJsonString());
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The reminders can't be saved: {fault.Message}");
        }
    }
}
