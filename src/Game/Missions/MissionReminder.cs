using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>
/// Reminds the player to claim finished missions: by a letter or, in the lobby, by a hint at the notice board, whichever comes first. Players
/// who have just read the notice board need neither. If several missions of a list are finished at the same time, only the one with the most
/// points gets a letter.
/// </summary>
public sealed class MissionReminder : PlayerManager<MissionReminder>, IUpdate
{
    private const int LEVEL_FOR_LOGIN = 2;
    private const float SECONDS_SHOWN = 4;

    /// <summary>The finished missions of which the player has been reminded, as long as they can be claimed.</summary>
    private readonly List<Mission> m_Told = [];

    /// <summary>Finished missions that may still get a letter.</summary>
    private readonly List<Mission> m_Done = [];
    private double m_Since;

    /// <summary>
    /// Whether the notice board should show its hint: once after each start, and again when another mission has been finished.
    /// </summary>
    public bool IsReminderDue { get; private set; } = true;

    /// <summary>Called when the player can read the hint, or has read the notice board. The letters then stay in the letter box.</summary>
    public void RecordReminder()
    {
        IsReminderDue = false;
        foreach (var mission in m_Told) NotificationManager.Instance.GetNotification(IdOf(mission))?.Shown = true;
    }

    public void Update()
    {
        if (m_Done.Count == 0 || Stage.Current.Time.Real - m_Since < MissionNotes.GATHERS) return;
        foreach (var list in m_Done.Where(IsOpen).GroupBy(MissionCollectionManager.Instance.ControllerOf))
        {
            // Several missions at once that bring no points aren't worth a letter.
            if (list.Key is not ManiaMissionController && list.Count() > 1 && list.All(static mission => PointsOf(mission) == 0)) continue;
            // The gifts of a mania get better from one mission to the next.
            var sign = list.Key is ManiaMissionController ? -1 : 1;
            Write(list.OrderByDescending(PointsOf).ThenBy(mission => sign * mission.DisplayOrder).First());
        }
        m_Done.Clear();
    }

    protected override void OnCreate()
    {
        Hear(MissionEvents.OnMissionProgressUpdated, (mission, _) => Record(mission));
        Hear(MissionEvents.OnMissionsRefreshed, RecordAll);
        Hear(MissionEvents.OnListsChanged, () =>
        {
            foreach (var mania in ManiaMissions.Instance.Controllers) RecordAll(mania);
        });
        Hear(MissionEvents.OnClaimablesChanged, Forget);
        Hear(TimeEvents.OnSecondPassed, Forget);
        Hear(PopupEvents.OnPopupClosed, closed =>
        {
            if (closed is MissionCollectionPopup) RecordReminder();
        });
        Hear(UserEvents.OnLevelChanged, (_, before) =>
        {
            if (before < LEVEL_FOR_LOGIN) CatchUp();
        });
    }

    private static string IdOf(Mission mission) => $"{mission.MissionType}_{mission.MissionId}";

    /// <summary>
    /// Whether the mission can be claimed now. When its time is over, the server pays the reward without a claim. The list may have been
    /// fetched again since the mission was finished, so this looks for the mission's present state.
    /// </summary>
    private static bool IsOpen(Mission mission) =>
        (mission.EndTime == 0 || TimeManager.Instance.GetLongServerTimeSeconds() < mission.EndTime)
            && MissionCollectionManager.Instance.ControllerOf(mission)?.GetMission(mission.MissionId) is { IsClaimable: true };

    /// <summary>
    /// Forgets missions that can't be claimed any more, and removes their letters. If a hunt is replayed, the player is reminded of its
    /// missions again.
    /// </summary>
    private void Forget()
    {
        foreach (var mission in m_Told.FindAll(static mission => !IsOpen(mission)))
        {
            m_Told.Remove(mission);
            NotificationManager.Instance.RemoveNotification(IdOf(mission));
        }
    }

    /// <summary>
    /// Announces the finished log-in mission to a new player who has reached the next level. Before that level, <see cref="Record"/>
    /// ignores this mission.
    /// </summary>
    private void CatchUp()
    {
        foreach (var mission in MissionCollectionManager.Instance.Daily.Missions.Where(static mission =>
            mission.Keyword == MissionKeywords.DAILY_LOGIN)) Record(mission);
    }

    /// <summary>Reminds the player of missions that were finished already when the game fetched them.</summary>
    private void RecordAll(MissionController list)
    {
        foreach (var mission in list.Missions) Record(mission);
    }

    private void Record(Mission mission)
    {
        // At their first log-in, new players know nothing of missions yet.
        if (mission.Keyword == MissionKeywords.DAILY_LOGIN && UserManager.Instance.Information.Level < LEVEL_FOR_LOGIN) return;
        if (!IsOpen(mission) || m_Told.Exists(told => told.MissionId == mission.MissionId)) return;
        m_Told.Add(mission);
        IsReminderDue = true;
        if (MissionNotes.AnnouncesEnd(mission)) return;
        if (m_Done.Count == 0) m_Since = Stage.Current.Time.Real;
        m_Done.Add(mission);
    }

    private static long PointsOf(Mission mission) =>
        mission.Rewards.Where(static reward => reward.Type == MissionRewards.ACTIVITY_POINTS).Sum(static reward => reward.Value);

    private void Write(Mission mission)
    {
        var isMania = mission.ManiaID > 0;
        NotificationManager.Instance.EnqueueNotification(new Notification
        {
            ID = IdOf(mission),
            FireTime = TimeManager.Instance.ServerTime,
            Title = isMania ? Text.MarkedBy(() => $"#{mission.ManiaID} - {mission.TitleText}") : mission.TitleText,
            Message = mission.DescriptionText,
            DisplayTime = SECONDS_SHOWN,
            // Each mission of a mania has a single gift, so the letter shows this gift.
            Icon = isMania && mission.Rewards is [var gift, ..] ? width => new Image(MissionLook.IconOf(gift), width) : Notification.Ticked(mission.Icon),
            IsFleeting = true,
            IsInBox = true,
            Action = () => Open(mission),
            WhenGone = () => IsReminderDue = false,
            Buttons =
            [
                new(Text.Key("MISSION_CLAIM"), "ui/btn_orange_small", () =>
                {
                    NotificationManager.Instance.RemoveNotification(IdOf(mission));
                    Open(mission);
                }),
            ],
        });
    }

    private static void Open(Mission mission)
    {
        var list = MissionCollectionManager.Instance.ControllerOf(mission) ?? MissionCollectionManager.Instance.Daily;
        PopupManager.Instance.Show(new MissionBoard(list, list.GetMission(mission.MissionId)));
    }
}
