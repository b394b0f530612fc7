using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Game.Hud;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Boardwalk.View;

/// <summary>
/// The player's portrait and balances, in the same places as in the lobby. Won chips and board money fly to these counters.
/// </summary>
internal sealed class BoardPurse : Node
{
    private readonly Node m_Tabs;

    public BoardPurse()
    {
        Anchor = Anchors.TopLeft;
        Add(new ProfileHUDButton { Position = new Vector2(86, -84) });
        var chips = new PopupChipCounter { Position = new Vector2(361, -62), More = static () => HUDEvents.OnChipsHUDButtonClicked.Raise() };
        var money = new PopupMoneyCounter { Position = new Vector2(699, -62), More = static () => HUDEvents.OnHalvestraMoneyHUDButtonClicked.Raise() };
        Add(m_Tabs = PurseHud.TabsBelow(chips, money), chips, money);
    }

    protected override bool Arranges => true;

    /// <summary>In tall windows, the panel with the player's progress on the board leaves no room for the tabs.</summary>
    protected override void Arrange() => m_Tabs.Active = !WindowShape.IsTall;
}
