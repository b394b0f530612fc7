using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// A picture of 2560 × 1440 behind everything else. Windows narrower than 4:3 are higher than the picture, so there its upper and lower edge
/// fade into the colour of the night. In windows that are wider than the picture, its reflections continue it on both sides.
/// </summary>
public sealed class Scenery : Node
{
    private const float WIDTH = 2560, HEIGHT = 1440, FADE = 240;

    /// <summary>How far the fades reach beyond the picture. Otherwise, its last row of pixels could shine out between fade and night.</summary>
    private const float BEYOND = 4;

    private readonly Node m_Fades, m_Beside = new();

    /// <param name="tint">The colour by which the picture is multiplied; null for none.</param>
    public Scenery(string picture, Colour night, Colour? tint = null)
    {
        Size = new Vector2(WIDTH, HEIGHT);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            m_Beside.Add(new Image(picture, WIDTH) { X = side * (WIDTH - 1), Scale = new Vector2(-1, 1), Tint = tint ?? Colour.White });
        Add(m_Beside);
        Add(new Image(picture, WIDTH) { Tint = tint ?? Colour.White });
        Add(m_Fades = new Node
        {
            Stretch = 0,
            Content =
            {
                new Shade(night, night with { A = 0 }) { Anchor = Anchors.Top, Y = BEYOND, Sides = (0, 0), Height = FADE },
                new Shade(night with { A = 0 }, night) { Anchor = Anchors.Bottom, Y = -BEYOND, Sides = (0, 0), Height = FADE },
            },
        });
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        var window = Stage.Current.Screen.Canvas;
        m_Beside.Active = window.X > WIDTH;
        m_Fades.Alpha = window.Y > HEIGHT + 1 ? 1 : 0;
    }
}
