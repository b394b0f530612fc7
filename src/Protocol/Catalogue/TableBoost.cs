using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Catalogue;

/// <summary>A time during which experience or league points count more at one table.</summary>
public sealed class TableBoost : HttpRecord
{
    /// <summary>The data pair that holds all boosts as a JSON array.</summary>
    public const string DATA_PAIR = "TOURNAMENT_VALUE_BOOST_CONFIG";

    public const string EXPERIENCE = "XP", LEAGUE_POINTS = "LP";

    public string Type = "";

    /// <summary>The factor at the table now, as players see it: "2×".</summary>
    public string Text = "";

    /// <summary>The factor at the table on other days.</summary>
    public long OldValue;

    /// <summary>The location's number.</summary>
    public int TournamentId;

    /// <summary>When the boost begins, in server seconds. Its end is the first second after it.</summary>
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
