using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.GiftCalendar;

/// <summary>
/// A day of the gift calendar. Its door opens when the player has completed a task at the tables. The door of a missed day opens with a
/// key.
/// </summary>
public sealed class EventCalendarEvent : HttpRecord
{
    public int GiftCalendarEventId;

    /// <summary>The key of the task's text. In this text, AMOUNT is replaced by the target.</summary>
    public string Title = "";

    /// <summary>The name of the destination that leads to the tables where the task counts.</summary>
    public string Way = "";
    public long Progress;
    public long Target;
    public bool IsClaimed;

    /// <summary>The first second of the day, in server seconds. The end time is the first second after the day.</summary>
    public long StartTime;
    public long EndTime;
    public bool IsSpecialEvent;

    /// <summary>The name of the door's colour, such as "Magenta"; empty for the usual one.</summary>
    public string Colour = "";

    /// <summary>For a task that asks for different kinds of tables: the kinds that have counted already.</summary>
    public IReadOnlyList<int> CountedTemplateIds = [];

    /// <summary>The addresses of the pictures of the day's gift, before and after it is opened; empty for the usual ones.</summary>
    public string GiftPicture = "", OpenGiftPicture = "";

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
        Colour = keys.Text("color", Colour, unless: "");
        // Without a colour, the day's identifier names it.
        if (Colour.Length == 0) Colour = keys.Text("identifier", Colour, unless: "");
        CountedTemplateIds = keys.Ints("countedTemplateIds", CountedTemplateIds);
        GiftPicture = keys.Text("giftIconUrl", GiftPicture, unless: "");
        OpenGiftPicture = keys.Text("giftOpenedIconUrl", OpenGiftPicture, unless: "");
    }
}

public sealed class EventCalendarData : HttpRecord
{
    public int GiftCalendarId;
    public bool BonusClaimed;

    /// <summary>The item that opens the door of a missed day.</summary>
    public int ItemId;

    /// <summary>The merchant's package that contains one such item.</summary>
    public int PackageId;

    /// <summary>How many doors must be open for each larger gift after the last day, in ascending order.</summary>
    public IReadOnlyList<int> Rewards = [];

    /// <summary>The name of the evening's colour, such as "Magenta"; empty for the usual one.</summary>
    public string Colour = "";

    /// <summary>The addresses of the pictures at the ends of the sign, and of a picture that replaces its words; empty for none.</summary>
    public string LeftPicture = "", RightPicture = "", Logo = "";

    /// <summary>
    /// The key of the words at the golden doors; empty for none. In this text, AMOUNT is replaced by the number of doors for the richest gift.
    /// </summary>
    public string BonusText = "";

    /// <summary>The addresses of the pictures of the gift behind the golden doors, before and after it is opened; empty for the usual ones.</summary>
    public string BonusPicture = "", OpenBonusPicture = "";

    /// <summary>The days in order.</summary>
    public IReadOnlyList<EventCalendarEvent> Events = [];

    protected override void Fields(JsonKeys keys)
    {
        GiftCalendarId = keys.Int("giftCalendarId", GiftCalendarId);
        BonusClaimed = keys.Bool("bonusClaimed", BonusClaimed);
        ItemId = keys.Int("itemId", ItemId);
        PackageId = keys.Int("packageId", PackageId);
        Rewards = [.. keys.Ints("rewards", Rewards).Order()];
        Colour = keys.Text("backgroundColor", Colour, unless: "");
        if (Colour.Length == 0) Colour = keys.Text("claimTextColor", Colour, unless: "");
        LeftPicture = keys.Text("titleImageLeft", LeftPicture, unless: "");
        RightPicture = keys.Text("titleImageRight", RightPicture, unless: "");
        Logo = keys.Text("iconUrl", Logo, unless: "");
        BonusText = keys.Text("bonusClaimedText", BonusText, unless: "");
        BonusPicture = keys.Text("extraBonusRewardImage", BonusPicture, unless: "");
        if (BonusPicture.Length == 0) BonusPicture = keys.Text("bonusRewardImageUrl", BonusPicture, unless: "");
        OpenBonusPicture = keys.Text("bottomLeftImageUrl", OpenBonusPicture, unless: "");
        Events = keys.List("events", Events);
    }
}

public sealed class GetGiftCalendar : HttpRequest<GiftCalendarInfo>
{
    public override string Path => "gift-calendar/info";

    /// <summary>The game always fetches the calendar by itself.</summary>
    public override Delivery Delivery => Delivery.Renewal;
}

public sealed class GiftCalendarInfo : HttpResult
{
    /// <summary>The player's calendar; null if they have none yet.</summary>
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

/// <summary>The answer to <see cref="ClaimGiftCalendarDay"/>. If the door can't be opened, there are no rewards.</summary>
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

/// <summary>Collects the gift behind the golden doors, which open after the last day.</summary>
public sealed class ClaimGiftCalendarBonus : HttpRequest<GiftCalendarBonusClaimed>
{
    public override string Path => "gift-calendar/claim-bonus-reward";

    protected override void Fields(JsonKeys keys) => keys.Bool("onlyCheckPreviousCalendar", false);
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

/// <summary>Sent at a table when a hand has counted for the task of a day.</summary>
public sealed class GiftCalendarProgress : SocketRecord
{
    public const string COMMAND = "GiftCalendarMissionProgress";

    /// <summary>The number of the day whose task has advanced.</summary>
    public int missionId = -1;

    /// <summary>The whole progress of the task, not only that of the last hand.</summary>
    public long value;

    /// <inheritdoc cref="EventCalendarEvent.CountedTemplateIds"/>
    public List<int> countedTemplateIds = [];

    protected override void Fields(SocketKeys keys) =>
        (missionId, value, countedTemplateIds) =
            (keys.Int("missionId", missionId), keys.Long("value", value), keys.Ints("countedTemplateIds", countedTemplateIds));
}
