using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>A row of a <see cref="ListWell"/>.</summary>
/// <param name="Key">Identifies the row. If several rows have the same key, only the first one is shown.</param>
/// <param name="Shows">
/// Everything in the row that can change. The row is built again only when this value has changed. Null for a row that stays the same.
/// </param>
/// <param name="Make">Builds the row.</param>
public readonly record struct ListRow(object Key, object? Shows, Func<Node> Make);

/// <summary>
/// A list in a recessed field, which scrolls if the list is too long. Without a fixed size, the field is only as high as its rows. All rows
/// get its full width. When <see cref="Rows"/> changes, only the changed rows are replaced, and the rows that the player is looking at
/// usually stay where they are.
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

    /// <summary>
    /// A row that must stay at the same place on the screen while other rows change, and its distance from the upper edge of the field.
    /// </summary>
    private (Node Row, float Place)? m_Held;

    public ListWell(float width = 0, float mostHeight = float.PositiveInfinity)
    {
        m_MostHeight = mostHeight;
        Size = new Vector2(width, 0);
        m_Well.Content.Add(m_List);
        Add(m_Well);
    }

    /// <summary>Holds the rows of lists that are built only once. Other lists use <see cref="Rows"/>.</summary>
    public override Node Content => m_List;

    public Edges Padding { set => m_List.Padding = value; }
    public float Spacing { set => m_List.Spacing = value; }

    public IEnumerable<ListRow> Rows
    {
        set
        {
            m_Wanted = [.. value];
            if (!IsEnabled) return;
            // No row may move away under a press.
            if (!Stage.Current.Pointer.IsHeld) Lay();
            else if (m_Release is not { IsDone: false }) m_Release = this.DelayedAction(Lay, new WaitForPointerRelease());
        }
    }

    /// <summary>Scrolls until the given node in the list is visible.</summary>
    public void BringIntoSight(Node inList) => m_Well.View.JumpTo(inList, 0.5f);

    /// <summary>Scrolls to the first row. Called after <see cref="Rows"/> has changed if the player is looking at another list now.</summary>
    public void StartAtTop()
    {
        m_Held = null;
        m_Well.View.Stop();
        m_Well.View.Offset = Vector2.Zero;
    }

    /// <summary>The size that the list needs. An empty list has no height.</summary>
    public override Vector2 PreferredSize =>
        new(Extent.X, m_List.Children.Count == 0 ? 0 : Math.Min(m_List.PreferredSize.Y + 2 * RIM, m_MostHeight));

    /// <summary>
    /// Builds the rows only when the list becomes visible. If its popup has been redrawn, the list has then already received the unchanged
    /// rows of the previous list.
    /// </summary>
    protected override void OnEnable() => Lay();

    protected override void Arrange()
    {
        m_List.Width = Extent.X - RIM - BAR_ROOM;
        FitTo(PreferredSize);
        m_Well.IsOverfull = m_List.PreferredSize.Y > Extent.Y - 2 * RIM;
        if (m_Held is not { } held) return;
        m_Held = null;
        // Rows without a key are lost when their popup is redrawn. The scroll position then stays as it was.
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

    private void Lay()
    {
        if (m_Wanted.Count == 0 && m_Rows.Count == 0) return;
        Hold();
        // If the popup was redrawn while the list was hidden, the old rows have been destroyed.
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
            // The row may contain the button whose press removes it, so it isn't destroyed immediately.
            gone.Active = false;
            gone.Destroy();
        }
        LayoutChanged();
    }

    /// <summary>
    /// Chooses a row that must not move: the row under the pointer or, if the player has scrolled, the first visible one. At the top of the
    /// list all rows may move, so that the player sees new rows there.
    /// </summary>
    private void Hold()
    {
        if (m_Held is not null || !IsActiveInTree) return;
        var (view, rows) = (m_Well.View, m_List.Children.Where(static row => row.Active));
        var row = rows.FirstOrDefault(view.HasPointerOn) ?? (view.Offset.Y > 0 ? rows.FirstOrDefault(row => PlaceOf(row) >= 0) : null);
        if (row is not null) m_Held = (row, PlaceOf(row));
    }

    /// <summary>Returns the distance of the row's upper edge from the upper edge of the field.</summary>
    private float PlaceOf(Node row)
    {
        var view = m_Well.View;
        return view.Box.Top - view.ToLocal(row.ToWorld(new Vector2(row.Box.Left, row.Box.Top))).Y;
    }
}
