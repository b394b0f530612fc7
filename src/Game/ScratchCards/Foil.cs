using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;

namespace Quillfern.Game.ScratchCards;

/// <summary>
/// The metal layer on a scratch card. It is drawn as a grid, and each corner of the grid knows how much metal is left there.
/// </summary>
public sealed class Foil : Node
{
    private const int ACROSS = 70, UP = 58;
    private const float BRUSH = 46, SOFT = 9, HOLE_SECONDS = 0.5f;

    private readonly Picture m_Picture = Stage.Current.Host.Pictures[ScratchCardPopup.FOIL];
    private readonly float[] m_Left = new float[(ACROSS + 1) * (UP + 1)];
    private readonly Vertex[] m_Corners = new Vertex[(ACROSS + 1) * (UP + 1)];
    private readonly ushort[] m_Indices = new ushort[ACROSS * UP * 6];

    public Foil()
    {
        Size = m_Picture.Size;
        Array.Fill(m_Left, 1);
        for (var y = 0; y < UP; y++)
            for (var x = 0; x < ACROSS; x++)
            {
                var corner = y * (ACROSS + 1) + x;
                ReadOnlySpan<int> square = [corner, corner + 1, corner + ACROSS + 1, corner + 1, corner + ACROSS + 2, corner + ACROSS + 1];
                for (var i = 0; i < 6; i++) m_Indices[(y * ACROSS + x) * 6 + i] = (ushort)square[i];
            }
    }

    public Colour Tint { get; init; } = Colour.White;

    /// <summary>Removes metal along a line. There are no gaps, however long the line is.</summary>
    public void Scratch(Vector2 from, Vector2 to)
    {
        var way = to - from;
        for (var i = 0; i < m_Left.Length; i++)
        {
            var at = Place(i);
            var part = way == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(at - from, way) / way.LengthSquared(), 0, 1);
            // Torn metal never has quite a straight edge.
            var rough = 6 * MathF.Sin(at.X * 0.071f + at.Y * 0.043f) + 4 * MathF.Sin(at.X * 0.037f - at.Y * 0.093f);
            m_Left[i] = Math.Min(m_Left[i], Math.Clamp((Vector2.Distance(at, from + way * part) + rough - BRUSH) / SOFT, 0, 1));
        }
    }

    /// <summary>Removes the rest of the metal, in a hole that grows from the middle.</summary>
    public Tween Open() => Tween.Between(0f, Size.Length() / 2 + SOFT, HOLE_SECONDS, radius =>
    {
        for (var i = 0; i < m_Left.Length; i++) m_Left[i] = Math.Min(m_Left[i], Math.Clamp((Place(i).Length() - radius) / SOFT, 0, 1));
    }, Ease.InExpo).Of(this);

    /// <summary>Returns how much of an area is free of metal, 0 to 1.</summary>
    public float FreeIn(Box box)
    {
        var (free, all) = (0f, 0);
        for (var i = 0; i < m_Left.Length; i++)
        {
            if (!box.Contains(Place(i))) continue;
            free += 1 - m_Left[i];
            all++;
        }
        return all == 0 ? 1 : free / all;
    }

    protected override void Draw(Painter painter)
    {
        for (var i = 0; i < m_Corners.Length; i++)
        {
            var place = Place(i);
            m_Corners[i] = new Vertex(place, new Vector2(place.X / Size.X + 0.5f, 0.5f - place.Y / Size.Y), Tint.Fade(m_Left[i]));
        }
        painter.DrawMesh(m_Picture, m_Corners, m_Indices);
    }

    private Vector2 Place(int corner) => new Vector2(corner % (ACROSS + 1) / (float)ACROSS - 0.5f, corner / (ACROSS + 1) / (float)UP - 0.5f) * Size;
}
