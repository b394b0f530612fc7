using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.GiftTrain;

/// <summary>A gift that players get for a certain number of tickets.</summary>
public sealed class BonusMeterTargetData : HttpRecord
{
    public int Id;
    public int Target;

    /// <summary>The level of the meter at which players collect tickets for this gift.</summary>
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

/// <summary>
/// Counts the tickets that the player has got from a gift train. A claimed gift uses up the tickets that it costs; the remaining ones count
/// for the next gift.
/// </summary>
public sealed class BonusMeterData : HttpRecord
{
    public int Id;
    public string Name = "";
    public double ProgressMultiplier = 1;
    public int CurrentProgress;
    public int CurrentBonusMeterLevel;
    public IReadOnlyList<BonusMeterTargetData> Targets = [];

    /// <summary>The next gift to claim; null if all have been claimed.</summary>
    public BonusMeterTargetData? Current => CurrentBonusMeterLevel < Targets.Count
        && (Targets.FirstOrDefault(target => target.Index == CurrentBonusMeterLevel) ?? Targets[^1]) is { Claimed: false } next ? next : null;

    public bool IsClaimable => Current is { } next && CurrentProgress >= next.Target;

    /// <summary>
    /// Returns how many tickets a wagon brings after the meter's factor has been applied. The factor is rounded to two decimal places, the
    /// result to a whole number, and halves to the even one.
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
