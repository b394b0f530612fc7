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
    public BoardPurse()
    {
        Anchor = Anchors.TopLeft;
        Add(new ProfileHUDButton { Position = new Vector2(86, -84) });
        Add(new PopupChipCounter { Position = new Vector2(361, -62), More = static () => HUDEvents.OnChipsHUDButtonClicked.Raise() });
        Add(new PopupMoneyCounter { Position = new Vector2(699, -62), More = static () => HUDEvents.OnHalvestraMoneyHUDButtonClicked.Raise() });
    }
}
