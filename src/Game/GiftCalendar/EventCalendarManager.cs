using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Promotions;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.GiftCalendar;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.GiftCalendar;

public static class EventCalendarEvents
{
    /// <summary>
    /// Raised when a day has begun or advanced, when the server has answered an attempt to open a door, and when a calendar has arrived.
    /// </summary>
    public static readonly Event OnCalendarChanged = new();
}

/// <summary>The state of a day's door.</summary>
public enum DayState
{
    Locked,
    Active,
    Completed,
    Claimed,
    Missed,
}

/// <summary>
/// Manages the player's gift calendar. The clock decides which day it is; the tables report the progress of the day's task.
/// </summary>
public sealed class EventCalendarManager : PlayerManager<EventCalendarManager>
{
    private const string EVENT_CALENDAR_SHOWN_ON_START_SAVE_KEY = "eventCalendarShownOnStartSaveKey";

    /// <summary>From this level on, the calendar opens by itself once, unless the player has already found it.</summary>
    private const int LEVEL_TO_INTRODUCE = 3;

    private const float SECONDS_AFTER_MIDNIGHT = 2;

    private long m_Day = -1;
    private readonly Busy m_Asking = new(), m_Claiming = new();
    private bool m_IsQueued;

    /// <summary>The player's gift calendar. Null until they have one.</summary>
    public EventCalendarData? EventCalendarData { get; private set; }

    /// <summary>Whether the calendar has begun and the player has never looked at it.</summary>
    private bool IsUnknown => EventCalendarData is { BonusClaimed: false, Events: [var first, ..] } && Now >= first.StartTime
        && !SaveAndLoadProxy.Instance.LoadBool(EVENT_CALENDAR_SHOWN_ON_START_SAVE_KEY);

    /// <summary>The index of today's day. -1 before the first day and after the last.</summary>
    public int Today => EventCalendarData?.Events.ToList().FindIndex(day => StateOf(day) != DayState.Locked && Now < day.EndTime) ?? -1;

    public int ClaimedDayCount => Count(DayState.Claimed);

    public bool HasClaimableDay => Count(DayState.Completed) > 0;

    /// <summary>How many doors can be opened now, including the golden ones. When those are open, all others stay shut.</summary>
    public int WaitingGifts => EventCalendarData is { BonusClaimed: true } ? 0 : Count(DayState.Completed) + (IsBonusReady ? 1 : 0);

    /// <summary>Whether the golden doors can be opened: the last day is over, and enough other doors are open.</summary>
    public bool IsBonusReady =>
        EventCalendarData is { BonusClaimed: false, Events: [.., var last], Rewards: [var fewest, ..] } && Now >= last.EndTime
            && ClaimedDayCount >= fewest;

    /// <summary>
    /// Whether the player could light another star above the golden doors now. For this they can open doors with waiting gifts, and missed
    /// doors with a key.
    /// </summary>
    public bool CanLightStar => EventCalendarData is { } data && data.Rewards.FirstOrDefault(needed => needed > ClaimedDayCount) is > 0 and var next
        && ClaimedDayCount + Count(DayState.Completed) + Math.Min(Count(DayState.Missed), KeyForSale is null ? Keys : long.MaxValue) >= next;

    /// <summary>
    /// Whether the player can still light another star. Unlike <see cref="CanLightStar"/>, this also counts the days to come.
    /// </summary>
    public bool CanReachStar => EventCalendarData is { } data && data.Rewards.FirstOrDefault(needed => needed > ClaimedDayCount) is > 0 and var next
        && data.Events.Count - Count(DayState.Missed) + Math.Min(Count(DayState.Missed), KeyForSale is null ? Keys : long.MaxValue) >= next;

    public long Keys => EventCalendarData is { } data ? InventoryManager.Instance.GetInventoryAmount(data.ItemId) : 0;

    /// <summary>The key that the merchant sells; null if he has none.</summary>
    public ShopProduct? KeyForSale => EventCalendarData is { } data ? ShopManager.Instance.GetProductByPackageId(data.PackageId) : null;

    /// <summary>A number that changes with each day, even after the calendar's last day.</summary>
    private long Day => DaysOver > 0 ? -1 - DaysOver : Today;

