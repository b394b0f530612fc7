using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Ui;

/// <summary>A row of a <see cref="ListWell"/>.</summary>
/// <param name="Key">Identifies the row. Only the first row with a key is shown.</param>
/// <param name="Shows">Everything that can be seen in the row. The row is built again only when this value has changed.</param>
public readonly record struct ListRow(object Key, object? Shows, Func<Node> Make);

/// <summary>
/// A list in a recessed field. The field is as high as the list, and scrolls if that would be too high. If a size is set, the list fills
/// it. All rows get the full width. When <see cref="Rows"/> changes, only changed rows are replaced, and what the player is looking at
/// doesn't move.
/// </summary>
public sealed class ListWell : Fitting, IKeepsState
{
    private const float RIM = 4, BAR_ROOM = 40;

    private readonly ScrollWell m_Well = new() { Stretch = 0 };
    private readonly Column m_List = new() { Padding = new Edges(16), Spacing = 8, FillsAcross = true, Anchor = Anchors.TopLeft };
    private readonly float m_MostHeight;
    private readonly Dictionary<object, (object? Shows, Node Node)> m_Rows = [];
    private IReadOnlyList<ListRow> m_Wanted = [];
    private Routine? m_Release;

    /// <summary>A row that must stay where the player sees it, and its distance from the upper edge of the field.</summary>
    private (Node Row, float Place)? m_Held;

    public ListWell(float width = 0, float mostHeight = float.PositiveInfinity)
    {
        m_MostHeight = mostHeight;
        Size = new Vector2(width, 0);
        m_Well.Content.Add(m_List);
        Add(m_Well);
    }

    /// <summary>Holds the rows of lists that never change. Other lists use <see cref="Rows"/>.</summary>
    public override Node Content => m_List;

    public Edges Padding { set => m_List.Padding = value; }
    public float Spacing { set => m_List.Spacing = value; }

    public IEnumerable<ListRow> Rows
    {
        set
        {
            m_Wanted = [.. value];
            if (!IsEnabled) return;
            if (Stage.Current.Pointer.Held == 0) Lay();
            else if (m_Release is not { IsDone: false }) m_Release = Run(LayWhenReleased());
        }
    }

    /// <summary>Scrolls until the given node in the list is visible.</summary>
    public void BringIntoSight(Node inList) => m_Well.View.JumpTo(inList, 0.5f);

    /// <summary>An empty list has no height.</summary>
    public override Vector2 PreferredSize =>
        new(Extent.X, m_List.Children.Count == 0 ? 0 : Math.Min(m_List.PreferredSize.Y + 2 * RIM, m_MostHeight));

    /// <summary>
    /// Builds the rows only now, because a list in a redrawn window first takes over the rows of the list that it replaces.
    /// </summary>
    protected override void OnEnable() => Lay();

    protected override void Arrange()
    {
        m_List.Width = Extent.X - RIM - BAR_ROOM;
        FitTo(PreferredSize);
        var isWhole = m_List.PreferredSize.Y <= Extent.Y - 2 * RIM;
        var beside = (Extent.X - m_List.Width) / 2;
        m_Well.View.Stretch = isWhole ? new Edges(beside, RIM) : new Edges(RIM, RIM, BAR_ROOM, RIM);
        if (m_Held is not { } held) return;
        m_Held = null;
        // Rows without a key are lost when their window is redrawn. The scroll position has been kept in that case.
        if (held.Row.Parent == m_List) m_Well.View.Offset += new Vector2(0, PlaceOf(held.Row) - held.Place);
        m_Well.View.KeepInRange();
    }

    void IKeepsState.Succeed(Node before)
    {
        var earlier = (ListWell)before;
        earlier.Hold();
        m_Held = earlier.m_Held;
        foreach (var (key, row) in earlier.m_Rows) m_Rows[key] = row;
        earlier.m_Rows.Clear();
    }

    /// <summary>Waits until the player isn't pressing anything, so that no row moves away under a press.</summary>
    private IEnumerator LayWhenReleased()
    {
        yield return new Until(static () => Stage.Current.Pointer.Held == 0);
        Lay();
    }

    private void Lay()
    {
        if (m_Wanted.Count == 0 && m_Rows.Count == 0) return;
        Hold();
        // If the window was redrawn while the list was hidden, its old rows have been destroyed.
        var before = m_Rows.Where(static row => !row.Value.Node.IsDestroyed).ToDictionary();
        m_Rows.Clear();
        foreach (var (key, shows, make) in m_Wanted)
        {
            if (m_Rows.ContainsKey(key)) continue;
            var node = before.TryGetValue(key, out var known) && Equals(known.Shows, shows) ? known.Node : make();
            if (node == known.Node) before.Remove(key);
            if (m_List.Children.ElementAtOrDefault(m_Rows.Count) != node) m_List.Insert(m_Rows.Count, node);
            m_Rows[key] = (shows, node);
        }
        foreach (var (_, gone) in before.Values)
        {
            // The row may be handling the very press that removes it, so it isn't destroyed immediately.
            gone.Active = false;
            gone.Destroy();
        }
        LayoutChanged();
    }

    /// <summary>
    /// Remembers a row that must not move: the one under the pointer or, if the player has scrolled, the first visible one. At the top of
    /// the list nothing is held, so that new rows there are seen.
    /// </summary>
    private void Hold()
    {
        if (m_Held is not null || !IsActiveInTree) return;
        var rows = m_List.Children.Where(static row => row.Active);
        var row = rows.FirstOrDefault(static row => row.Box.Contains(row.ToLocal(Stage.Current.Pointer.Place)))
            ?? (m_Well.View.Offset.Y > 0 ? rows.FirstOrDefault(row => PlaceOf(row) >= 0) : null);
        if (row is not null) m_Held = (row, PlaceOf(row));
    }

    /// <summary>Returns the distance from the upper edge of the field to that of a row.</summary>
    private float PlaceOf(Node row)
    {
        var view = m_Well.View;
        return view.Box.Top - view.ToLocal(row.ToWorld(new Vector2(row.Box.Left, row.Box.Top))).Y;
    }
}
