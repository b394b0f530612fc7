using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Game.Hud;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Boardwalk.View;

/// <summary>The player's face and what he owns, in the very places of the lobby, to whose counters all wins fly.</summary>
internal sealed class BoardPurse : Node
{
    private readonly PurseCounter m_Chips = new PopupChipCounter { Position = new Vector2(361, -62) }, m_Money = new PopupMoneyCounter { Position = new Vector2(699, -62) };

    public BoardPurse()
    {
        Anchor = Anchors.TopLeft;
        Add(new ProfileHUDButton { Position = new Vector2(86, -84) });
        Add(m_Chips);
        Add(m_Money);
    }

    /// <summary>Some of what has just come is held back until it is seen.</summary>
    public void FollowWallet()
    {
        m_Chips.FollowWallet();
        m_Money.FollowWallet();
    }
}
