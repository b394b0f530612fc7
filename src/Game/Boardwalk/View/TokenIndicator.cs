using System.Numerics;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Street;

namespace Quillfern.Game.Boardwalk.View;

/// <summary>A button that leads back to the player's piece, shown while the piece isn't in the middle.</summary>
internal sealed class TokenIndicator : Pressable
{
    private readonly BoardView m_Street;
    private readonly Image m_Round = new("ui/btn_round_naked", 100), m_Arrow = new("icons/arrow_right", 40) { Tint = "#FFE08A" };
    private readonly Image m_Token;

    /// <summary>The light of the deluxe dice that the player is rolling.</summary>
    private readonly Image m_Glow = new("fx/glow", 220) { Light = true, Active = false };

    public TokenIndicator(BoardView street)
    {
        (m_Street, Size, Name) = (street, new Vector2(124, 100), "BackToToken");
        Add(m_Glow);
        Add(m_Round);
        Add(m_Token = new Image(street.Token) { Y = 8, Size = new Vector2(74) });
        Add(m_Arrow);
    }

    /// <summary>Shows or hides the button. Its arrow points along the shorter way to the piece.</summary>
    public void Refresh()
    {
        var isAway = m_Street.AimedTile != m_Street.TokenTile;
        if (isAway != (Alpha > 0)) (Alpha, Interactable) = (isAway ? 1 : 0, isAway);
        if (!isAway) return;
        if (m_Token.Picture != m_Street.Token) m_Token.Picture = m_Street.Token;
        var side = m_Street.SideOf(m_Street.TokenTile);
        m_Glow.X = m_Round.X = m_Token.X = -12 * side;
        m_Glow.Active = m_Street.Factors is not null;
        if (m_Street.Factors is { Glow: var glow }) m_Glow.Tint = glow;
        (m_Arrow.X, m_Arrow.Scale) = (48 * side, new Vector2(side, 1));
    }

    protected override void OnPress() => m_Street.GoTo(m_Street.TokenTile);
}
