using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;

namespace Quillfern.Game.Ui;

/// <summary>Something that the player owns, without the wins that are still on their way to it. It follows the wallet by itself.</summary>
public abstract class PurseCounter(string icon, float width) : CurrencyCounter(icon, width)
{
    private RoundButton? m_Plus;

    protected abstract long Owned { get; }

    /// <summary>What a press anywhere on the counter does.</summary>
    public Action Press { init => Touch.Clicked = _ => value(); }

    /// <summary>Where more of the currency is to be had: a press leads there, and a plus tells of it.</summary>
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

    /// <summary>Over a popup it only tells how much there is, unless that is too little.</summary>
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

    /// <summary>What the counter has begun to count up is still being played for.</summary>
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
