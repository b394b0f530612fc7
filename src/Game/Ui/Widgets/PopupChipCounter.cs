/*
 * Subscribes to the wallet and shows its amount when enabled, follows it through either event, and
 * unsubscribes when disabled.
 */
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;

namespace Quillfern.Game.Ui;

/// <summary>The player's chips. It follows them by itself.</summary>
public sealed class PopupChipCounter(float width = 330) : CurrencyCounter("icons/chips", width)
{
    protected override void OnEnable()
    {
        UserEvents.OnChipsChanged += FollowWallet;
        Wallet.Instance.Shown += FollowWallet;
        Show(Wallet.Instance.ShownChips);
    }

    protected override void OnDisable()
    {
        UserEvents.OnChipsChanged -= FollowWallet;
        // Instance is only read if a wallet still exists when the counter is disabled.
        if (Wallet.HasInstance) Wallet.Instance.Shown -= FollowWallet;
    }

    /// <summary>
    /// Ignores the amount that the event carries and reads ShownChips, so both events lead to the
    /// same number.
    /// </summary>
    private void FollowWallet(long chips) => FollowWallet();
    private void FollowWallet() => Follow(Wallet.Instance.ShownChips);
}
