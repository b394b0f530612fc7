using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;

namespace Quillfern.Protocol.Calendar;

/// <summary>
/// An event that lasts for some time. This type has the fields of all kinds of events, but an event sends only those of its own kind.
/// </summary>
public sealed class GameEventData : HttpRecord
{
    public int GameEventID;

    /// <summary>The first second of the event, in server seconds. The end date is the first second after it.</summary>
    public long StartDate;
    public long EndDate;

    /// <summary>
    /// For an event that changes the loading screen: the name of the screen's design, such as <see cref="StartScreens.GARDEN"/>.
    /// </summary>
    public string LoaderType = "";

    /// <summary>For an event of the vault: the factor that multiplies all chips that go into a vault.</summary>
    public int Multiplier;

    /// <summary>For an event of the vault: the name of its decoration.</summary>
    public string Theme = "";

    /// <summary>For a hunt: the text key that names its game, and the hunt's colour, which is one of five.</summary>
    public string EventTitleLanguageKey = "";
    public string ThemeColor = "";

    /// <summary>For a hunt: whether the player can restart it, and how many seconds of the hunt must be left for that.</summary>
    public bool IsReplayable;
    public long TimeLeftToReplay;
    public IReadOnlyList<Mission>? Missions;

    /// <summary>
    /// For a hunt: its checkpoints. The target of each is the number of points since the checkpoint before it, not since the beginning.
    /// </summary>
    public AchievementData? Achievement;

    /// <summary>
    /// For a rolling party: the kind and colour of the tiles that pay more, the factor that multiplies their chips, and the seconds between
    /// two free rolls.
    /// </summary>
    public string TileType = "";
    public string StreetColor = "";
    public double ChipsMultiplier = 1;
    public int CooldownSeconds;

    /// <summary>
    /// For an event at a table: the location that is hidden during the event, and the one that takes its place. For a sale: the same for
    /// two packages.
    /// </summary>
    public int Original;
    public int Replacement;

    protected override void Fields(JsonKeys keys)
    {
        GameEventID = keys.Int("gameEventID", GameEventID);
        StartDate = keys.Long("startDate", StartDate);
        EndDate = keys.Long("endDate", EndDate);
        Original = keys.Int("original", Original, unless: 0);
        Replacement = keys.Int("replacement", Replacement, unless: 0);
        LoaderType = keys.Text("loaderType", LoaderType, unless: "");
        Multiplier = keys.Int("multiplier", Multiplier, unless: 0);
        Theme = keys.Text("theme", Theme, unless: "");
        EventTitleLanguageKey = keys.Text("eventTitleLanguageKey", EventTitleLanguageKey, unless: "");
        ThemeColor = keys.Text("themeColor", ThemeColor, unless: "");
        IsReplayable = keys.Bool("isReplayable", IsReplayable, unless: false);
        TimeLeftToReplay = keys.Long("timeLeftToReplay", TimeLeftToReplay, unless: 0);
        Missions = keys.List("missions", Missions);
        Achievement = keys.Record("achievement", Achievement);
        TileType = keys.Text("tileType", TileType, unless: "");
        StreetColor = keys.Text("streetColor", StreetColor, unless: "");
        ChipsMultiplier = keys.Double("chipsMultiplier", ChipsMultiplier, unless: 1);
        CooldownSeconds = keys.Int("cooldownSeconds", CooldownSeconds, unless: 0);
    }
}
