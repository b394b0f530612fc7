using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;

namespace Quillfern.Protocol.Calendar;

/// <summary>Something that goes on for a time. What each kind needs beside that stands here too, and is left out by the others.</summary>
public sealed class GameEventData : HttpRecord
{
    public int GameEventID;

    /// <summary>Server seconds; the first second after it is the end.</summary>
    public long StartDate;
    public long EndDate;

    /// <summary>Of a loading screen: the name of its look.</summary>
    public string LoaderType = "";

    /// <summary>Of the vault: how many times everything counts.</summary>
    public int Multiplier;

    /// <summary>Of the vault: what it is adorned with.</summary>
    public string Theme = "";

    /// <summary>Of a hunt: the key of the game in which it takes place, and one of five colours.</summary>
    public string EventTitleLanguageKey = "";
    public string ThemeColor = "";

    /// <summary>Whether a hunt may be begun anew, and how many seconds must be left for that.</summary>
    public bool IsReplayable;
    public long TimeLeftToReplay;
    public IReadOnlyList<Mission>? Missions;

    /// <summary>The event's checkpoints. Here each target is one stretch of the way, and not the way so far.</summary>
    public AchievementData? Achievement;

    /// <summary>Of a rolling party: the tiles that pay more, as the board names their kind and colour; by how much; and the pause between throws.</summary>
    public string TileType = "";
    public string StreetColor = "";
    public int ChipsMultiplier = 1;
    public int CooldownSeconds;

    /// <summary>Of a table: the location whose place it takes, and its own. Of a sale: the same of packages.</summary>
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
        ChipsMultiplier = keys.Int("chipsMultiplier", ChipsMultiplier, unless: 1);
        CooldownSeconds = keys.Int("cooldownSeconds", CooldownSeconds, unless: 0);
    }
}
