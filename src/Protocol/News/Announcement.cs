using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.News;

/// <summary>News for the players of the village. Words are keys of texts; what has been read only the client knows.</summary>
public sealed class Announcement : HttpRecord
{
    public const string EVERY_LOGIN = "every_login", DAILY = "daily";

    /// <summary>The action that leads to a table.</summary>
    public const string PLAY_NOW = "PLAY_NOW";

    /// <summary>The action that leads to the wheel of a token.</summary>
    public const string SPINNING_WHEEL = "spinning_wheel";

    /// <summary>The action that leads to a coupon.</summary>
    public const string COUPON = "show_coupon";

    /// <summary>From this level on games bring news by letter. By then nobody is new.</summary>
    public const int LEVEL_WITH_LETTERS = 3;

    public long Id;

    /// <summary>Server seconds. The news is over when the end has come.</summary>
    public long StartTime, EndTime;
    public string Headline = "";
    public string Title = "";
    public string Body = "";

    /// <summary>Such as "art/scenes/village".</summary>
    public string Image = "";

    /// <summary>Shown to everybody by itself, as a poster.</summary>
    public bool HasPriority;
    public string Poster = "";

    /// <summary>What the news' button does, by the name under which a feature offers that. Without one there is no button.</summary>
    public string Action = "";
    public string ActionText = "";

    /// <summary>How often it is news again: at every log-in, daily, or never.</summary>
    public string Frequency = "";
    public AnnouncementExtras Extras = new();

    protected override void Fields(JsonKeys keys)
    {
        Id = keys.Long("announcementId", Id);
        StartTime = keys.Long("startTime", StartTime);
        EndTime = keys.Long("endTime", EndTime);
        Headline = keys.Text("sideMenuLanguageKey", Headline);
        Title = keys.Text("titleLanguageKey", Title);
        Body = keys.Text("bodyLanguageKey", Body);
        Image = keys.Text("image", Image, unless: "");
        HasPriority = keys.Bool("priority", HasPriority);
        Poster = keys.Text("priorityImage", Poster, unless: "");
        Action = keys.Text("actionFunction", Action, unless: "");
        ActionText = keys.Text("actionText", ActionText, unless: "");
        Frequency = keys.Text("frequency", Frequency, unless: "");
        Extras = keys.Record("extraParams", Extras) ?? new();
    }
}

/// <summary>What an action may need to know.</summary>
public sealed class AnnouncementExtras : HttpRecord
{
    /// <summary>Tables, by their templates.</summary>
    public IReadOnlyList<int> TemplateIds = [];
    public int SpinningWheel;

    /// <summary>What the player writes on the coupon.</summary>
    public string CouponCode = "";

    protected override void Fields(JsonKeys keys)
    {
        TemplateIds = keys.Ints("template_ids", TemplateIds);
        SpinningWheel = keys.Int("spinning_wheel_config_id", SpinningWheel, unless: 0);
        CouponCode = keys.Text("coupon_code", CouponCode, unless: "");
    }
}

public sealed class GetAnnouncements : HttpRequest<AnnouncementsTold>
{
    public override string Path => "announcement/get-list";
    public override Delivery Delivery => Delivery.Aside;
}

public sealed class AnnouncementsTold : HttpResult
{
    public override string Name => "GetList";

    public IReadOnlyList<Announcement> Announcements = [];

    protected override void Fields(JsonKeys keys) => Announcements = keys.List("data", Announcements);
}
