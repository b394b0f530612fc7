using Quillfern.Game.Ui;

namespace Quillfern.Game.Shop;

/// <summary>What the player is about to pay for.</summary>
/// <param name="IsUsedAtOnce">Whoever sells it shows what it brings: no thanks come between.</param>
public sealed record Bill(ShopProduct Product, string PaymentPoint, bool IsUsedAtOnce = false) : IPopupArguments<BillPopup>
{
    private readonly TaskCompletionSource<bool> m_Ended = new();

    /// <summary>Whether the player has got it.</summary>
    public Task<bool> Ended => m_Ended.Task;

    public void End(bool isBought) => m_Ended.TrySetResult(isBought);
}
