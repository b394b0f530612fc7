using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Leagues;

/// <summary>
/// Marks the checkpoint on the bar to the next rank. A player who has reached it keeps their rank at the end of the week, and the flag gets
/// a tick.
/// </summary>
public sealed class CheckpointFlag : Node
{
    private const float WIDTH = 46, JUMP = 22;

    private readonly Node m_Cloth;
    private readonly Image m_Tick = new("icons/check", 30) { X = 12 };
    private readonly float m_Width;

    /// <param name="width">The width of the bar. This node has to be placed at the bar's middle.</param>
    /// <param name="size">The scale; 1 is the size in the league's popup.</param>
    public CheckpointFlag(float width, float size = 1)
    {
        m_Width = width;
        m_Tick.Y = -12;
        Add(m_Cloth = new Node { new Image("icons/club", WIDTH) { X = 12 }, m_Tick });
        Scale = new(size);
    }

    /// <summary>Moves the flag to the checkpoint of the player's current rank. Hidden if the player can't lose that rank.</summary>
    public void Show(long done)
    {
        var (league, needed) =
            (LeagueManager.Instance.Unranked ? null : LeagueManager.Instance.CurrentLeague, Math.Max(1, LeagueManager.Instance.Data.Progress.Needed));
        Active = league is { checkpointPoints: > 0 } && !LeagueManager.Instance.IsLowest;
        m_Tick.Active = done >= league?.checkpointPoints;
        X = m_Width * ((league?.checkpointPoints ?? 0) / (float)needed - 0.5f);
    }

    /// <summary>Lets the flag jump if the player has just reached the checkpoint. Returns whether the flag jumps.</summary>
    public bool Pass(long done)
    {
        if (!Active || m_Tick.Active || done < LeagueManager.Instance.CurrentLeague?.checkpointPoints) return false;
        m_Tick.Active = true;
        m_Tick.Scale = default;
        m_Tick.TweenScale(1, 0.33f, Ease.OutBack).Delay(0.2f);
        new Sequence().Append(m_Cloth.TweenY(JUMP, 0.2f, Ease.OutQuad)).Append(m_Cloth.TweenY(0, 0.25f, Ease.OutBounce)).Of(m_Cloth);
        return true;
    }
}
