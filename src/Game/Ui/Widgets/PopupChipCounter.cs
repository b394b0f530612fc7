using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;

namespace Quillfern.Game.Ui;

/// <summary>The player's chips. It follows them by itself.</summary>
public sealed class PopupChipCounter(float width = 330) : CurrencyCounter("icons/chips", width)
{
    protected override void OnEnable()
    {
        UserEvents.OnChipsChanged += Follow;
        Wallet.Instance.Shown += Follow;
        Show(Wallet.Instance.ShownChips);
    }

    protected override void OnDisable()
    {
        UserEvents.OnChipsChanged -= Follow;
        if (Wallet.HasInstance) Wallet.Instance.Shown -= Follow;
    }

    private void Follow(long chips, bool decreased) => Follow();
    private void Follow() => Follow(Wallet.Instance.ShownChips);
}
