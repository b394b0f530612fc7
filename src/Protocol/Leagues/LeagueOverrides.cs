using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Leagues;

/// <summary>Asks for the perks of all ranks, which raise bonuses and the points of missions.</summary>
public sealed class GetLeagueOverrides : HttpRequest<LeagueOverridesResult>
{
    public override string Path => "LeagueOverride/get-league-overrides";
}

public sealed class LeagueOverridesResult : HttpResult
{
    public IReadOnlyList<LeagueOverrideData> Data = [];

    public override string Name => "getLeagueOverrides";

    protected override void Fields(JsonKeys keys) => Data = keys.List("data", Data);
}

/// <summary>The perks of one rank.</summary>
public sealed class LeagueOverrideData : HttpRecord
{
    public int leagueId;
    public int leagueIndex;
    public int rankIndex;
    public GeneralLeagueOverrideData general = new();
    public IReadOnlyList<MissionLeagueOverrideData> missions = [];

    protected override void Fields(JsonKeys keys)
    {
        leagueId = keys.Int("leagueId", leagueId);
        leagueIndex = keys.Int("leagueIndex", leagueIndex);
        rankIndex = keys.Int("rankIndex", rankIndex);
        general = keys.Record("general", general) ?? general;
        missions = keys.List("missions", missions);
    }
}

/// <summary>The factors by which a rank raises bonuses. Client and server both calculate with <see cref="Raise"/>.</summary>
public sealed class GeneralLeagueOverrideData : HttpRecord
{
    public float vaultMultiplier = 1;
    public float boardwalkRollChipsMultiplier = 1;
    public float bonusCollectChipsMultiplier = 1;
    public float bonusCollectGoldMultiplier = 1;

    /// <summary>Returns an amount after a perk has raised it. Halves are rounded to the even number, as for all perks.</summary>
    public static long Raise(long amount, float multiplier) => multiplier <= 1 ? amount : (long)MathF.Round(amount * multiplier, MidpointRounding.ToEven);

    /// <summary>Returns by how many percent a perk raises an amount.</summary>
    public static long Percent(float multiplier) => multiplier <= 1 ? 0 : (long)MathF.Round(multiplier * 100, MidpointRounding.ToEven) - 100;

    private static float Multiplier(JsonKeys keys, string key, float value) => (float)keys.Double(key, Math.Round(value, 4));

    protected override void Fields(JsonKeys keys)
    {
        vaultMultiplier = Multiplier(keys, "vaultMultiplier", vaultMultiplier);
        boardwalkRollChipsMultiplier = Multiplier(keys, "boardwalkRollChipsMultiplier", boardwalkRollChipsMultiplier);
        bonusCollectChipsMultiplier = Multiplier(keys, "bonusCollectChipsMultiplier", bonusCollectChipsMultiplier);
        bonusCollectGoldMultiplier = Multiplier(keys, "bonusCollectGoldMultiplier", bonusCollectGoldMultiplier);
    }
}

/// <summary>The points that a mission brings at a certain rank, instead of its usual points.</summary>
public sealed class MissionLeagueOverrideData : HttpRecord
{
    /// <summary>The number of the mission; 0 for the daily visit.</summary>
    public int missionId;
    public int points;

    protected override void Fields(JsonKeys keys) => (missionId, points) = (keys.Int("missionId", missionId), keys.Int("points", points));
}
