using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Leagues;

/// <summary>Asks for what each rank adds to the bonuses of the game.</summary>
public sealed class GetLeagueOverrides : HttpRequest<LeagueOverridesTold>
{
    public override string Path => "LeagueOverride/get-league-overrides";
}

public sealed class LeagueOverridesTold : HttpResult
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

/// <summary>By what amounts are multiplied. Server and client raise them alike.</summary>
public sealed class GeneralLeagueOverrideData : HttpRecord
{
    public float vaultMultiplier = 1;
    public float boardwalkRollChipsMultiplier = 1;
    public float bonusCollectChipsMultiplier = 1;
    public float bonusCollectGoldMultiplier = 1;

    /// <summary>Halves go to the even number, as everywhere where perks are counted.</summary>
    public static long Raise(long amount, float multiplier) => multiplier <= 1 ? amount : (long)MathF.Round(amount * multiplier, MidpointRounding.ToEven);

    /// <summary>What a perk adds, in percent.</summary>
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

/// <summary>What a mission gives at a rank, instead of its own points.</summary>
public sealed class MissionLeagueOverrideData : HttpRecord
{
    public int missionId;
    public int points;

    protected override void Fields(JsonKeys keys) => (missionId, points) = (keys.Int("missionId", missionId), keys.Int("points", points));
}
