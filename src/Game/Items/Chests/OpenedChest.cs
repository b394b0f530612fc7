using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Items;

/// <summary>An opened chest with its rewards. These are booked already; the counters grow when the popup closes.</summary>
public sealed record OpenedChest(ItemData Chest, IReadOnlyList<Reward> Rewards) : IPopupArguments<ChestRewardPopup>
{
    /// <summary>
    /// Creates the record. This has to happen as soon as the answer arrives, since it holds the rewards back from their counters. Items
    /// that this version of the game doesn't know are left out.
    /// </summary>
    public static OpenedChest With(ItemData chest, IEnumerable<Prize> rewards) =>
        new(chest, [.. rewards.Where(IsKnown).Select(static reward => Reward.Of(reward, default))]);

    private static bool IsKnown(Prize reward) => reward.Type != Prize.ITEM || ItemManager.Instance.GetItemData(reward.Value) is not null;
}
