using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.GiftCalendar;

/// <summary>A day of the gift calendar: what is to be done at the tables, and until when.</summary>
public sealed class EventCalendarEvent : HttpRecord
{
    public int GiftCalendarEventId;

    /// <summary>A key of the texts; its AMOUNT is the target.</summary>
    public string Title = "";

    /// <summary>To the tables where the day's task can be done.</summary>
    public string Way = "";
    public long Progress;
    public long Target;
    public bool IsClaimed;

    /// <summary>Server seconds; the end is the first second after the day.</summary>
    public long StartTime;
    public long EndTime;
    public bool IsSpecialEvent;

    /// <summary>Kinds of tables that have counted and don't any more, where the task asks for different ones.</summary>
    public IReadOnlyList<int> CountedTemplateIds = [];

    protected override void Fields(JsonKeys keys)
    {
        GiftCalendarEventId = keys.Int("giftCalendarEventId", GiftCalendarEventId);
        Title = keys.Text("title", Title);
        Way = keys.Text("actionFunction", Way, unless: "");
        Progress = keys.Long("progress", Progress);
        Target = keys.Long("target", Target);
        IsClaimed = keys.Bool("isClaimed", IsClaimed);
        StartTime = keys.Long("startTime", StartTime);
        EndTime = keys.Long("endTime", EndTime);
        IsSpecialEvent = keys.Bool("isSpecialEvent", IsSpecialEvent);
        CountedTemplateIds = keys.Ints("countedTemplateIds", CountedTemplateIds);
    }
}

public sealed class EventCalendarData : HttpRecord
{
    public int GiftCalendarId;
    public bool BonusClaimed;

    /// <summary>The thing that opens the door of a day that was missed.</summary>
    public int ItemId;

    /// <summary>In which the merchant sells one of them.</summary>
    public int PackageId;

    /// <summary>From so many opened doors on the last gift is larger.</summary>
    public IReadOnlyList<int> Rewards = [];

    /// <summary>The days in their order.</summary>
    public IReadOnlyList<EventCalendarEvent> Events = [];

    protected override void Fields(JsonKeys keys)
    {
        GiftCalendarId = keys.Int("giftCalendarId", GiftCalendarId);
        BonusClaimed = keys.Bool("bonusClaimed", BonusClaimed);
        ItemId = keys.Int("itemId", ItemId);
        PackageId = keys.Int("packageId", PackageId);
        Rewards = keys.Ints("rewards", Rewards);
        Events = keys.List("events", Events);
    }
}

public sealed class GetGiftCalendar : HttpRequest<GiftCalendarInfo>
{
    public override string Path => "gift-calendar/info";
}

public sealed class GiftCalendarInfo : HttpResult
{
    /// <summary>Null for who has no calendar yet.</summary>
    public EventCalendarData? Calendar;

    public override string Name => "GiftCalendarInfo";

    protected override void Fields(JsonKeys keys) => Calendar = keys.Record("calendar", Calendar);
}

/// <summary>Opens the door of a day.</summary>
public sealed class ClaimGiftCalendarDay : HttpRequest<GiftCalendarClaimed>
{
    public int GiftCalendarEventId;
    public int CalendarId;

    public override string Path => "gift-calendar/claim";

    protected override void Fields(JsonKeys keys) =>
        (GiftCalendarEventId, CalendarId) = (keys.Int("giftCalendarEventId", GiftCalendarEventId), keys.Int("calendarId", CalendarId));
}

/// <summary>What was behind a door. A refusal has none of it.</summary>
public sealed class GiftCalendarClaimed : HttpResult
{
    public int GiftCalendarEventId;
    public bool Success;
    public string Message = "";
    public IReadOnlyList<Prize> Rewards = [];

    public override string Name => "GiftCalendarClaim";

    protected override void Fields(JsonKeys keys)
    {
        GiftCalendarEventId = keys.Int("giftCalendarEventId", GiftCalendarEventId);
        Success = keys.Bool("success", Success);
        Message = keys.Text("message", Message);
        Rewards = keys.List("rewards", Rewards);
    }
}

/// <summary>Opens the golden doors, once the last day is over.</summary>
public sealed class ClaimGiftCalendarBonus : HttpRequest<GiftCalendarBonusClaimed>
{
    public override string Path => "gift-calendar/claim-bonus-reward";
}

public sealed class GiftCalendarBonusClaimed : HttpResult
{
    public int GiftCalendarId;
    public bool Success;
    public string Message = "";
    public IReadOnlyList<Prize> Rewards = [];

    public override string Name => "GiftCalendarClaimBonusReward";

    protected override void Fields(JsonKeys keys)
    {
        GiftCalendarId = keys.Int("giftCalendarId", GiftCalendarId);
        Success = keys.Bool("success", Success);
        Message = keys.Text("message", Message);
        Rewards = keys.List("rewards", Rewards);
    }
}

/// <summary>Told at a table when a hand has counted for a day.</summary>
public sealed class GiftCalendarProgress : SocketRecord
{
    public const string COMMAND = "GiftCalendarMissionProgress";

    /// <summary>The day.</summary>
    public int missionId = -1;

    /// <summary>All that counts so far.</summary>
    public long value;

    /// <inheritdoc cref="EventCalendarEvent.CountedTemplateIds"/>
    public List<int> countedTemplateIds = [];

    protected override void Fields(SocketKeys keys) =>
        (missionId, value, countedTemplateIds) =
            (keys.Int("missionId", missionId), keys.Long("value", value), keys.Ints("countedTemplateIds", countedTemplateIds));
}
