using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop;

/// <summary>The merchant's bill for a product.</summary>
/// <param name="IsUsedAtOnce">Whether the caller uses the goods immediately, so that the merchant doesn't thank the player first.</param>
public sealed record Bill(ShopProduct Product, string PaymentPoint, bool IsUsedAtOnce = false) : IPopupArguments<BillPopup>
{
    private readonly TaskCompletionSource<bool> m_Ended = new();

    /// <summary>A task that ends with the purchase. Its result is true if the player has got the goods.</summary>
    public Task<bool> Ended => m_Ended.Task;

    public void End(bool isBought) => m_Ended.TrySetResult(isBought);
}