    /// <summary>How many days have begun since the calendar's last day ended.</summary>
    private long DaysOver => EventCalendarData is { Events: [.., var last] } && Now >= last.EndTime ? 1 + PlayerDays.Since(last.EndTime) : 0;

    private static long Now => TimeManager.Instance.GetLongServerTimeSeconds();

    public static DayState StateOf(EventCalendarEvent day) =>
        day.IsClaimed ? DayState.Claimed
            : Now < day.StartTime ? DayState.Locked
            : day.Progress >= day.Target ? DayState.Completed
            : Now >= day.EndTime ? DayState.Missed
            : DayState.Active;

    /// <summary>
    /// Opens the door of a day and returns the gifts behind it. Returns null if the door stays shut. In that case the player has been told
    /// why, or another door is already being opened.
    /// </summary>
    public async Task<IReadOnlyList<Reward>?> ClaimCalendarDay(EventCalendarEvent day)
    {
        if (m_Claiming.IsOn) return null;
        var reply = await m_Claiming.During(() => ExternalCommunicationManager.Instance.Ask(
            new ClaimGiftCalendarDay { GiftCalendarEventId = day.GiftCalendarEventId, CalendarId = EventCalendarData?.GiftCalendarId ?? 0 }));
        if (IsDestroyed || !reply.IsResult(out var claimed)) return null;
        // The calendar may have been loaded again in the meantime.
        if (claimed.Success && Find(day.GiftCalendarEventId) is { } open)
        {
            open.IsClaimed = true;
            DoorNotices.Withdraw(open);
        }
        AnnounceBonus();
        return Show(claimed.Success, claimed.Rewards);
    }

    /// <summary>Buys a key for a missed day and opens its door with it. Returns null if that failed.</summary>
    public async Task<IReadOnlyList<Reward>?> PurchaseSkippedDay(EventCalendarEvent day) =>
        KeyForSale is { } key && await ShopManager.Instance.PurchaseForUse(key, nameof(EventCalendarPopup), static () => true)
            ? await ClaimCalendarDay(day)
            : null;

    /// <summary>
    /// Opens the golden doors and returns the gifts behind them. Returns null if the doors stay shut. In that case the player has been told
    /// why, or another door is already being opened.
    /// </summary>
    public async Task<IReadOnlyList<Reward>?> ClaimBonusReward()
    {
        if (m_Claiming.IsOn) return null;
        var reply = await m_Claiming.During(() => ExternalCommunicationManager.Instance.Ask(new ClaimGiftCalendarBonus()));
        if (IsDestroyed || !reply.IsResult(out var claimed)) return null;
        if (EventCalendarData is { } data)
        {
            data.BonusClaimed |= claimed.Success;
            if (data.BonusClaimed)
            {
                DoorNotices.Withdraw(data);
                _ = Ask();
            }
        }
        return Show(claimed.Success, claimed.Rewards);
    }

    internal void Apply(EventCalendarData calendar)
    {
        // The next calendar may have begun, or the answer about the open golden doors may have been lost.
        if (EventCalendarData is { } old && (calendar.GiftCalendarId != old.GiftCalendarId || calendar.BonusClaimed)) DoorNotices.Withdraw(old);
        // The answer about another open door may have been lost, too.
        foreach (var open in calendar.Events.Where(static day => day.IsClaimed)) DoorNotices.Withdraw(open);
        EventCalendarData = calendar;
        ShopManager.Instance.SetKeyIn(calendar.PackageId, () => calendar.ItemId);
        m_Day = Day;
        EventCalendarEvents.OnCalendarChanged.Raise();
        AnnounceBonus();
        Introduce();
    }

    protected override void OnCreate()
    {
        ExternalCommunicationManager.Instance.Listen<GiftCalendarInfo>(CatchUp);
        Hear(LoadEvents.OnGameDataRead, data => _ = Ask());
        Hear(TimeEvents.OnSecondPassed, FollowClock);
        Hear(DealEvents.OnDealsShown, Introduce);
        HearAny(UserEvents.OnLevelChanged, Begin);
        Hear(PopupEvents.OnPopupOpened, RecordVisit);
        GamesController.Instance.Listen<GiftCalendarProgress>(GiftCalendarProgress.COMMAND, SetProgress);
    }

