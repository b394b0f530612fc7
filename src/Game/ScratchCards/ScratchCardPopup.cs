using Quillfern.Engine;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.ScratchCards;

namespace Quillfern.Game.ScratchCards;

/// <param name="Won">Booked already; the counter shows it when the card has been seen.</param>
public sealed record ScratchCardOpening(ItemData Coin, ScratchCoinUsed Used, Reward Won) : IPopupArguments<ScratchCardPopup>;

/// <summary>A card on the kiosk's counter, over the whole window.</summary>
public sealed class ScratchCardPopup : BasePopup<ScratchCardOpening>
{
    private ScratchDesk? m_Desk;

    public override bool AnimateMenu => false;
    public override bool FullScreenPopup => true;

    protected override Node Build()
    {
        m_Desk?.Leave();
        return m_Desk = new ScratchDesk(Arguments, Close);
    }

    /// <summary>A card that is still covered is opened first.</summary>
    public override bool Dismiss()
    {
        if (m_Desk is { IsCovered: true }) m_Desk.Finish();
        else Close();
        return true;
    }

    /// <summary>Back to the kiosk, wherever the coin came from.</summary>
    private void Close()
    {
        Hide();
        if (!PopupManager.Instance.IsPopupOpen<ScratchCardShopPopup>()) ScratchCardManager.OpenKiosk();
    }

    protected override void OnHidden()
    {
        m_Desk?.Leave();
        m_Desk = null;
    }
}
