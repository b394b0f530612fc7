using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Poker.Hud;

/// <summary>
/// A dot for each seat of a table that waits for players. Those of taken seats are filled, and those of free seats hop one after the other.
/// </summary>
internal sealed class SeatDots : Node
{
    private const int IN_ROW = 5;
    private const float SIZE = 15, STEP = 18, HOP = 5, HOP_SECONDS = 0.33f, NEXT_HOPS_AFTER = 0.1f, PAUSE = 2;

    private readonly List<Dot> m_Dots = [];

    /// <param name="taken">The number of taken seats.</param>
    /// <param name="seats">The number of all seats; 0 if it isn't known yet.</param>
    public void Show(int taken, int seats)
    {
        if (m_Dots.Count == 0)
            foreach (var row in Enumerable.Range(0, seats).Chunk(IN_ROW))
                foreach (var seat in row)
                {
                    m_Dots.Add(new Dot(((seats - 1) / IN_ROW / 2f - seat / IN_ROW) * STEP) { X = (seat % IN_ROW - (row.Length - 1) / 2f) * STEP });
                    Add(m_Dots[^1]);
                }
        foreach (var (i, dot) in m_Dots.Index()) dot.IsTaken = i < taken;
    }

    protected override void OnEnable() => Run(HopAgainAndAgain());

    private IEnumerator HopAgainAndAgain()
    {
        while (true)
        {
            foreach (var (i, dot) in m_Dots.Index())
                if (!dot.IsTaken) dot.Hop(i * NEXT_HOPS_AFTER);
            yield return new Seconds(2 * HOP_SECONDS + PAUSE);
        }
    }

    private sealed class Dot : Node
    {
        private readonly float m_Y;
        private readonly Image m_Fill = new("ui/dot", SIZE) { Tint = "#FFD04F", Alpha = 0 };

        public Dot(float y)
        {
            Y = m_Y = y;
            Add(new Image("ui/dot", SIZE) { Tint = "#9CC0EE60" }, m_Fill);
        }

        public bool IsTaken
        {
            get;
            set
            {
                if (field == value) return;
                field = value;
                m_Fill.TweenAlpha(value ? 1 : 0, 0.1f, Ease.Linear).Replacing();
                this.TweenY(m_Y, HOP_SECONDS, Ease.OutBack).Replacing();
            }
        }

        public void Hop(float delay) => this.TweenY(m_Y + HOP, HOP_SECONDS, Ease.OutSine).Delay(delay).Replacing().Scenery()
            .OnComplete(() => this.TweenY(m_Y, HOP_SECONDS, Ease.OutBack).Replacing().Scenery());
    }
}
