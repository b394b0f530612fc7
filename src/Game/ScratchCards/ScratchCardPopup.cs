using Quillfern.Engine;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.ScratchCards;

namespace Quillfern.Game.ScratchCards;

/// <param name="Won">
/// The prizes, one of each kind. The player already has them, but the counters show them only when the player has seen the card.
/// </param>
public sealed record ScratchCardOpening(ItemData Coin, ScratchCoinUsed Used, IReadOnlyList<Reward> Won) : IPopupArguments<ScratchCardPopup>;

/// <summary>A card on the kiosk's counter, which covers the whole window.</summary>
public sealed class ScratchCardPopup : BasePopup<ScratchCardOpening>
{
    /// <summary>The metal that covers a new card.</summary>
    internal const string FOIL = "scratch/foil";

    private ScratchDesk? m_Desk;

    public override PopupKind Kind => PopupKind.Screen;
    protected override IEnumerable<string> LargePictures => [.. base.LargePictures, FOIL];

    protected override Node Build()
    {
        m_Desk?.Leave();
        return m_Desk = new ScratchDesk(Arguments, Close);
    }

    /// <summary>Uncovers the card if there is still metal on it. Otherwise closes the popup.</summary>
    public override bool Dismiss()
    {
        if (m_Desk is { IsCovered: true }) m_Desk.Finish();
        else Close();
        return true;
    }

    /// <summary>Returns to the kiosk, even if the player has used the coin in the inventory.</summary>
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
