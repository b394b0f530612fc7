using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Notices;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;
using Quillfern.Protocol.GiftCalendar;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.GiftCalendar;

public static class EventCalendarEvents
{
    /// <summary>A day has begun or counts more, a door has been opened, or a new calendar is there.</summary>
    public static Action? OnCalendarChanged;
}

/// <summary>How a day stands.</summary>
public enum DayState
{
    Locked,
    Active,
    Completed,
    Claimed,
    Missed,
}

/// <summary>Knows the player's gift calendar. Which day it is follows from the clock; what counts comes from the tables.</summary>
public sealed class EventCalendarManager : PlayerManager<EventCalendarManager>
{
    private const float TOAST_SECONDS = 4;

    private int m_Today = -1;
    private bool m_IsAsking;

    /// <summary>Null for who has none yet.</summary>
    public EventCalendarData? EventCalendarData { get; private set; }

    /// <summary>From 0 on; -1 when no day is today's.</summary>
    public int Today => EventCalendarData?.Events.ToList().FindIndex(day => StateOf(day) != DayState.Locked && Now < day.EndTime) ?? -1;

    public int ClaimedDayCount => Count(DayState.Claimed);

    public bool HasClaimableDay => Count(DayState.Completed) > 0;

    /// <summary>The last day is over, and enough doors are open for the golden ones.</summary>
    public bool IsBonusReady => EventCalendarData is { BonusClaimed: false, Events: [.., var last] } data && Now >= last.EndTime && ClaimedDayCount >= data.Rewards.FirstOrDefault();

    /// <summary>With the gifts that still stand at doors, and with the player's keys, another star would shine over the golden doors.</summary>
    public bool CanLightStar => EventCalendarData is { } data && data.Rewards.FirstOrDefault(needed => needed > ClaimedDayCount) is > 0 and var next
        && ClaimedDayCount + Count(DayState.Completed) + Math.Min(Count(DayState.Missed), Keys) >= next;

    public long Keys => EventCalendarData is { } data ? InventoryManager.Instance.GetInventoryAmount(data.ItemId) : 0;

    private static long Now => TimeManager.Instance.GetLongServerTimeSeconds();

    public static DayState StateOf(EventCalendarEvent day) =>
        day.IsClaimed ? DayState.Claimed : Now < day.StartTime ? DayState.Locked : day.Progress >= day.Target ? DayState.Completed : Now >= day.EndTime ? DayState.Missed : DayState.Active;

    /// <summary>What was behind the door; null when it stayed shut. The player has been told why by then.</summary>
    public async Task<IReadOnlyList<Reward>?> ClaimCalendarDay(EventCalendarEvent day)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(
            new ClaimGiftCalendarDay { GiftCalendarEventId = day.GiftCalendarEventId, CalendarId = EventCalendarData?.GiftCalendarId ?? 0 });
        if (IsDestroyed || !reply.IsResult(out var claimed)) return null;
        day.IsClaimed |= claimed.Success;
        return Show(claimed.Success, claimed.Rewards);
    }

    /// <inheritdoc cref="ClaimCalendarDay"/>
    public async Task<IReadOnlyList<Reward>?> ClaimBonusReward()
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new ClaimGiftCalendarBonus());
        if (IsDestroyed || !reply.IsResult(out var claimed)) return null;
        if (EventCalendarData is { } data) data.BonusClaimed |= claimed.Success;
        return Show(claimed.Success, claimed.Rewards);
    }

    internal void Take(EventCalendarData? calendar)
    {
        EventCalendarData = calendar;
        m_Today = Today;
        EventCalendarEvents.OnCalendarChanged.Raise();
    }

    protected override void OnCreate()
    {
        LoadEvents.OnGameDataRead += Load;
        TimeEvents.OnSecondPassed += FollowClock;
        UserEvents.OnLevelChanged += Begin;
        GamesController.Instance.Listen<GiftCalendarProgress>(GiftCalendarProgress.COMMAND, SetProgress);
    }

    protected override void OnDestroy()
    {
        LoadEvents.OnGameDataRead -= Load;
        TimeEvents.OnSecondPassed -= FollowClock;
        UserEvents.OnLevelChanged -= Begin;
    }

    private int Count(DayState state) => EventCalendarData?.Events.Count(day => StateOf(day) == state) ?? 0;

    private static List<Reward>? Show(bool isOpen, IReadOnlyList<Prize> prizes)
    {
        EventCalendarEvents.OnCalendarChanged.Raise();
        if (isOpen) return [.. prizes.Select(static prize => Reward.Of(prize, Text.Key("CALENDAR_REWARD")))];
        PopupManager.Instance.Show(new MessagePopupParams { Title = Text.Key("CALENDAR_FAILED_TITLE"), Message = Text.Key("CALENDAR_FAILED_MESSAGE") });
        return null;
    }

    private void Load(GameData data) => Ask();

    /// <summary>The first calendar comes with a level.</summary>
    private void Begin(int level, int before)
    {
        if (EventCalendarData is null) Ask();
    }

    private async void Ask()
    {
        if (m_IsAsking) return;
        m_IsAsking = true;
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetGiftCalendar());
        m_IsAsking = false;
        if (!IsDestroyed && reply.IsResult(out var told)) Take(told.Calendar);
    }

    private void FollowClock()
    {
        if (EventCalendarData is null || Today == m_Today) return;
        m_Today = Today;
        // After the last day there may be a new lane.
        if (m_Today < 0) Ask();
        EventCalendarEvents.OnCalendarChanged.Raise();
    }

    private void SetProgress(BaseGame game, GiftCalendarProgress told)
    {
        if (EventCalendarData?.Events.FirstOrDefault(day => day.GiftCalendarEventId == told.missionId) is not { } day || told.value <= day.Progress) return;
        var wasDone = day.Progress >= day.Target;
        day.Progress = told.value;
        EventCalendarEvents.OnCalendarChanged.Raise();
        if (!wasDone && day.Progress >= day.Target) Announce(day);
    }

    private static void Announce(EventCalendarEvent day) => NotificationManager.Instance.EnqueueNotification(new()
    {
        ID = $"calendar{day.GiftCalendarEventId}",
        Title = Text.Key("CALENDAR_DONE"),
        Message = Text.Key("CALENDAR_GIFT_WAITS"),
        Icon = static size => new Image("calendar/gift", size),
        Action = static () => PopupManager.Instance.Show<EventCalendarPopup>(),
        DisplayTime = TOAST_SECONDS,
        IsFleeting = true,
    });
}
