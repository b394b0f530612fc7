using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Wheels;

/// <summary>Spins the daily wheel for free.</summary>
public sealed class DoSpin : HttpRequest<DailySpinDone>
{
    public override string Path => "BonusSpin/do-spin";
}

/// <summary>Spins a wheel and uses up one token for it.</summary>
public sealed class ConsumeSpinToken : HttpRequest<TokenSpinDone>
{
    public int ItemId;

    public override string Path => "BonusSpin/consume-token";

    protected override void Fields(JsonKeys keys) => ItemId = keys.Int("itemId", ItemId);
}

/// <summary>The result of a spin. The player owns the prize already.</summary>
public abstract class SpinDone : HttpResult
{
    /// <summary>False if the spin was refused. The player has then neither won nor lost anything.</summary>
    public bool SpinPerformed;
    public int SliceIndex;
    public Prize? Reward;

    protected override void Fields(JsonKeys keys)
    {
        SpinPerformed = keys.Bool("spinPerformed", SpinPerformed);
        SliceIndex = keys.Int("sliceIndex", SliceIndex);
        Reward = keys.Record("reward", Reward);
    }
}

public sealed class DailySpinDone : SpinDone
{
    /// <summary>
    /// When the player last spun the wheel, and when they can spin it again, in server seconds. Also set if the spin was refused.
    /// </summary>
    public long LastSpinAt;
    public long NextDailySpinStart;

    public override string Name => "DoSpin";

    protected override void Fields(JsonKeys keys)
    {
        base.Fields(keys);
        keys.Inside("nextInfo", next =>
        {
            LastSpinAt = next.Long("lastSpinAt", LastSpinAt);
            NextDailySpinStart = next.Long("nextDailySpinStart", NextDailySpinStart);
        });
    }
}

public sealed class TokenSpinDone : SpinDone
{
    /// <summary>The item number of the token that was used up.</summary>
    public int ItemId;

    public override string Name => "ConsumeToken";

    protected override void Fields(JsonKeys keys)
    {
        base.Fields(keys);
        ItemId = keys.Int("itemId", ItemId);
    }
}
