using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Boosters;

/// <summary>
/// The factor by which a booster multiplies experience or points until a certain time. Part of the game data, and also sent together with
/// the answer when the player uses a booster.
/// </summary>
public abstract class BoosterMultiplier(string what) : HttpResult
{
    public int Multiplier = 1;

    /// <summary>When the factor ends, in server seconds.</summary>
    public long EndTime;

    protected override void Fields(JsonKeys keys)
    {
        Multiplier = keys.Int(what + "Multiplier", Multiplier);
        EndTime = keys.Long(what + "MultiplierEndTime", EndTime);
    }
}

/// <summary>The factor for experience from tables.</summary>
public sealed class XpMultiplier() : BoosterMultiplier("xp")
{
    public override string Name => "OnXpMultiplierConsumed";
}

/// <summary>The factor for league points.</summary>
public sealed class LeagueMultiplier() : BoosterMultiplier("league")
{
    public override string Name => "OnLeagueMultiplierConsumed";
}

/// <summary>The factor for the points of the player's club.</summary>
public sealed class CommunityMultiplier() : BoosterMultiplier("community")
{
    public override string Name => "OnCommunityMultiplierConsumed";
}
