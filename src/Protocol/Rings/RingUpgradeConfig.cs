using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Rings;

/// <summary>The gem that a ring wears.</summary>
public enum RingTier
{
    /// <summary>None yet.</summary>
    Default,
    Gold,
    Diamond,
    Ruby,
    Emerald,
}

/// <summary>Below so many rings of one kind they have this gem.</summary>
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

/// <summary>How many wins each gem takes. Rings of special events may take fewer.</summary>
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
