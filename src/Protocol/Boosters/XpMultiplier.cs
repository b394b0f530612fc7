using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Boosters;

/// <summary>Experience counts several times until that moment. Stands in the game data, and comes beside the answer to a used booster.</summary>
public sealed class XpMultiplier : HttpResult
{
    public int Multiplier = 1;

    /// <summary>Server seconds.</summary>
    public long EndTime;

    public override string Name => "OnXpMultiplierConsumed";

    protected override void Fields(JsonKeys keys)
    {
        Multiplier = keys.Int("xpMultiplier", Multiplier);
        EndTime = keys.Long("xpMultiplierEndTime", EndTime);
    }
}
