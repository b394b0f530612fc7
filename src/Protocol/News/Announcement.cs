using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.News;

/// <summary>An article of the news. Its texts are sent as keys. The server doesn't know which articles a player has read.</summary>
public sealed class Announcement : HttpRecord
{
    public const string EVERY_LOGIN = "every_login", DAILY = "daily";

    /// <summary>The action of an article without a button.</summary>
    public const string NO_ACTION = "show_default";

    /// <summary>The action that leads to a table.</summary>
    public const string PLAY_NOW = "PLAY_NOW";

    /// <summary>The action that leads to a wheel, which players spin with a token.</summary>
    public const string SPINNING_WHEEL = "spinning_wheel";

    /// <summary>The action that leads to a coupon.</summary>
    public const string COUPON = "show_coupon";

    /// <summary>Actions that lead to places of the game.</summary>
    public const string HUNT = "show_mansion_hunt", VAULT = "show_vault", DELUXE_DICE = "show_paid_roll_upsell", GIFT_TRAIN = "rolling_offer",
        TOWER = "tower_game", FAIR = "show_community_challenge";

    /// <summary>
    /// From this level on, the game shows new articles as posters and letters without being asked. Players below this level are still
    /// learning the game.
    /// </summary>
    public const int LEVEL_WITH_LETTERS = 3;

    /// <summary>The number by which clients remember that the player has read the article.</summary>
    public long Id;

    /// <summary>When the article appears and when it disappears, in server seconds.</summary>
    public long StartTime, EndTime;
    public string Headline = "";
    public string Title = "";
    public string Body = "";

    /// <summary>The address of the article's picture, such as "art/scenes/village".</summary>
    public string Image = "";

    /// <summary>Whether the game opens the article as a poster, without being asked.</summary>
    public bool HasPriority;

    /// <summary>The address of the poster's picture; empty if the poster shows the article itself.</summary>
    public string Poster = "";

    /// <summary>
    /// The name of the action that the article's button starts. Empty, or <see cref="NO_ACTION"/>, for an article without a button.
    /// </summary>
    public string Action = "";

    /// <summary>The key of the words on the button; empty for the usual ones.</summary>
    public string ActionText = "";

    /// <summary>
    /// The name of the button's colour: "Red", "Orange", "Blue", "Grey", "Naked" or "Green". Any other text stands for the usual one.
    /// </summary>
    public string ButtonColour = "";

    /// <summary>
    /// When an article that was read counts as new again: <see cref="EVERY_LOGIN"/> or <see cref="DAILY"/>; empty for never.
    /// </summary>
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
        ButtonColour = keys.Text("buttonColor", ButtonColour, unless: "");
        Frequency = keys.Text("frequency", Frequency, unless: "");
        Extras = keys.Record("extraParams", Extras) ?? new();
    }
}

/// <summary>Further data for the action of an article.</summary>
public sealed class AnnouncementExtras : HttpRecord
{
    /// <summary>The templates of the tables to which <see cref="Announcement.PLAY_NOW"/> can lead.</summary>
    public IReadOnlyList<int> TemplateIds = [];
    public int SpinningWheel;

    /// <summary>The code of the coupon, which the article shows, too.</summary>
    public string CouponCode = "";

    protected override void Fields(JsonKeys keys)
    {
        TemplateIds = keys.Ints("template_ids", TemplateIds);
        SpinningWheel = keys.Int("spinning_wheel_config_id", SpinningWheel, unless: 0);
        CouponCode = keys.Text("coupon_code", CouponCode, unless: "");
    }
}

public sealed class GetAnnouncements : HttpRequest<AnnouncementsResult>
{
    public override string Path => "announcement/get-list";
    public override Delivery Delivery { get; } = Delivery.Aside with { Overtakes = true };
}

public sealed class AnnouncementsResult : HttpResult
{
    public override string Name => "GetList";

    public IReadOnlyList<Announcement> Announcements = [];

    protected override void Fields(JsonKeys keys) => Announcements = keys.List("data", Announcements);
}
