using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Items;

/// <summary>
/// An opened chest with its rewards. The player already has the rewards, but the counters show them only when the popup closes.
/// </summary>
public sealed record OpenedChest(ItemData Chest, IReadOnlyList<Reward> Rewards) : IPopupArguments<ChestRewardPopup>
{
    /// <summary>
    /// Creates the record. This has to happen as soon as the server's answer arrives, so that the counters don't show the rewards too
    /// early. Items that this version of the game doesn't know are left out.
    /// </summary>
    public static OpenedChest With(ItemData chest, IEnumerable<Prize> rewards) =>
        new(chest, [.. rewards.Where(IsKnown).Select(static reward => Reward.Of(reward, default))]);

    private static bool IsKnown(Prize reward) => reward.Type != Prize.ITEM || ItemManager.Instance.GetItemData(reward.Value) is not null;
}
