using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;

namespace Quillfern.Game.Ui;

/// <summary>Something that the player owns, without the wins that are still on their way to it. It follows the wallet by itself.</summary>
public abstract class PurseCounter(string icon, float width) : CurrencyCounter(icon, width)
{
    protected abstract long Owned { get; }

    public void FollowWallet() => Follow(Owned);

    protected override void OnEnable()
    {
        UserEvents.OnChipsChanged += FollowWallet;
        UserEvents.OnHalvestraMoneyChanged += FollowWallet;
        Wallet.Instance.Shown += FollowWallet;
        Show(Owned);
    }

    protected override void OnDisable()
    {
        UserEvents.OnChipsChanged -= FollowWallet;
        UserEvents.OnHalvestraMoneyChanged -= FollowWallet;
        if (Wallet.HasInstance) Wallet.Instance.Shown -= FollowWallet;
    }

    private void FollowWallet(long changed) => FollowWallet();
}

public sealed class PopupChipCounter(float width = 330) : PurseCounter("icons/chips", width)
{
    protected override long Owned => Wallet.Instance.ShownChips;
}

public sealed class PopupMoneyCounter(float width = 250) : PurseCounter("icons/board_money", width)
{
    protected override long Owned => Wallet.Instance.ShownBoardMoney;
}
