using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Boardwalk.Prestige;

/// <summary>The boards as a row of medals, with the selected one largest and in the middle. The player can push them sideways.</summary>
internal sealed class MedalShelf : Node
{
    private const int MOST_BESIDE = 2;
    private const float STEP = 214, STEP_SECONDS = 0.33f, SHORTEST_PUSH = 60;

    private readonly BoardwalkData m_Board;
    private readonly Action<int> m_Turn;
    private readonly Node m_Medals = new();
    private float m_Pushed;

    /// <param name="turn">Called with 1 or -1 when the player pushes the row to the next or previous board.</param>
    public MedalShelf(BoardwalkData board, Action<int> turn)
    {
        (m_Board, m_Turn, Size, Y) = (board, turn, new Vector2(1180, 300), 186);
        Add(m_Medals);
        With.Add(new PointerEvents
        {
            DragBegan = _ => m_Pushed = 0,
            Dragged = at => m_Pushed += at.Moved.X / WorldScale,
            DragEnded = _ =>
            {
                if (MathF.Abs(m_Pushed) > SHORTEST_PUSH) m_Turn(-Math.Sign(m_Pushed));
            },
        });
    }

    /// <param name="way">The side from which the selected board slides in: 1 for the right, -1 for the left, 0 if it doesn't move.</param>
    public void Show(int shown, int way)
    {
        m_Medals.Clear();
        for (var number = Math.Max(1, shown - MOST_BESIDE); number <= Math.Min(m_Board.BoardCount, shown + MOST_BESIDE); number++)
            m_Medals.Add(Medal(number, number - shown));
        m_Medals.X = way * STEP;
        m_Medals.TweenX(0, STEP_SECONDS, Ease.OutCubic).Replacing();
    }

    private Node Medal(int number, int aside)
    {
        var own = m_Board.BoardwalkLevel;
        var isDone = number < own || number == own && m_Board.UpgradeProgress == m_Board.TotalUpgrades;
        var medal = new Node { Position = new Vector2(aside * STEP + Math.Sign(aside) * 54, aside == 0 ? 6 : -14) };
        if (aside == 0) medal.Add(new Image("fx/rays", 520) { Tint = "#F2C264", Alpha = 0.5f });
        medal.Add(new Image(BoardLook.MedalOf(number, isDone), aside == 0 ? 290 : 176 - 22 * Math.Abs(aside))
        {
            Grey = number > own ? 0.75f : 0,
            Alpha = number > own ? 0.6f : 1,
        });
        if (number > own) medal.Add(new Image("icons/lock", 64) { Y = -4 });
        return medal;
    }
}
