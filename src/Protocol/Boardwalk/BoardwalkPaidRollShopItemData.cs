using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>A pack of deluxe dice that the merchant offers beside the board.</summary>
public sealed class BoardwalkPaidRollShopItemData : HttpRecord
{
    public int ItemId;

    /// <summary>The number of the shop's package.</summary>
    public int PackageId;

    /// <summary>The pack's place among all packs, from the lowest number on.</summary>
    public int OrderIndex;

    /// <summary>The most chips that all dice of the pack together can win.</summary>
    public long WinUpToAmount;

    /// <summary>When the pack is offered, in server seconds. Unless both times are set, it is always offered.</summary>
    public long StartTime, EndTime;

    public bool IsLimitedTime => StartTime != 0 && EndTime != 0;

    /// <summary>Whether the pack is offered at a time, given in server seconds.</summary>
    public bool IsActiveAt(long now) => !IsLimitedTime || now >= StartTime && now < EndTime;

    protected override void Fields(JsonKeys keys)
    {
        ItemId = keys.Int("boardwalkPaidRollShopItemId", ItemId);
        PackageId = keys.Int("packageId", PackageId);
        OrderIndex = keys.Int("orderIndex", OrderIndex);
        WinUpToAmount = keys.Long("winUptoAmount", WinUpToAmount);
        StartTime = keys.Long("startTime", StartTime);
        EndTime = keys.Long("endTime", EndTime);
    }
}
