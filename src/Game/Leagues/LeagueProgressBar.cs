using Quillfern.Engine;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Leagues;

/// <summary>Shows the player's progress to the next rank, and the checkpoint from which they can't fall back this week.</summary>
public sealed class LeagueProgressBar : Node
{
    private const float HEIGHT = 32;

    private readonly ProgressBar m_Bar;
    private readonly CheckpointFlag m_Flag;

    public LeagueProgressBar(float width)
    {
        Add(m_Bar = new ProgressBar(width, HEIGHT) { ShowsText = false });
        Add(m_Flag = new CheckpointFlag(width) { Y = 12 });
        SetProgress();
    }

    public void SetProgress()
    {
        var (done, needed) = LeagueManager.Instance.Data.Progress;
        m_Bar.SetProgress(done, needed);
        m_Flag.Show(done);
    }
}
