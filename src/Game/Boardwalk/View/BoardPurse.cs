using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.View;

/// <summary>
/// The player's portrait and balances, in the same places as in the lobby. Won chips and board money fly to these counters.
/// </summary>
internal sealed class BoardPurse : Node
{
    private const float BEHIND_COUNTERS = 42, SLIDE_SECONDS = 0.2f;

    private readonly Node m_Tabs;

    public BoardPurse()
    {
        Anchor = Anchors.TopLeft;
        Add(new ProfileHUDButton { Position = new Vector2(86, -84) });
        var chips = new PopupChipCounter { Position = new Vector2(361, -62), More = static () => HUDEvents.OnChipsHUDButtonClicked.Raise() };
        var money = new PopupMoneyCounter { Position = new Vector2(699, -62), More = static () => HUDEvents.OnHalvestraMoneyHUDButtonClicked.Raise() };
        Add(m_Tabs = PurseHud.TabsBelow(chips, money), chips, money);
    }

    /// <summary>
    /// Whether the portrait and the counters can be pressed, and the tabs below the counters hang out. While something is shown on the
    /// street, a popup would cover it.
    /// </summary>
    public bool IsOpen
    {
        set
        {
            Interactable = value;
            m_Tabs.TweenY(value ? 0 : BEHIND_COUNTERS, SLIDE_SECONDS, Ease.OutQuad).Replacing();
        }
    }
}
