using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Catalogue;

/// <summary>A place where players can sit down: all its tables are alike.</summary>
public sealed class Location : HttpRecord
{
    public string Uid = "";

    /// <summary>The location's number, by which joins, unlocks and states name it.</summary>
    public int SaloonId = -1;
    public int DisplayIndex = -1;
    public string Name = "";
    public string LanguageKeyName = "";

    /// <summary>What is played there: one of <see cref="SaloonTypes"/>.</summary>
    public string Type = "";

    /// <summary>Without it nobody can sit down.</summary>
    public TournamentTemplate? Template;

    /// <summary>Null for tables that look as the game draws them.</summary>
    public TournamentVisuals? Visuals;
    public bool LimitedTime;

    /// <summary>Server seconds, like the two that follow.</summary>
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
