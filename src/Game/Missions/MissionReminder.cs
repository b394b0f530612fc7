using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Notices;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Missions;

/// <summary>Tells the player of missions that are done: once by a letter, and in the lobby once after each of them.</summary>
public sealed class MissionReminder : PlayerManager<MissionReminder>
{
    private const int LEVEL_FOR_LOGIN = 2;

    private readonly HashSet<int> m_Told = [];
    private bool m_IsDue = true;

    /// <summary>Whether a reminder is due. It is not any more then.</summary>
    public bool TryTake()
    {
        var isDue = m_IsDue;
        m_IsDue = false;
        return isDue;
    }

    protected override void OnCreate()
    {
        MissionEvents.OnMissionProgressUpdated += Note;
        MissionEvents.OnMissionClaimed += PutAway;
    }

    protected override void OnDestroy()
    {
        MissionEvents.OnMissionProgressUpdated -= Note;
        MissionEvents.OnMissionClaimed -= PutAway;
    }

    private static string IdOf(Mission mission) => $"{mission.MissionType}_{mission.MissionId}";

    private static void PutAway(Mission mission, IReadOnlyList<Prize> rewards) => NotificationManager.Instance.RemoveNotification(IdOf(mission));

    private void Note(Mission mission, long before)
    {
        if (!mission.IsClaimable || !m_Told.Add(mission.MissionId)) return;
        m_IsDue = true;
        // A new player has come for the first time, and knows nothing of missions yet.
        if (mission.Keyword == MissionKeywords.DAILY_LOGIN && UserManager.Instance.Information.Level < LEVEL_FOR_LOGIN) return;
        if (PopupManager.Instance.IsPopupOpen<MissionCollectionPopup>()) return;
        NotificationManager.Instance.EnqueueNotification(new Notification
        {
            ID = IdOf(mission),
            FireTime = TimeManager.Instance.ServerTime,
            Title = mission.TitleText,
            Message = Text.Key("MISSION_COMPLETED_MESSAGE"),
            Icon = width => new Image(mission.Icon, width),
            IsFleeting = true,
            Action = () => Open(mission),
        });
    }

    private static void Open(Mission mission)
    {
        var lists = MissionCollectionManager.Instance;
        PopupManager.Instance.Show(new MissionBoard(lists.ControllerOf(mission) ?? lists.Daily));
    }
}
