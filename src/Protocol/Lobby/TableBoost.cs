using System.Globalization;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Lobby;

/// <summary>A time during which experience or league points are multiplied at the tables of one location.</summary>
public sealed class TableBoost : HttpRecord
{
    /// <summary>The name of the setting that holds the running boosts, as a JSON array.</summary>
    public const string DATA_PAIR = "TOURNAMENT_VALUE_BOOST_CONFIG";

    /// <summary>
    /// The name of the setting that holds the boosts that are still to come. They have their own setting because other clients show all
    /// boosts of the first one at once.
    /// </summary>
    public const string LATER_PAIR = "TOURNAMENT_VALUE_BOOST_LATER";

    public const string EXPERIENCE = "XP", LEAGUE_POINTS = "LP";

    public string Type = "";

    /// <summary>The factor during the boost, as players see it: "2×".</summary>
    public string Text = "";

    /// <summary>The usual factor, without the boost.</summary>
    public long OldValue;

    /// <summary>The number of the location that has the boost.</summary>
    public int TournamentId;

    /// <summary>When the boost begins, in server seconds. The end time is the first second after the boost.</summary>
    public long StartTime;
    public long EndTime;

    /// <summary>The factor as a number; 0 if the text is none.</summary>
    public double Factor => double.TryParse(Text.TrimEnd('×', 'x', 'X'), NumberStyles.Float, CultureInfo.InvariantCulture, out var factor) ? factor : 0;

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
