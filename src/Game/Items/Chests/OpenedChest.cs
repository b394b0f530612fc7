using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Items;

/// <summary>A chest with what was in it. That is booked already; the counters follow when the popup closes.</summary>
public sealed record OpenedChest(ItemData Chest, IReadOnlyList<Reward> Rewards) : IPopupArguments<ChestRewardPopup>
{
    /// <summary>To be made at once when the answer has come. What this game doesn't know yet can't be shown and is passed over.</summary>
    public static OpenedChest With(ItemData chest, IEnumerable<Prize> rewards) =>
        new(chest, [.. rewards.Where(IsKnown).Select(static reward => Reward.Of(reward, default))]);

    private static bool IsKnown(Prize reward) => reward.Type != Prize.ITEM || ItemManager.Instance.GetItemData(reward.Value) is not null;
}
