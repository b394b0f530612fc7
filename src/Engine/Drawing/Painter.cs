using System.Numerics;

namespace Quillfern.Engine.Drawing;

/// <summary>A corner of a mesh. Texture coordinates run from 0 to 1, from the picture's upper left corner.</summary>
public readonly record struct Vertex(Vector2 Position, Vector2 Texture, Colour Colour);

/// <summary>
/// Draws pictures, shapes and texts for a host. Positions are in the space of <see cref="Transform"/>, with y up. Opacity, greyness and
/// light apply to everything drawn until they are changed.
/// </summary>
public abstract class Painter
{
    /// <summary>The largest number of corners in one mesh. A mesh may have 1.5 times as many indices, enough for separate boxes.</summary>
    public const int MOST_CORNERS = 16_384;

    private Matrix3x2 m_Transform = Matrix3x2.Identity;

    /// <summary>Converts the positions of what is drawn to points of the canvas.</summary>
    public Matrix3x2 Transform
    {
        get => m_Transform;
        set
        {
            m_Transform = value;
            IsStill = false;
        }
    }

    /// <summary>
    /// Whether the node that is being drawn is where it was in the last frame. False in perspective, and after <see cref="Transform"/> was
    /// set. Resting pictures get pixels made for exactly their size and, if they are upright, are aligned to whole pixels. Moving ones are
    /// scaled smoothly, mostly from the pixels that exist.
    /// </summary>
    public bool IsStill { get; private set; }

    /// <summary>The perspective in which everything is drawn. Null for flat drawing, which is the normal case.</summary>
    public Slant? Slant { get; set; }

    public float Alpha { get; set; } = 1;

    /// <summary>How grey everything is drawn: 0 keeps the colours, 1 removes them.</summary>
    public float Grey { get; set; }

    /// <summary>Whether colours are added to those behind them, like light, instead of covering them.</summary>
    public bool Light { get; set; }

    /// <summary>Sets the space, the opacity and the greyness for drawing a node.</summary>
    internal void Enter(Node node, float alpha, float grey)
    {
        m_Transform = node.World;
        IsStill = node.IsStill && Slant is null;
        Alpha = alpha;
        Grey = grey;
    }

    /// <summary>Draws the whole picture, stretched over a box.</summary>
    public abstract void Draw(Picture picture, in Box box, Colour tint);

    /// <summary>
    /// Draws a picture with borders that keep their size. The box doesn't include the picture's shadows, which reach beyond it. A picture
    /// without a <see cref="Picture.Slice"/> is stretched as a whole.
    /// </summary>
    public abstract void DrawNine(Picture picture, in Box box, Colour tint);

    /// <summary>Draws triangles of a picture, or of plain colour if the picture is null.</summary>
    public abstract void DrawMesh(Picture? picture, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices);

    /// <summary>Fills a box with a gradient from top to bottom.</summary>
    public abstract void Fill(in Box box, Colour top, Colour bottom);

    /// <summary>Writes one line of plain text. <paramref name="start"/> is the left end of its baseline.</summary>
    public abstract void Write(string text, TextLook look, float size, Vector2 start, Colour tint);

    /// <summary>Cuts off what is drawn outside a box until <see cref="PopClip"/>.</summary>
    public abstract void PushClip(in Box box);
    public abstract void PopClip();
}
