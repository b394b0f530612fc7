using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Ui;

/// <summary>An empty node in a <see cref="Row"/> or <see cref="Column"/> that takes the room which the other children leave.</summary>
public sealed class Spring : Node;

/// <summary>Places its children one after the other. Without a set size, the stack is as large as all its children together.</summary>
public abstract class Stack(bool isUpright) : Fitting
{
    private float m_Spacing;
    private Edges m_Padding;
    private float m_Align = 0.5f;
    private float m_Gather = isUpright ? 0 : 0.5f;
    private bool m_Even;
    private bool m_FillsAcross;

    public float Spacing { get => m_Spacing; set => Set(ref m_Spacing, value); }
    public Edges Padding { get => m_Padding; set => Set(ref m_Padding, value); }

    /// <summary>Where the children are placed across the stack's direction: 0 left or top, 0.5 in the middle, 1 right or bottom.</summary>
    public float Align { get => m_Align; set => Set(ref m_Align, value); }

    /// <summary>
    /// Where the children are placed along the stack's direction if there is more room than they need: 0 at the start, 1 at the end.
    /// </summary>
    public float Gather { get => m_Gather; set => Set(ref m_Gather, value); }

    /// <summary>Whether all children get the same length, so that they fill the stack.</summary>
    public bool Even { get => m_Even; set => Set(ref m_Even, value); }

    /// <summary>Whether every child becomes as wide (in a column) or as high (in a row) as the stack.</summary>
    public bool FillsAcross { get => m_FillsAcross; set => Set(ref m_FillsAcross, value); }

    public override Vector2 PreferredSize
    {
        get
        {
            var (along, across, count) = (0f, 0f, 0);
            for (var i = 0; i < Children.Count; i++)
            {
                var child = Children[i];
                if (!IsPlaced(child)) continue;
                count++;
                along += Along(child.Extent);
                across = Math.Max(across, Across(child.Needs()));
            }
            return Turn(along + Spacing * Math.Max(0, count - 1), across) + PaddingSize;
        }
    }

    private Vector2 PaddingSize => new(m_Padding.Left + m_Padding.Right, m_Padding.Top + m_Padding.Bottom);

    protected internal override void Arrange()
    {
        FitTo(PreferredSize);
        var room = Extent - PaddingSize;
        var (left, springs, count) = (Along(room), 0, 0);
        foreach (var child in Children)
        {
            if (!IsPlaced(child)) continue;
            count++;
            if (child is Spring) springs++;
            else left -= Along(child.Extent);
        }
        if (count == 0) return;
        left -= Spacing * (count - 1);
        var each = (Along(room) - Spacing * (count - 1)) / count;
        var at = Even || springs > 0 ? 0 : left * Gather;
        foreach (var child in Children)
        {
            if (!IsPlaced(child)) continue;
            var length = Even ? each : child is Spring ? Math.Max(0, left) / springs : Along(child.Extent);
            var breadth = FillsAcross ? Across(room) : Across(child.Extent);
            if (Even || FillsAcross || child is Spring) child.SetExtent(Turn(length, breadth));
            Place(child, at, (Across(room) - breadth) * Align);
            at += length + Spacing;
        }
    }

    /// <summary>
    /// Whether a child has a place in the row or column. Hidden children have none, nor have backgrounds, which stretch along all of it.
    /// </summary>
    private bool IsPlaced(Node child) => child.Active && !(isUpright ? child.IsTall() : child.IsWide());

    private float Along(Vector2 size) => isUpright ? size.Y : size.X;
    private float Across(Vector2 size) => isUpright ? size.X : size.Y;
    private Vector2 Turn(float along, float across) => isUpright ? new Vector2(across, along) : new Vector2(along, across);

    private void Place(Node child, float along, float across)
    {
        var fromTopLeft = Turn(along, across) + new Vector2(m_Padding.Left, m_Padding.Top);
        child.PlaceFromTopLeft(fromTopLeft);
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        LayoutChanged();
    }
}

/// <summary>Places its children side by side.</summary>
public sealed class Row() : Stack(isUpright: false);

/// <summary>Places its children one under the other.</summary>
public sealed class Column() : Stack(isUpright: true);
