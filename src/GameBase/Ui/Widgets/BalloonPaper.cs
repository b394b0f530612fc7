using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>A speech balloon that fits its content. The node's position is the tip of the balloon's tail.</summary>
public sealed class BalloonPaper : Node
{
    private const float TAIL_HEIGHT = 30, TAIL_FROM_SIDE = 40;

    private readonly Image m_Tail;

    /// <param name="leansLeft">Whether most of the balloon is to the left of its tail, for speakers near the right edge.</param>
    /// <param name="hangs">Whether the balloon is below its tail, for speakers high up in the window.</param>
    public BalloonPaper(Node said, Edges padding, bool leansLeft = false, bool hangs = false)
    {
        Add(Body = new Fit { Padding = padding, Content = { new Frame("ui/balloon") { Stretch = 0 }, said } });
        Add(m_Tail = new Image("ui/balloon_tail", 44));
        Turn(leansLeft, hangs);
    }

    public Node Body { get; }

    /// <summary>The distance from the tip of the tail to the opposite edge of the balloon.</summary>
    public float Reach => TAIL_HEIGHT + Body.PreferredSize.Y;

    /// <summary>Changes on which sides of its tail the balloon is, after the speaker has moved.</summary>
    /// <param name="points">Whether the tail is visible. It would mislead if something else stands between it and the speaker.</param>
    public void Turn(bool leansLeft, bool hangs, bool points = true)
    {
        m_Tail.Active = points;
        var (side, up) = (leansLeft ? -1 : 1, hangs ? -1 : 1);
        (Body.Pivot, Body.Position) = (new Vector2(leansLeft ? 1 : 0, hangs ? 1 : 0), new Vector2(-side * TAIL_FROM_SIDE, up * TAIL_HEIGHT));
        (m_Tail.Position, m_Tail.Scale) = (new Vector2(side * 8, up * (TAIL_HEIGHT - 11)), new Vector2(side, up));
    }
}
