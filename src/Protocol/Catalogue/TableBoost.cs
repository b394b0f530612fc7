using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Catalogue;

/// <summary>For a time something counts more at one table.</summary>
public sealed class TableBoost : HttpRecord
{
    /// <summary>The data pair in which the boosts stand, as a JSON array.</summary>
    public const string DATA_PAIR = "TOURNAMENT_VALUE_BOOST_CONFIG";

    public const string EXPERIENCE = "XP", LEAGUE_POINTS = "LP";

    public string Type = "";

    /// <summary>How often experience or points count at the table now, as it is shown: "2×".</summary>
    public string Text = "";

    /// <summary>How often experience or points count at the table on other days.</summary>
    public long OldValue;

    /// <summary>The location's number.</summary>
    public int TournamentId;

    /// <summary>Server seconds; the first second after it is the end.</summary>
    public long StartTime;
    public long EndTime;

    public bool IsOn(long now) => StartTime <= now && now < EndTime;

    protected override void Fields(JsonKeys keys)
    {
        Type = keys.Text("type", Type);
        Text = keys.Text("text", Text);
        OldValue = keys.Long("oldValue", OldValue);
        TournamentId = keys.Int("tournamentId", TournamentId);
        StartTime = keys.Long("startTime", StartTime, unless: 0);
        EndTime = keys.Long("endTime", EndTime);
    }
}
