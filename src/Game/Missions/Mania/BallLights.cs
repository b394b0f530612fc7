using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Missions;

/// <summary>The lights that the mirror ball throws on the wall. They drift a little and brighten in turn.</summary>
internal sealed class BallLights : Node
{
    private static readonly Colour[] m_Colours = ["#FF9CCB", "#9BEAD0", "#FFD98A", "#8FC8FF", "#C8A8FF"];

    public BallLights()
    {
        for (var i = 0; i < 34; i++)
        {
            var place = new Vector2(i * 0.618034f % 1, (i * 0.754878f + 0.3f) % 1);
            Add(new Image("fx/glow", 26 + i * 7 % 22)
            {
                Position = place * new Vector2(1140, 280) - new Vector2(570, 140),
                Light = true,
                Tint = m_Colours[i % m_Colours.Length],
            });
        }
    }

    protected override void OnStart()
    {
        this.TweenX(-20, 6, Ease.InOutSine).Forever(Rounds.Yoyo);
        for (var i = 0; i < Children.Count; i += 3) Children[i].TweenAlpha(0.3f, 1.2f, Ease.InOutSine).Delay(i * 0.1f).Forever(Rounds.Yoyo);
    }
}