    private EventCalendarEvent? Find(int id) => EventCalendarData?.Events.FirstOrDefault(day => day.GiftCalendarEventId == id);
    private int Count(DayState state) => EventCalendarData?.Events.Count(day => StateOf(day) == state) ?? 0;

    private List<Reward>? Show(bool isOpen, IReadOnlyList<Prize> prizes)
    {
        EventCalendarEvents.OnCalendarChanged.Raise();
        if (isOpen) return [.. prizes.Select(static prize => Reward.Of(prize, Text.Key("CALENDAR_REWARD_CLAIMED_SUCCESFULLY")))];
        PopupManager.Instance.ShowMessage(Text.Key("CALENDAR_FAILED_TITLE"), Text.Key("EVENT_CALENDAR_UNAVAILABLE"));
        // The calendar is out of date: the player may have opened the door on another device.
        _ = Ask();
        return null;
    }

    /// <summary>Remembers that the player has seen the calendar.</summary>
    private static void RecordVisit(BasePopup popup)
    {
        if (popup is EventCalendarPopup) SaveAndLoadProxy.Instance.SaveBool(EVENT_CALENDAR_SHOWN_ON_START_SAVE_KEY, true);
    }

    /// <summary>Fetches the first calendar when the player has reached its level.</summary>
    private void Begin()
    {
        if (EventCalendarData is null) _ = Ask();
    }

    private async Task Ask()
    {
        if (m_Asking.IsOn) return;
        var reply = await m_Asking.During(() => ExternalCommunicationManager.Instance.Ask(new GetGiftCalendar()));
        if (!IsDestroyed && reply.IsResult(out var result) && result.Calendar is { } calendar) Apply(calendar);
    }

    /// <summary>Opens the calendar in the lobby after a log-in that brings no other news.</summary>
    private void Introduce()
    {
        if (m_IsQueued || !IsUnknown || !DealManager.Instance.ShownOnStartup || UserManager.Instance.Information.Level < LEVEL_TO_INTRODUCE) return;
        m_IsQueued = true;
        PopupManager.Instance.EnqueuePopup(() =>
        {
            m_IsQueued = false;
            if (IsUnknown) PopupManager.Instance.Show<EventCalendarPopup>();
        }, Arrival.Introduction);
    }

    private void FollowClock()
    {
        if (EventCalendarData is null || Day == m_Day) return;
        m_Day = Day;
        // Some days after the calendar's last day, the server begins a new calendar. The game's clock may be a little ahead, and the server
        // would then still answer with the old one.
        if (DaysOver > 0) this.DelayedAction(() => _ = Ask(), SECONDS_AFTER_MIDNIGHT);
        EventCalendarEvents.OnCalendarChanged.Raise();
    }

    /// <summary>
    /// Applies the calendar after messages may have been lost, and announces doors that the player has earned in the meantime.
    /// </summary>
    private void CatchUp(GiftCalendarInfo result)
    {
        if (result.Calendar is not { } calendar) return;
        // A table may have reported a later hand before this answer arrived. Only the server knows, so it is asked.
        if (calendar.Events.Any(day => new Headway(Find(day.GiftCalendarEventId)?.Progress ?? 0).IsAheadOf(new(day.Progress))))
        {
            _ = Ask();
            return;
        }
        int[] locked = [.. (EventCalendarData?.Events ?? []).Where(static day => day.Progress < day.Target).Select(static day => day.GiftCalendarEventId)];
        Apply(calendar);
        foreach (var day in calendar.Events)
            if (StateOf(day) == DayState.Completed && locked.Contains(day.GiftCalendarEventId)) DoorNotices.Announce(day);
    }

    private void SetProgress(BaseGame game, GiftCalendarProgress result)
    {
        if (Find(result.missionId) is not { } day) return;
        if (!new Headway(result.value).IsAheadOf(new(day.Progress))) return;
        var wasDone = day.Progress >= day.Target;
        (day.Progress, day.CountedTemplateIds) = (result.value, result.countedTemplateIds);
        EventCalendarEvents.OnCalendarChanged.Raise();
        if (!wasDone && day.Progress >= day.Target) DoorNotices.Announce(day);
    }

    private void AnnounceBonus()
    {
        if (IsBonusReady) DoorNotices.Announce(EventCalendarData!);
    }
}
