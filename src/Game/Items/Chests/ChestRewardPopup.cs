using Quillfern.Engine;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Items;

/// <summary>Shows a chest opening. Each press takes the player one step further, and the last one closes the popup.</summary>
public sealed class ChestRewardPopup : BasePopup<OpenedChest>
{
    private ChestShow? m_Show;

    public override PopupKind Kind => PopupKind.Screen;
    protected override bool ShowsOneByOne => true;

    protected override Node Build() => m_Show = new ChestShow(Arguments, Hide);

    public override bool Dismiss()
    {
        m_Show?.GoOn();
        return true;
    }

    protected override void OnHidden()
    {
        for (var i = 0; i < Arguments.Rewards.Count; i++) (Arguments.Rewards[i] with { From = m_Show?.PlaceOf(i) ?? default }).Fly();
        // Chests that wait behind this one may end without being shown, and then have no places here.
        m_Show = null;
    }
}
