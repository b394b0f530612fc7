using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Boosters;

/// <summary>Something counts several times until that moment. Stands in the game data, and comes beside the answer to a used booster.</summary>
public abstract class BoosterMultiplier(string what) : HttpResult
{
    public int Multiplier = 1;

    /// <summary>Server seconds.</summary>
    public long EndTime;

    protected override void Fields(JsonKeys keys)
    {
        Multiplier = keys.Int(what + "Multiplier", Multiplier);
        EndTime = keys.Long(what + "MultiplierEndTime", EndTime);
    }
}

/// <summary>Experience from tables.</summary>
public sealed class XpMultiplier() : BoosterMultiplier("xp")
{
    public override string Name => "OnXpMultiplierConsumed";
}

/// <summary>Points on the ladder of the leagues.</summary>
public sealed class LeagueMultiplier() : BoosterMultiplier("league")
{
    public override string Name => "OnLeagueMultiplierConsumed";
}

/// <summary>Points for the player's club.</summary>
public sealed class CommunityMultiplier() : BoosterMultiplier("community")
{
    public override string Name => "OnCommunityMultiplierConsumed";
}
