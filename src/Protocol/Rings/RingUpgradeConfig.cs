using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Rings;

/// <summary>The gem of a ring.</summary>
public enum RingTier
{
    /// <summary>No gem yet.</summary>
    Default,
    Gold,
    Diamond,
    Ruby,
    Emerald,
}

/// <summary>A gem. A ring has it while its player has won fewer rings of this kind than <see cref="maxLevel"/>.</summary>
public sealed class RingLevel : HttpRecord
{
    public string tier = "";
    public int maxLevel;

    public RingTier Tier => Enum.TryParse<RingTier>(tier, ignoreCase: true, out var found) && Enum.IsDefined(found) ? found : RingTier.Default;

    protected override void Fields(JsonKeys keys)
    {
        tier = keys.Text("tier", tier);
        maxLevel = keys.Int("maxLevel", maxLevel);
    }
}

/// <summary>The gems, which get finer the more rings of one kind a player wins. Rings of events can have other limits.</summary>
public sealed class RingUpgradeConfig : HttpRecord
{
    public IReadOnlyList<RingLevel> normalRings = [];
    public IReadOnlyList<RingLevel> eventRings = [];

    protected override void Fields(JsonKeys keys)
    {
        normalRings = keys.List("normalRings", normalRings);
        eventRings = keys.List("eventRings", eventRings);
    }
}
