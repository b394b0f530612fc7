using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.GiftTrain;

/// <summary>A gift for a certain number of tickets.</summary>
public sealed class BonusMeterTargetData : HttpRecord
{
    public int Id;
    public int Target;

    /// <summary>The level of the meter at which this gift is the next one.</summary>
    public int Index;
    public bool Claimed;
    public IReadOnlyList<Prize> Rewards = [];

    protected override void Fields(JsonKeys keys)
    {
        Id = keys.Int("bonusMeterTargetId", Id);
        Target = keys.Int("target", Target);
        Index = keys.Int("index", Index);
        Claimed = keys.Bool("claimed", Claimed);
        Rewards = keys.List("bonusMeterTargetRewards", Rewards);
    }
}

/// <summary>Counts the tickets of a train. Each gift uses up its target, and the remaining tickets count for the next gift.</summary>
public sealed class BonusMeterData : HttpRecord
{
    public int Id;
    public string Name = "";
    public double ProgressMultiplier = 1;
    public int CurrentProgress;
    public int CurrentBonusMeterLevel;
    public IReadOnlyList<BonusMeterTargetData> Targets = [];

    /// <summary>The next gift; null if all have been paid.</summary>
    public BonusMeterTargetData? Current =>
        CurrentBonusMeterLevel < Targets.Count ? Targets.FirstOrDefault(target => target.Index == CurrentBonusMeterLevel) ?? Targets[^1] : null;

    public bool IsClaimable => Current is { Claimed: false } next && CurrentProgress >= next.Target;

    /// <summary>
    /// Returns how many tickets a wagon brings with the meter's factor. The factor is rounded to two decimal places, and halves of a ticket
    /// to the even number.
    /// </summary>
    public int MultiplyProgress(int tokens) => (int)MathF.Round((float)(Math.Round(ProgressMultiplier, 2) * tokens));

    protected override void Fields(JsonKeys keys)
    {
        Id = keys.Int("bonusMeterId", Id);
        Name = keys.Text("name", Name);
        ProgressMultiplier = keys.Double("progressMultiplier", ProgressMultiplier);
        CurrentProgress = keys.Int("currentProgress", CurrentProgress);
        CurrentBonusMeterLevel = keys.Int("currentBonusMeterLevel", CurrentBonusMeterLevel);
        Targets = keys.List("bonusMeterTargets", Targets);
    }
}
