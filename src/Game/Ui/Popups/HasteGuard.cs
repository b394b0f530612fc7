using System.Numerics;
using Quillfern.Engine;

namespace Quillfern.Game.Ui;

/// <summary>
/// Lies over all popups for a moment after one has come or gone and takes the presses: the second half of a double click answers nothing
/// that has only just come up, and reaches nothing that has only just been uncovered.
/// </summary>
internal sealed class HasteGuard : Node
{
    private const double SECONDS = 0.3;

    private double m_Until = double.NegativeInfinity;
    private long m_LastFrame = -1;

    public HasteGuard()
    {
        Name = "HasteGuard";
        Stretch = 0;
        MeetsPointer = true;
    }

    public void Begin()
    {
        m_Until = Stage.Current.Time.Real + SECONDS;
        // Where frames take long, the next one brings what was clicked before anybody could see the change.
        m_LastFrame = Stage.Current.Time.Frame + 1;
    }

    public override bool Covers(Vector2 local) => Stage.Current.Time.Frame <= m_LastFrame || Stage.Current.Time.Real < m_Until;
}
