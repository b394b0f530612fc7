using Quillfern.Engine;
using Quillfern.Game.Hints;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Boardwalk.Packs;

/// <summary>
/// Shows the opening of card packs: a pack bursts, and its cards turn over one by one. Each press takes the player one step further.
/// </summary>
public sealed class CardPackOpeningPopup : BasePopup<OpenedPacks>
{
    private PackShow? m_Show;

    public override bool AnimateMenu => false;
    public override bool FullScreenPopup => true;

    protected override Node Build()
    {
        var show = new PackShow(Arguments, Hide);
        // The player has opened the next packs from the overview of the last ones.
        if (GivePanel() is PackShow previous) show.Replace(previous);
        return m_Show = show;
    }

    public override bool Dismiss()
    {
        m_Show?.GoOn();
        return true;
    }

    protected override void ReadOn() => m_Show?.Press();

    protected override void OnHidden()
    {
        Arguments.Spares?.Fly();
        if (PopupManager.Instance.IsPopupOpen<BoardwalkPopup>() && BoardwalkManager.Instance.UpgradableStreet is { } street
            && TipManager.Instance.ShowTip(TipId.BoardwalkUpgradeAvailable))
            BoardwalkPopup.Open(street);
    }
}
