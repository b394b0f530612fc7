using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Catalogue;

/// <summary>A place where players can sit down. All its tables are of the same kind.</summary>
public sealed class Location : HttpRecord
{
    public string Uid = "";

    /// <summary>The number that names the location in joins, unlocks and states.</summary>
    public int SaloonId = -1;
    public int DisplayIndex = -1;
    public string Name = "";
    public string LanguageKeyName = "";

    /// <summary>The game that is played there: one of <see cref="SaloonTypes"/>.</summary>
    public string Type = "";

    /// <summary>The rules of the location's tables. Nobody can sit down without them.</summary>
    public TournamentTemplate? Template;

    /// <summary>Null if the tables have the game's usual look.</summary>
    public TournamentVisuals? Visuals;
    public bool LimitedTime;

    /// <summary>When the location opens, in server seconds, as are its end and the beginning of its announcement.</summary>
    public long StartTime;
    public long EndTime;
    public long AnnouncementTime;

    protected override void Fields(JsonKeys keys)
    {
        Uid = keys.Text("uid", Uid);
        SaloonId = keys.Int("saloonId", SaloonId);
        DisplayIndex = keys.Int("displayIndex", DisplayIndex);
        Name = keys.Text("name", Name);
        LanguageKeyName = keys.Text("languageKeyName", LanguageKeyName);
        Type = keys.Text("type", Type);
        Template = keys.Record("template", Template);
        Visuals = keys.Record("visuals", Visuals);
        LimitedTime = keys.Bool("limitedTime", LimitedTime, unless: false);
        StartTime = keys.Long("startTime", StartTime, unless: 0);
        EndTime = keys.Long("endTime", EndTime, unless: 0);
        AnnouncementTime = keys.Long("announcementTime", AnnouncementTime, unless: 0);
    }
}
