using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Promotions;

/// <summary>Something that the merchant cries out, for a while.</summary>
public sealed class PromotionMessageData : HttpRecord
{
    public int MessageId;

    /// <summary>In which it is cried out at all; server seconds.</summary>
    public long StartTime, EndTime;

    /// <summary>How long a player has it from when he first saw it, in seconds, and when that was. 0 for who hasn't.</summary>
    public int Duration;
    public long Cooldown;

    /// <summary>Of several the highest comes first.</summary>
    public int Priority;

    /// <summary>The moment that it waits for, one of <see cref="PromotionTriggers"/>. Empty for what comes by itself.</summary>
    public string Trigger = "";

    /// <summary>What it sells.</summary>
    public IReadOnlyList<int> Packages = [];

    protected override void Fields(JsonKeys keys)
    {
        MessageId = keys.Int("messageId", MessageId);
        StartTime = keys.Long("startTime", StartTime);
        EndTime = keys.Long("endTime", EndTime);
        Duration = keys.Int("duration", Duration);
        Cooldown = keys.Long("cooldown", Cooldown);
        Priority = keys.Int("priority", Priority);
        Trigger = keys.Text("trigger", Trigger);
        // Written as texts.
        Packages = keys.List("packages", Packages, static one => int.TryParse($"{one}", out var package) ? package : 0, static package => $"{package}");
    }
}

public static class PromotionTriggers
{
    /// <summary>The player has no token left for the wheel.</summary>
    public const string OUT_OF_SPINS = "OUT_OF_SPINS";
}

/// <summary>Asks for what is cried out now.</summary>
public sealed class GetCurrentPromotions : HttpRequest<CurrentPromotions>
{
    /// <summary>Empty for those that come by themselves; any other brings all that wait for a moment.</summary>
    public string Trigger = "";

    public override string Path => "PromotionMessage/get-current-promotions";

    protected override void Fields(JsonKeys keys) => Trigger = keys.Text("trigger", Trigger);
}

public sealed class CurrentPromotions : HttpResult
{
    public override string Name => "GetCurrentPromotions";

    public IReadOnlyList<PromotionMessageData> Promotions = [];

    protected override void Fields(JsonKeys keys) => Promotions = keys.List("promotions", Promotions);
}
