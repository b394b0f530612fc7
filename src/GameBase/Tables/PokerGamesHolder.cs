using Quillfern.Engine;
using Quillfern.Engine.Motion;

namespace Quillfern.GameBase.Tables;

/// <summary>
/// Holds the open tables, one below the other. It moves so that one of them is on the screen, while the others play on out of sight.
/// </summary>
public sealed class PokerGamesHolder : Node
{
    /// <summary>The distance from one table to the next. It is larger than the height of any screen.</summary>
    private const float ROOM_HEIGHT_OFFSET_ROOT = -6000;

    private const float CROSS_FADE = 0.3f;

    private readonly Node? m_Garden;

    /// <summary>The view of the last table, which covers the next one until the player has entered it. Null if there is none.</summary>
    private Node? m_LastView;

    /// <param name="garden">Shown until the first table is open.</param>
    public PokerGamesHolder(Node? garden = null)
    {
        Stretch = 0;
        m_Garden = garden;
        if (garden is not null) Add(garden);
    }

    /// <summary>Whether the view of the last table is still on the screen, so that a new one needn't appear.</summary>
    internal bool IsCovered => m_LastView is { IsDestroyed: false };

    internal void Hang(BaseGame game)
    {
        // The view of the last table is still on the screen, and covers the new table until the player has entered it.
        if (m_LastView is { IsDestroyed: false, Y: var place }) game.Y = place;
        while (GamesController.Instance.Games.Any(other => other != game && other.Y == game.Y)) game.Y += ROOM_HEIGHT_OFFSET_ROOT;
        Add(game);
        m_Garden?.Destroy();
        if (m_LastView is not { IsDestroyed: false } last) return;
        last.BringToFront();
        game.Table.Events.OnEntered.Add(() =>
        {
            // A lesson that was interrupted is left at once, to begin it again at another table.
            if (m_LastView != last || game.IsLeaving) return;
            m_LastView = null;
            last.TweenAlpha(0, CROSS_FADE, Ease.Linear).Delay(CROSS_FADE).OnComplete(last.Destroy);
        });
    }

    internal void Show(BaseGame game)
    {
        Position = -game.Position;
        game.ComeIntoSight();
    }

    /// <summary>
    /// Keeps the view of the last table in sight, so that the screen is never empty. It stays until the scene changes or another table has
    /// been entered.
    /// </summary>
    /// <param name="isJoining">Whether another table is being joined. If not, the lobby is about to appear.</param>
    internal void LeaveInSight(BaseGame game, bool isJoining)
    {
        if (game.View is not { } view) return;
        game.Table.EndTurn();
        if (m_LastView is { IsDestroyed: false } last)
        {
            // The player has never seen this table, since the last one still covers it.
            if (last.Y == game.Y) return;
            last.Destroy();
        }
        view.Interactable = false;
        m_LastView = new Node { Stretch = 0, Y = game.Y };
        Add(m_LastView);
        view.MoveTo(m_LastView);
        // The popup in which the player has decided to leave still darkens the table. A picture of the popup stays, so that the table
        // doesn't become bright for a moment. Before another table, that may last for seconds, in which a dead question would be in the way.
        if ((game.IsLeaving || game.IsFinished) && !isJoining) m_LastView.Add(game.Popups.GivePicture());
    }
}
