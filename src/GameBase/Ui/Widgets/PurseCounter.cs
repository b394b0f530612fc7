using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// Shows how much of a currency the player owns, without winnings that are still being shown elsewhere on the screen. The counter updates
/// itself when the wallet changes.
/// </summary>
public abstract class PurseCounter(string icon, float width) : CurrencyCounter(icon, width)
{
    private RoundButton? m_Plus;

    protected abstract long Owned { get; }

    /// <summary>The action for a press anywhere on the counter.</summary>
    public Action Press { init => Touch.Clicked = _ => value(); }

    /// <summary>Leads to an offer of more of the currency. Setting this adds a plus button to the counter.</summary>
    public Action More
    {
        init
        {
            Press = value;
            Add(m_Plus = new RoundButton("ui/btn_round_green", "icons/plus", value, 64)
            { Name = "MoreButton", Anchor = Anchors.Right, Pivot = Anchors.Centre, X = -30 });
            LeaveRoom(44);
        }
    }

    /// <summary>
    /// The plus button is hidden while the counter is shown above a popup, since a press usually does nothing there. It is visible again if
    /// the player has too little for what the popup offers.
    /// </summary>
    public override bool IsLifted
    {
        set
        {
            base.IsLifted = value;
            m_Plus?.Active = !value;
        }
    }

    public override bool IsTooLittle
    {
        set
        {
            base.IsTooLittle = value;
            if (value) m_Plus?.Active = true;
        }
    }

    /// <summary>
    /// Counts to the amount in the wallet. While the game restarts, the wallet is already empty, but the counter can still be seen.
    /// </summary>
    public void FollowWallet()
    {
        if (!ApplicationManager.Instance.Restarting) CountTo(Owned);
    }

    protected override void OnEnable()
    {
        HearAny(UserEvents.OnChipsChanged, FollowWallet);
        HearAny(UserEvents.OnHalvestraMoneyChanged, FollowWallet);
        Hear(Wallet.Instance.Shown, FollowWallet);
        Hear(Wallet.Instance.Held, TakeBack);
        Show(Owned);
    }

    /// <summary>Corrects the counter when the wallet begins to hold back winnings, since the counter may already be adding them.</summary>
    private void TakeBack() => Recount(Owned);
}

public sealed class PopupChipCounter(float width = 330) : PurseCounter("icons/chips", width)
{
    protected override long Owned => Wallet.Instance.ShownChips;
}

public sealed class PopupMoneyCounter(float width = 250) : PurseCounter("icons/board_money", width)
{
    protected override long Owned => Wallet.Instance.ShownBoardMoney;
}
