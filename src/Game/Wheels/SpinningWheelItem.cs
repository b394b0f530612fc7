using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Game.Wheels;

/// <summary>A wheel that the player can turn.</summary>
/// <param name="TokenId">The item number of the token that a turn costs; 0 for the daily wheel, which is free.</param>
/// <param name="PackageId">The package with a single token for play money; 0 if the merchant sells no single tokens for this wheel.</param>
public sealed record SpinningWheelItem(SpinningWheelConfigData Config, int TokenId = 0, int PackageId = 0) : IPopupArguments<SpinningWheelPopup>
{
    public bool IsDaily => TokenId == 0;

    /// <summary>The wheel's colours and pictures; null for the usual look.</summary>
    public SpinningWheelThemeData? Theme { get; init; }

    /// <summary>Whether this is the golden wheel, which replaces the daily wheel after the free turn.</summary>
    public bool IsConversion => PackageId != 0 || TokenId == ItemIds.GOLDEN_SPIN_TOKEN;

    /// <summary>Whether each slice has five times the chips or board money that the daily wheel has in its place.</summary>
    public bool IsFivefold { get; init; } = SpinningWheelManager.Instance.DailySpinningWheelItem is { Config.Slices: var daily }
        && daily.Count == Config.Slices.Count && daily.Zip(Config.Slices).All(static pair => IsFiveTimes(pair.Second.Reward, pair.First.Reward));

    /// <summary>Whether this is the wheel for ordinary tokens.</summary>
    public bool IsForTokens => !IsDaily && !IsConversion;

    /// <summary>The key of the title; empty for the wheel for ordinary tokens, which has none.</summary>
    public string Title => IsDaily ? "DAILY_WHEEL" : IsConversion ? "GOLDEN_WHEEL" : "";

    /// <summary>The price of a turn without a token. Null if the merchant sells no single turns.</summary>
    public ShopProduct? Product => ShopManager.Instance.GetProductByPackageId(PackageId);

    /// <summary>The boosters that each turn brings in addition to the prize.</summary>
    public IReadOnlyList<Prize> Boosters =>
        [.. Config.Boosters.Where(static item => ItemManager.Instance.GetItemData(item) is not null).Select(static item => Prize.Item(item))];

    public long Tokens => InventoryManager.Instance.GetInventoryAmount(TokenId);

    public bool CanSpin => IsDaily ? SpinningWheelManager.Instance.IsDailySpinnerActive : Tokens > 0;

    private static bool IsFiveTimes(Prize prize, Prize daily) =>
        prize.Type == daily.Type && (prize.Type is not (Prize.CHIPS or Prize.BOARD_MONEY) || prize.Value == 5 * daily.Value);
}
