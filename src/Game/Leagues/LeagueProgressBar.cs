using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Leagues;

/// <summary>How far the player is towards the next rank. A flag marks from where on he doesn't fall back; it gets a tick when he is there.</summary>
public sealed class LeagueProgressBar : Node
{
    private const float HEIGHT = 32;

    private readonly ProgressBar m_Bar;
    private readonly Node m_Flag;
    private readonly Image m_Tick = new("icons/check", 30) { Position = new Vector2(12, -12) };
    private readonly float m_Width;

    public LeagueProgressBar(float width)
    {
        m_Width = width;
        Add(m_Bar = new ProgressBar(width, HEIGHT) { ShowsText = false });
        Add(m_Flag = new Node { Y = 12, Content = { new Image("icons/club", 46) { X = 12 }, m_Tick } });
        SetProgress();
    }

    public void SetProgress()
    {
        var (done, needed) = LeagueManager.Instance.Data.Progress;
        var checkpoint = LeagueManager.Instance.Unranked ? 0 : LeagueManager.Instance.CurrentLeague?.checkpointPoints ?? 0;
        m_Bar.SetProgress(done, needed);
        m_Flag.Active = checkpoint > 0;
        m_Tick.Active = done >= checkpoint;
        m_Flag.X = m_Width * (checkpoint / (float)Math.Max(1, needed) - 0.5f);
    }
}
