using Quillfern.Engine;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.Packs;

/// <summary>
/// Shows the opening of card packs: a pack bursts, and its cards turn over one by one. Each press takes the player one step further.
/// </summary>
public sealed class CardPackOpeningPopup : BasePopup<OpenedPacks>
{
    private PackShow? m_Show;

    /// <summary>The chips for the spare cards on the screen. They fly to their counter when the popup closes. Null for none.</summary>
    private Reward? m_Spares;

    public override PopupKind Kind => PopupKind.Screen;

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

    protected override void OnShown()
    {
        // The chips from the last packs are counted now. The counter is covered, so there is nothing to fly to.
        m_Spares?.Held?.Dispose();
        m_Spares = Arguments.Spares;
    }

    protected override void OnHidden()
    {
        m_Spares?.Fly();
        m_Spares = null;
        if (PopupManager.Instance.IsPopupOpen<BoardwalkPopup>() && BoardwalkManager.Instance.UpgradableStreet is { } street
            && TipManager.Instance.ShowTip(TipId.BoardwalkUpgradeAvailable))
            BoardwalkPopup.Open(street);
    }
}
