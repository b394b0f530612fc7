using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Game.Wheels;

/// <summary>A wheel that the player can turn.</summary>
/// <param name="TokenId">What a turn costs; 0 for the free one of every day.</param>
/// <param name="PackageId">Brings a single token for play money; 0 where tokens are sold in packs.</param>
public sealed record SpinningWheelItem(SpinningWheelConfigData Config, int TokenId = 0, int PackageId = 0) : IPopupArguments<SpinningWheelPopup>
{
    public bool IsDaily => TokenId == 0;

    /// <summary>The daily wheel has opened by itself, or the golden one follows it today also then.</summary>
    public bool ComesByItself { get; init; }

    /// <summary>The daily wheel has turned into it.</summary>
    public bool IsConversion => PackageId != 0;

    public string Title => IsDaily ? "DAILY_WHEEL" : IsConversion ? "GOLDEN_WHEEL" : "TOKEN_WHEEL";

    /// <summary>What a turn costs when there is no token; null when the merchant has none.</summary>
    public ShopProduct? Product => ShopManager.Instance.GetProductByPackageId(PackageId);

    public long Tokens => InventoryManager.Instance.GetInventoryAmount(TokenId);

    public bool CanSpin => IsDaily ? SpinningWheelManager.Instance.IsDailySpinnerActive : Tokens > 0;
}
