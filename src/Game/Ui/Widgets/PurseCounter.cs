using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;

namespace Quillfern.Game.Ui;

/// <summary>
/// Shows something that the player owns, without winnings that are still being shown elsewhere. It updates itself when the wallet changes.
/// </summary>
public abstract class PurseCounter(string icon, float width) : CurrencyCounter(icon, width)
{
    private RoundButton? m_Plus;

    protected abstract long Owned { get; }

    /// <summary>The action for a press anywhere on the counter.</summary>
    public Action Press { init => Touch.Clicked = _ => value(); }

    /// <summary>The action that leads to more of the currency. It adds a plus button to the counter.</summary>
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
    /// Above a popup the plus is hidden, since the counter only shows the amount there. It comes back if the amount is too low.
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

    public void FollowWallet() => CountTo(Owned);

    protected override void OnEnable()
    {
        Hear(UserEvents.OnChipsChanged, FollowWallet);
        Hear(UserEvents.OnHalvestraMoneyChanged, FollowWallet);
        Hear(Wallet.Instance.Shown, FollowWallet);
        Hear(Wallet.Instance.Held, TakeBack);
        Show(Owned);
    }

    private void FollowWallet(long changed) => FollowWallet();

    /// <summary>Corrects the count when the wallet begins to hold back winnings that the counter may already be adding.</summary>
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
