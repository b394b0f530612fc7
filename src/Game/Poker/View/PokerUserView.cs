using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>The own player's seat. Beside it lie his cards, and under them what they are worth.</summary>
public sealed class PokerUserView : PokerPlayerView
{
    private readonly Label m_Hand = new("", TextLook.Light, 26) { Size = new Vector2(184, 40) };
    private readonly Frame m_HandBox;

    public PokerUserView(PokerPlayerData player) : base(player)
    {
        m_HandBox = new Frame("ui/label") { Size = new Vector2(200, 48), Position = new Vector2(218, -118), Content = { m_Hand }, Active = false };
        Add(m_HandBox);
    }

    /// <summary>The name of the best hand; empty hides it.</summary>
    public void SetHandRanking(Text hand)
    {
        m_Hand.Text = hand;
        m_HandBox.Active = !hand.IsEmpty;
    }
}
