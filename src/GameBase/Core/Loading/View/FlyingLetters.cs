using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Core.Loading.View;

/// <summary>
/// The letters of the logo as they fly towards the player. The hole in the first letter is cut out of the backdrop: the next scene is
/// visible first through it and then everywhere. The node's position is the middle of the hole.
/// </summary>
internal sealed class FlyingLetters(Backdrop backdrop) : Node, IUpdate
{
    private readonly Picture m_Letters = Stage.Current.Host.Pictures["logo/letters"];

    /// <summary>How large one unit of the logo's drawing is before the flight, in canvas units.</summary>
    public float Rest { get; set; } = 1;

    /// <summary>
    /// How much the letters are enlarged. The node itself isn't scaled, since the picture of the letters would then be rendered up to forty
    /// thousand pixels wide.
    /// </summary>
    public float Zoom { get; set; } = 1;

    /// <summary>How far the hole has opened, 0 to 1.</summary>
    public float Open { get; set; }

    public void TweenZoom(float to, float seconds, Ease ease) =>
        Tween.To(this, static letters => letters.Zoom, static (letters, zoom) => letters.Zoom = zoom, to, seconds, ease);

    public void TweenOpen(float to, float seconds, Ease ease) =>
        Tween.To(this, static letters => letters.Open, static (letters, open) => letters.Open = open, to, seconds, ease);

    public void Update() => backdrop.SetHole(Position, Logo.HOLE_RADIUS * Rest * Zoom * Open);

    protected override void Draw(Painter painter)
    {
        var unit = Rest * Zoom;
        var size = m_Letters.Size * unit;
        var box = new Box(-size / 2 - Logo.Hole * unit, size);
        ReadOnlySpan<Vertex> corners =
        [
            new(new Vector2(box.Left, box.Top), Vector2.Zero, Colour.White),
            new(new Vector2(box.Right, box.Top), Vector2.UnitX, Colour.White),
            new(new Vector2(box.Right, box.Bottom), Vector2.One, Colour.White),
            new(box.Corner, Vector2.UnitY, Colour.White),
        ];
        painter.DrawMesh(m_Letters, corners, [0, 1, 2, 0, 2, 3]);
    }
}
