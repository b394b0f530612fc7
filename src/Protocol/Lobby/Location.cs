using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Lobby;

/// <summary>A place where players can sit down. All its tables are of the same kind.</summary>
public sealed class Location : HttpRecord
{
    /// <summary>The location's name in data; no two locations have the same one.</summary>
    public string Uid = "";

    /// <summary>The number by which requests and other data refer to the location. No two locations have the same one.</summary>
    public int SaloonId = -1;
    public int DisplayIndex = -1;
    public string Name = "";
    public string LanguageKeyName = "";

    /// <summary>The game that is played at the location: one of <see cref="SaloonTypes"/>. The lobby doesn't show others.</summary>
    public string Type = "";

    /// <summary>The rules of the location's tables. If they are missing, nobody can sit down there.</summary>
    public TournamentTemplate? Template;

    /// <summary>The colours and pictures of the tables; null if they look as usual.</summary>
    public TournamentVisuals? Visuals;
    public bool LimitedTime;

    /// <summary>
    /// For a location that is open for a limited time: when it opens, when it closes and from when on it is announced, in server seconds. At
    /// other times, joins are refused.
    /// </summary>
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
