using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Particles;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Poker.View;

/// <summary>The garden in which the table stands, with its pots, its lantern and its fireflies. It gets darker when a hand gets serious.</summary>
public sealed class TableBackdrop : Node
{
    private const float DUSK = 0.45f;

    private static readonly ParticleStyle m_Fireflies = new("scenes/light_dot")
    {
        Loops = true,
        Rate = 1.6f,
        Most = 20,
        Area = new Vector2(1900, 700),
        Lifetime = (5, 8),
        Direction = (20, 160),
        Speed = (6, 26),
        Size = (14, 34),
        ColourOverLife = [Colour.Clear, Colour.White, "#FFFFFF60", Colour.White, Colour.Clear],
        IsLight = true,
    };

    private readonly Shade m_Dusk = new("#0B1526") { Stretch = 0, Alpha = 0 };

    public TableBackdrop()
    {
        Stretch = 0;
        Add(new Image("scenes/garden") { Stretch = 0, Scaling = Scaling.Cover });
        Add(new Image("scenes/garden_pot") { Anchor = Anchors.BottomLeft, Pivot = Anchors.Centre, Position = new Vector2(200, 200) });
        Add(new Image("scenes/garden_pot")
        { Anchor = Anchors.BottomRight, Pivot = Anchors.Centre, Position = new Vector2(-200, 200), Scale = new Vector2(-1, 1) });
        Add(new Image("scenes/garden_lantern") { Anchor = Anchors.BottomLeft, Pivot = Anchors.Centre, Position = new Vector2(352, 90) });
        Add(new ParticleView(m_Fireflies) { PlaysAtOnce = true });
        Add(m_Dusk);
    }

    /// <summary>All eyes on the cards, or back to a merry evening.</summary>
    public void Darken(bool dark, bool instant) => m_Dusk.TweenAlpha(dark ? DUSK : 0, instant ? 0 : 0.6f, Ease.InOutSine).Replacing();
}
