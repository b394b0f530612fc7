using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Ui;

/// <summary>A row of a <see cref="ListWell"/>.</summary>
/// <param name="Key">What it stands for; each is in the list once.</param>
/// <param name="Shows">All that can be seen in it: while this stays equal, so does the row.</param>
public readonly record struct ListRow(object Key, object? Shows, Func<Node> Make);

/// <summary>
/// A list in a recessed field, which is as high as the list and scrolls where that would be too much; with a size of its own it fills that.
/// All rows are as wide as it has room for. Laid anew, it exchanges only the rows that have changed, and what the player looks at stays where it is.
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

    /// <summary>A row that stays where it was seen, and how far below the upper edge that is.</summary>
    private (Node Row, float Place)? m_Held;

    public ListWell(float width = 0, float mostHeight = float.PositiveInfinity)
    {
        m_MostHeight = mostHeight;
        Size = new Vector2(width, 0);
        m_Well.Content.Add(m_List);
        Add(m_Well);
    }

    /// <summary>For lists that stay as they are. Others have <see cref="Rows"/>.</summary>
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

    /// <summary>Scrolls to what stands in the list, where it scrolls at all.</summary>
    public void BringIntoSight(Node inList) => m_Well.View.JumpTo(inList, 0.5f);

    /// <summary>Without anything in it, it isn't there.</summary>
    public override Vector2 PreferredSize =>
        new(Extent.X, m_List.Children.Count == 0 ? 0 : Math.Min(m_List.PreferredSize.Y + 2 * RIM, m_MostHeight));

    /// <summary>Not before: whatever the list before this one has already needn't be made.</summary>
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
        // Rows without a key went with the window that was drawn anew; there the view is where it was.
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

    /// <summary>Nothing moves away under a press.</summary>
    private IEnumerator LayWhenReleased()
    {
        yield return new Until(static () => Stage.Current.Pointer.Held == 0);
        Lay();
    }

    private void Lay()
    {
        if (m_Wanted.Count == 0 && m_Rows.Count == 0) return;
        Hold();
        // Those of a window that was drawn anew while the list was out of sight have gone with it.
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
            // A press on it may be what took it away.
            gone.Active = false;
            gone.Destroy();
        }
        LayoutChanged();
    }

    /// <summary>
    /// Who reads, or points at a row, keeps it where it is. Who stands at the top sees what comes there.
    /// </summary>
    private void Hold()
    {
        if (m_Held is not null || !IsActiveInTree) return;
        var rows = m_List.Children.Where(static row => row.Active);
        var row = rows.FirstOrDefault(static row => row.Box.Contains(row.ToLocal(Stage.Current.Pointer.Place)))
            ?? (m_Well.View.Offset.Y > 0 ? rows.FirstOrDefault(row => PlaceOf(row) >= 0) : null);
        if (row is not null) m_Held = (row, PlaceOf(row));
    }

    /// <summary>How far below the field's upper edge a row begins.</summary>
    private float PlaceOf(Node row)
    {
        var view = m_Well.View;
        return view.Box.Top - view.ToLocal(row.ToWorld(new Vector2(row.Box.Left, row.Box.Top))).Y;
    }
}
