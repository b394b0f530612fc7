using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>
/// The places of all items: shelf by shelf, with five places each. A group that doesn't fit beside the previous group begins on the next
/// shelf.
/// </summary>
public sealed class ShelfPlan
{
    public const int COLUMNS = 5;
    private const int LANTERN_NEEDS = 2;
    private const float LANTERN_ALONE = 3.5f;

    public readonly record struct Spot(ItemData Item, int Shelf, int Column);

    /// <param name="Column">The middle of the group that the plate names.</param>
    /// <param name="Width">How many places the group takes.</param>
    public readonly record struct Plate(string Title, int Shelf, float Column, int Width);

    private readonly List<Spot> m_Spots = [];
    private readonly List<Plate> m_Plates = [];

    public ShelfPlan(IReadOnlyList<ItemGroup> groups)
    {
        var (shelf, column) = (0, 0);
        foreach (var group in groups)
        {
            var width = Math.Min(group.Items.Count, COLUMNS);
            if (column + width > COLUMNS) EndShelf(ref shelf, ref column);
            m_Plates.Add(new(group.Title, shelf, column + (width - 1) / 2f, width));
            foreach (var item in group.Items)
            {
                if (column == COLUMNS) EndShelf(ref shelf, ref column);
                m_Spots.Add(new(item, shelf, column++));
            }
        }
        if (column > 0) EndShelf(ref shelf, ref column);
        Shelves = shelf;
        Lantern ??= (shelf, LANTERN_ALONE);
    }

    public IReadOnlyList<Spot> Spots => m_Spots;
    public IReadOnlyList<Plate> Plates => m_Plates;
    public int Shelves { get; }

    /// <summary>
    /// The place of a lantern that decorates free room: on the first shelf with enough room, or else on the first empty shelf.
    /// </summary>
    public (int Shelf, float Column)? Lantern { get; private set; }

    private void EndShelf(ref int shelf, ref int column)
    {
        if (COLUMNS - column >= LANTERN_NEEDS) Lantern ??= (shelf, column + 0.5f);
        (shelf, column) = (shelf + 1, 0);
    }
}
