using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine;

/// <summary>
/// The part of a node that defines its place: anchors in the parent, pivot, size, scale and rotation, in canvas units with y up.
/// </summary>
public partial class Node
{
    private Vector2 m_AnchorMin = new(0.5f, 0.5f);
    private Vector2 m_AnchorMax = new(0.5f, 0.5f);
    private Vector2 m_Pivot = new(0.5f, 0.5f);
    private Vector2 m_Position;
    private Vector2 m_Size;
    private Vector2 m_Scale = Vector2.One;
    private float m_Rotation;
    private Matrix3x2 m_World;
    private Vector2 m_Extent;
    private bool m_PlaceKnown;

    /// <summary>
    /// The point of the parent's box, 0 to 1, that the node's lower left corner follows. <see cref="AnchorMax"/> is the point that the
    /// upper right corner follows. If both points are equal, the node has a fixed size.
    /// </summary>
    public Vector2 AnchorMin { get => m_AnchorMin; set => Set(ref m_AnchorMin, value); }
    public Vector2 AnchorMax { get => m_AnchorMax; set => Set(ref m_AnchorMax, value); }

    /// <summary>The point of the node's own box, 0 to 1, at which the node is placed and around which it is scaled and turned.</summary>
    public Vector2 Pivot { get => m_Pivot; set => Set(ref m_Pivot, value); }

    /// <summary>The distance of the pivot from the anchor.</summary>
    public Vector2 Position { get => m_Position; set => Set(ref m_Position, value); }
    public float X { get => m_Position.X; set => Position = m_Position with { X = value }; }
    public float Y { get => m_Position.Y; set => Position = m_Position with { Y = value }; }

    /// <summary>
    /// How much larger the node is than the area between its anchors. If both anchors are equal, this is the node's whole size.
    /// </summary>
    public Vector2 Size
    {
        get => m_Size;
        set
        {
            if (m_Size == value) return;
            m_Size = value;
            PlaceChanged();
            LayoutChanged();
            StretchedChanged();
        }
    }

    public float Width { get => Extent.X; set => Size = m_Size with { X = m_Size.X + value - Extent.X }; }
    public float Height { get => Extent.Y; set => Size = m_Size with { Y = m_Size.Y + value - Extent.Y }; }

    public Vector2 Scale { get => m_Scale; set => Set(ref m_Scale, value); }

    /// <summary>Degrees, counter-clockwise.</summary>
    public float Rotation
    {
        get => m_Rotation;
        set
        {
            if (m_Rotation == value) return;
            m_Rotation = value;
            PlaceChanged();
        }
    }

    /// <summary>Sets both anchors and the pivot to the same point, 0 to 1, which is nearly always what is needed.</summary>
    public Vector2 Anchor
    {
        get => m_AnchorMin;
        set => (AnchorMin, AnchorMax, Pivot) = (value, value, value);
    }

    /// <summary>Makes the node follow the parent's four edges at these distances.</summary>
    public Edges Stretch
    {
        set
        {
            (AnchorMin, AnchorMax) = (Vector2.Zero, Vector2.One);
            Size = new Vector2(-value.Left - value.Right, -value.Top - value.Bottom);
            Position = new Vector2(
                value.Left * (1 - m_Pivot.X) - value.Right * m_Pivot.X, value.Bottom * (1 - m_Pivot.Y) - value.Top * m_Pivot.Y);
        }
    }

    /// <summary>
    /// Makes the node follow the parent's left and right edges at these distances, without changing its height. Set <see cref="Anchor"/>
    /// before this property, since setting it later would undo this.
    /// </summary>
    public (float Left, float Right) Sides
    {
        set
        {
            (AnchorMin, AnchorMax) = (m_AnchorMin with { X = 0 }, m_AnchorMax with { X = 1 });
            Size = m_Size with { X = -value.Left - value.Right };
            X = value.Left * (1 - m_Pivot.X) - value.Right * m_Pivot.X;
        }
    }

    /// <summary>The node's actual width and height, which depend on the parent, the anchors and <see cref="Size"/>.</summary>
    public Vector2 Extent
    {
        get
        {
            FindPlace();
            return m_Extent;
        }
    }

    /// <summary>The node's box in its own space, whose origin is the pivot.</summary>
    public Box Box => new(-m_Pivot * Extent, Extent);

    /// <summary>Converts points of the node's own space to points of the canvas.</summary>
    public Matrix3x2 World
    {
        get
        {
            FindPlace();
            return m_World;
        }
    }

    public Vector2 WorldPosition => World.Translation;
    public float WorldScale => MathF.Sqrt(MathF.Abs(World.GetDeterminant()));

    public Vector2 ToWorld(Vector2 local) => Vector2.Transform(local, World);
    public Vector2 ToLocal(Vector2 world) => Matrix3x2.Invert(World, out var back) ? Vector2.Transform(world, back) : Vector2.Zero;

    /// <summary>Moves the node so that its pivot is at a point of the canvas.</summary>
    public void MoveInWorld(Vector2 world)
    {
        if (Parent is null) Position = world;
        else Position += Parent.ToLocal(world) - Parent.ToLocal(WorldPosition);
    }

    /// <summary>Whether the node has been drawn since it last changed its place.</summary>
    internal bool IsStill { get; set; }

    internal void PlaceChanged()
    {
        if (!m_PlaceKnown) return;
        m_PlaceKnown = false;
        for (var i = 0; i < m_Children.Count; i++) m_Children[i].PlaceChanged();
    }

    /// <summary>Makes the nodes that stretch with this node place their children again, since their size has changed, too.</summary>
    private void StretchedChanged()
    {
        for (var i = 0; i < m_Children.Count; i++)
        {
            var child = m_Children[i];
            if (child.m_AnchorMin == child.m_AnchorMax) continue;
            if (child.Arranges && child.IsActiveInTree) Stage.Current.Layouts.Add(child);
            child.StretchedChanged();
        }
    }

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        PlaceChanged();
    }

    private void FindPlace()
    {
        if (m_PlaceKnown) return;
        var outer = Parent?.Box ?? default;
        m_Extent = outer.Size * (m_AnchorMax - m_AnchorMin) + m_Size;
        var anchor = outer.Corner + outer.Size * (m_AnchorMin + (m_AnchorMax - m_AnchorMin) * m_Pivot);
        var local = Matrix3x2.CreateScale(m_Scale);
        if (m_Rotation != 0) local *= Matrix3x2.CreateRotation(m_Rotation * MathF.PI / 180);
        local.Translation = anchor + m_Position;
        m_World = Parent is null ? local : local * Parent.World;
        m_PlaceKnown = true;
        IsStill = false;
    }
}
