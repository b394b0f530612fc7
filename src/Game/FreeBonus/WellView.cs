using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.FreeBonus;

/// <summary>A well on the green. Its bucket comes up full when a free bonus is ready.</summary>
internal sealed class WellView : Node
{
    private const float RISE_SECONDS = 1.2f, SINK_SECONDS = 0.6f;
    private const float UP = -90, DEPTH = 130;

    /// <summary>The scale of the rope when the bucket is up and when it is down. At 1 the rope is as long as its drawing.</summary>
    private const float SHORT_ROPE = 0.2f, LONG_ROPE = SHORT_ROPE + DEPTH / 200;

    private const float TURNS = 3, DOWN_CRANK = -120, SWAY = 4;

    private readonly string m_Full;
    private readonly Node m_Sparks, m_Swing;
    private readonly Image m_Rays = new("fx/rays", 560) { Light = true, Active = false };
    private readonly Image m_Glow = new("fx/glow", 400) { Light = true, Tint = "#FFB84AC0", Y = UP + 22, Active = false };
    private readonly Image m_Rope = new("free/rope") { Pivot = Anchors.Top, Scale = new Vector2(1, LONG_ROPE) };
    private readonly Image m_Bucket;
    private readonly Image m_Crank = new("free/crank") { Pivot = new Vector2(14f / 120, 1 - 16f / 70), Position = new Vector2(146, 64), Rotation = DOWN_CRANK };

    /// <param name="full">The picture of the full bucket.</param>
    public WellView(string full)
    {
        m_Full = full;
        m_Bucket = new Image(full, 150) { Y = UP - DEPTH, Active = false };
        m_Sparks = new Node { Active = false, Content = { Celebration.Sparks(new Vector2(230, 100)) } };
        m_Swing = new Node { Y = 48, Content = { m_Rope, m_Glow, m_Bucket } };
        Add(new Image("free/green", 440));
        Add(new Node
        {
            Y = 4,
            Scale = new Vector2(0.84f),
            Content = { m_Rays, new Image("free/well"), m_Swing, new Image("free/well_front") { Y = -154 }, m_Crank, m_Sparks },
        });
    }

    /// <summary>Whether a full bucket hangs under the roof.</summary>
    public bool IsUp { get; private set; }

    public void DrawUp()
    {
        if (IsUp) return;
        IsUp = true;
        m_Bucket.Show(m_Full);
        m_Bucket.Active = m_Rays.Active = m_Glow.Active = true;
        m_Rays.Alpha = m_Glow.Alpha = 0;
        m_Rays.TweenAlpha(0.55f, RISE_SECONDS).Replacing();
        m_Glow.TweenAlpha(1, RISE_SECONDS).Replacing();
        Turn(UP, SHORT_ROPE, TURNS * 360, RISE_SECONDS, Ease.InOutQuad).OnComplete(() => m_Sparks.Active = true);
        // The bucket sways less and less, and hangs still when it has arrived.
        m_Swing.Rotation = 0;
        Tween.Between(0f, 1f, RISE_SECONDS, part => m_Swing.Rotation = SWAY * MathF.Sin(part * 4 * MathF.PI) * (1 - part)).Of(m_Swing);
    }

    public void LetDown()
    {
        if (!IsUp) return;
        IsUp = m_Sparks.Active = m_Rays.Active = m_Glow.Active = false;
        m_Bucket.Show("free/bucket");
        Turn(UP - DEPTH, LONG_ROPE, DOWN_CRANK, SINK_SECONDS, Ease.InQuad).OnComplete(() => m_Bucket.Active = false);
    }

    private Tween Turn(float bucket, float rope, float crank, float seconds, Ease ease)
    {
        m_Rope.TweenScale(new Vector2(1, rope), seconds, ease).Replacing();
        m_Crank.TweenRotation(crank, seconds, ease).Replacing();
        return m_Bucket.TweenY(bucket, seconds, ease).Replacing();
    }
}
