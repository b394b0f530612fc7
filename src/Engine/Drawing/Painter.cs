using System.Numerics;

namespace Quillfern.Engine.Drawing;

/// <summary>A corner of a mesh. Texture coordinates run from 0 to 1, from the picture's upper left corner.</summary>
public readonly record struct Vertex(Vector2 Position, Vector2 Texture, Colour Colour);

/// <summary>
/// What a host must be able to draw. Positions are in the space of <see cref="Transform"/>, y up; opacity, greyness and light hold for
/// everything drawn until they are changed.
/// </summary>
public abstract class Painter
{
    /// <summary>The most corners of one mesh; its indices may be half as many again, as many boxes need.</summary>
    public const int MOST_CORNERS = 16_384;

    private Matrix3x2 m_Transform = Matrix3x2.Identity;

    /// <summary>From the space in which is drawn to the canvas.</summary>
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
    /// Whether the space stands where it stood in the last picture. What doesn't move is laid onto whole pixels and gets pixels of exactly
    /// its size; what moves is drawn smoothly from those that are there.
    /// </summary>
    public bool IsStill { get; private set; }

    /// <summary>Bends the canvas: what is drawn lies on a plane in space. Null: flat, as nearly everything.</summary>
    public Slant? Slant { get; set; }

    public float Alpha { get; set; } = 1;

    /// <summary>How much colour is taken out, 0 to 1.</summary>
    public float Grey { get; set; }

    /// <summary>Adds to what is there instead of covering it.</summary>
    public bool Light { get; set; }

    /// <summary>Goes on in the space of a node.</summary>
    internal void Enter(Node node, float alpha, float grey)
    {
        m_Transform = node.World;
        IsStill = node.IsStill && Slant is null;
        Alpha = alpha;
        Grey = grey;
    }

    /// <summary>The whole picture, stretched over a box.</summary>
    public abstract void Draw(Picture picture, in Box box, Colour tint);

    /// <summary>
    /// A picture with borders that keep their size. The box is the visible one: shadows stand out of it. One without such borders is
    /// stretched as a whole.
    /// </summary>
    public abstract void DrawNine(Picture picture, in Box box, Colour tint);

    /// <summary>Triangles of a picture, or of plain colour when it is null.</summary>
    public abstract void DrawMesh(Picture? picture, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices);

    /// <summary>A box of colour, running from top to bottom.</summary>
    public abstract void Fill(in Box box, Colour top, Colour bottom);

    /// <summary>One line of plain text, beginning at a point on its baseline.</summary>
    public abstract void Write(string text, TextLook look, float size, Vector2 start, Colour tint);

    /// <summary>Cuts off what is drawn outside a box until <see cref="PopClip"/>.</summary>
    public abstract void PushClip(in Box box);
    public abstract void PopClip();
}
