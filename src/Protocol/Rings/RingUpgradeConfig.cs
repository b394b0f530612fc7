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

/// <summary>A gem. Rings of one kind have it while there are fewer of them than <see cref="maxLevel"/>.</summary>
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

/// <summary>The gems for numbers of rings of one kind. Rings of events may need fewer.</summary>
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
