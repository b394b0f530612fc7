using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Rings;

/// <summary>The gem that a ring has.</summary>
public enum RingTier
{
    /// <summary>The ring has no gem.</summary>
    Default,
    Gold,
    Diamond,
    Ruby,
    Emerald,
}

/// <summary>
/// A gem, and the number of rings for which players get a finer one. A ring has this gem while its player has won fewer rings of this kind
/// than <see cref="maxLevel"/>.
/// </summary>
public sealed class RingLevel : HttpRecord
{
    public string tier = "";

    /// <summary>Ignored for the last gem, since there is no finer one.</summary>
    public int maxLevel;

    public RingTier Tier => Enum.TryParse<RingTier>(tier, ignoreCase: true, out var found) && Enum.IsDefined(found) ? found : RingTier.Default;

    protected override void Fields(JsonKeys keys)
    {
        tier = keys.Text("tier", tier);
        maxLevel = keys.Int("maxLevel", maxLevel);
    }
}

/// <summary>
/// All gems. The more rings of one kind a player wins, the finer the gem. For the rings of events, other numbers can apply.
/// </summary>
public sealed class RingUpgradeConfig : HttpRecord
{
    /// <summary>The name of the setting that holds the gems.</summary>
    public const string KEY = "RING_UPGRADE_CONFIG";

    public IReadOnlyList<RingLevel> normalRings = [];

    /// <summary>The gems of rings with the tag <see cref="Items.ItemTags.SPECIAL_RING"/>.</summary>
    public IReadOnlyList<RingLevel> eventRings = [];

    protected override void Fields(JsonKeys keys)
    {
        normalRings = keys.List("normalRings", normalRings);
        eventRings = keys.List("eventRings", eventRings);
    }
}
