using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Ui;

/// <summary>
/// Places its children in cells of one size, row by row. Without a set size, the grid is as large as all its cells together.
/// </summary>
public sealed class Grid(int columns, Vector2 cell) : Fitting
{
    public int Columns { get; } = columns;
    public Vector2 Cell { get; } = cell;
    public Vector2 Spacing { get; init; }
    public Edges Padding { get; init; }

    public override Vector2 PreferredSize
    {
        get
        {
            var count = 0;
            for (var i = 0; i < Children.Count; i++)
                if (Children[i].Active) count++;
            var lines = (count + Columns - 1) / Columns;
            return new Vector2(
                Padding.Left + Padding.Right + Columns * (Cell.X + Spacing.X) - Spacing.X,
                Padding.Top + Padding.Bottom + Math.Max(0, lines * (Cell.Y + Spacing.Y) - Spacing.Y));
        }
    }

    protected internal override void Arrange()
    {
        FitTo(PreferredSize);
        var index = 0;
        foreach (var child in Children)
        {
            if (!child.Active) continue;
            var place = new Vector2(index % Columns, index / Columns) * (Cell + Spacing) + new Vector2(Padding.Left, Padding.Top);
            child.PlaceFromTopLeft(place + (Cell - child.Extent) / 2);
            index++;
        }
    }
}

/// <summary>A node that is as large as the largest of its children, plus the padding. Children that stretch with it don't count.</summary>
public sealed class Fit : Fitting
{
    private Edges m_Padding;

    public Edges Padding
    {
        get => m_Padding;
        set
        {
            m_Padding = value;
            LayoutChanged();
        }
    }

    /// <summary>The smallest size of the node.</summary>
    public Vector2 Least { get; init; }

    public override Vector2 PreferredSize
    {
        get
        {
            var size = Vector2.Zero;
            for (var i = 0; i < Children.Count; i++)
                if (Children[i].Active) size = Vector2.Max(size, Children[i].Needs());
            return Vector2.Max(Least, size + new Vector2(m_Padding.Left + m_Padding.Right, m_Padding.Top + m_Padding.Bottom));
        }
    }

    protected internal override void Arrange() => FitTo(PreferredSize);
}
