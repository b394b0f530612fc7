/*
 * Draws one seat and animates its changes: the chip count, the turn and the fold. The turn has no
 * flag of its own; the ring's Active tells whether it runs, and EndTurn relies on that. StartTurn
 * goes through SetFolded, so a seat whose turn begins looks unfolded again. PokerUserView builds
 * on this class for the own player.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>A player's seat: his face, name and chips, his last move and his time to act. Stands by the middle of his picture.</summary>
public class PokerPlayerView : Node
{
    private const float PANEL_DROP = 12;

    private static readonly Colour m_FoldedPanel = "#B4BAC4";

    private readonly Node m_Face;
    /// <summary>
    /// The resting height -79 is repeated in StartTurn and EndTurn; change all three together.
    /// </summary>
    private readonly Frame m_Panel = new("ui/seat_panel") { Size = new Vector2(188, 74), Y = -79 };
    private readonly Label m_Name;
    private readonly Label m_Chips = new("", TextLook.Gold, 24) { Size = new Vector2(166, 30), Y = -18 };
    private readonly TurnRing m_Ring = new();

    public PokerPlayerView(PokerPlayerData player)
    {
        Player = player;
        m_Name = new Label(Words.ReformatName(player.UserName), TextLook.Plain, 22) { Size = new Vector2(166, 28), Y = 18 };
        m_Face = new Node
        {
            new Image(PlayerPictures.Of(player)) { Size = new Vector2(114) },
            new Image("ui/avatar_frame", 154),
        };
        m_Panel.Add(m_Name);
        m_Panel.Add(m_Chips);
        Add(m_Ring);
        Add(m_Face);
        Add(m_Panel);
        Add(State);
        ShowChips(player.UserChips, instant: true);
    }

    public PokerPlayerData Player { get; }
    public GameStateView State { get; } = new() { Y = 62 };

    /// <summary>The stack as it is shown, or counted towards.</summary>
    public long ChipsShown { get; private set; }
    public bool IsInTurn => m_Ring.Active;

    public void ShowChips(long chips, bool instant)
    {
        // Read before it is overwritten. The count starts from the last target, not from the
        // number on the label at that moment.
        var from = ChipsShown;
        ChipsShown = chips;
        if (instant || from == chips) m_Chips.Text = Amounts.StringFormatCurrencyWithoutSymbol(chips);
        else m_Chips.CurrencyCountTo(from, chips, 0.6f, Ease.OutQuad);
    }

    public void StartTurn(float seconds)
    {
        SetFolded(false, instant: false);
        m_Ring.Start(seconds);
        // Lowers the panel from -79 to -91 while the turn lasts.
        m_Panel.TweenY(-79 - PANEL_DROP, 0.33f, Ease.OutBack).Replacing();
    }

    public void EndTurn(bool instant)
    {
        // Without a running turn nothing is moved, so it can be called for a seat that isn't
        // acting.
        if (!m_Ring.Active) return;
        m_Ring.Stop(instant);
        m_Panel.TweenY(-79, instant ? 0 : 0.33f, Ease.OutBack).Replacing();
    }

    public void SetFolded(bool folded, bool instant)
    {
        // The instant case uses the same tweens with zero seconds, so that Replacing applies to it
        // as well.
        var seconds = instant ? 0 : 0.33f;
        m_Face.TweenScale(folded ? 0.9f : 1, seconds, Ease.InOutSine).Replacing();
        Tween.To(m_Face, static face => face.Grey, static (face, grey) => face.Grey = grey, folded ? 0.7f : 0, seconds).Replacing();
        // Tint and text looks change at once, even when face size and greyness take 0.33 s.
        m_Panel.Tint = folded ? m_FoldedPanel : Colour.White;
        m_Name.Look = folded ? TextLook.Soft : TextLook.Plain;
        m_Chips.Look = folded ? TextLook.Soft : TextLook.Gold;
    }
}
