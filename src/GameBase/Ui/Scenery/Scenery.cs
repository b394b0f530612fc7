using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Ui;

/// <summary>
/// A picture of 2560 × 1440 behind everything else. Windows narrower than 4:3 are higher than the picture, so there its upper and lower edge
/// fade into the colour of the night.
/// </summary>
public sealed class Scenery : Node
{
    private const float HEIGHT = 1440, FADE = 240;

    private readonly Node m_Fades;

    public Scenery(string picture, Colour night)
    {
        Size = new Vector2(2560, HEIGHT);
        Add(new Image(picture, 2560));
        Add(m_Fades = new Node
        {
            Stretch = 0,
            Content =
            {
                new Shade(night, night with { A = 0 }) { Anchor = Anchors.Top, Sides = (0, 0), Height = FADE },
                new Shade(night with { A = 0 }, night) { Anchor = Anchors.Bottom, Sides = (0, 0), Height = FADE },
            },
        });
    }

    protected override bool Arranges => true;
    protected override void Arrange() => m_Fades.Alpha = Stage.Current.Screen.Canvas.Y > HEIGHT + 1 ? 1 : 0;
}
