using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Tables.View;

/// <summary>The tag over a seat with the player's last move, or with a state such as "Away".</summary>
public sealed class GameStateView : Node
{
    private const float SLIDE = 75;

    /// <summary>The width of the seat's plate. A wider tag would cover a part of the neighbour's tag.</summary>
    private const float WIDEST = 188;

    private readonly Tag m_Tag = new() { Widest = WIDEST, Active = false };

    public GameStateView() => Add(m_Tag);

    /// <summary>The move or state that is shown now. Null if there is none.</summary>
    public GameState? Current { get; private set; }

    public void Show(GameState state, bool instant)
    {
        if (Current == state) return;
        Current = state;
        // The animation that hides the previous move is stopped, since its end would hide the new move, too.
        Tween.Kill(m_Tag);
        m_Tag.Show(LanguageKeys.GetGameStateLanguageKey(state), ColourOf(state));
        (m_Tag.Active, m_Tag.Alpha, m_Tag.X) = (true, 1, 0);
        if (instant) return;
        (m_Tag.Alpha, m_Tag.X) = (0, SLIDE);
        m_Tag.TweenX(0, 0.33f, Ease.OutExpo);
        m_Tag.TweenAlpha(1, 0.13f, Ease.Linear).Delay(0.1f);
    }

    public void Hide(bool instant)
    {
        if (Current is null) return;
        Current = null;
        Tween.Kill(m_Tag);
        if (instant)
        {
            m_Tag.Active = false;
            return;
        }
        m_Tag.TweenX(-SLIDE, 0.33f, Ease.InExpo).OnComplete(() => m_Tag.Active = false);
        m_Tag.TweenAlpha(0, 0.13f, Ease.Linear).Delay(0.1f);
    }

    private static Colour ColourOf(GameState state) => state switch
    {
        GameState.SmallBlind or GameState.BigBlind or GameState.Split => "#9CC8F2",
        GameState.Call or GameState.Hit => "#8BE08A",
        GameState.Bet or GameState.Raise or GameState.Double => "#FFC86B",
        GameState.AllIn or GameState.Stand => "#FF8A7E",
        GameState.Winner => "#FFD04F",
        GameState.Fold or GameState.Away => "#9AA3B0",
        _ => "#FFF3D8",
    };
}
