using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>How an item looks on its shelf.</summary>
internal readonly record struct ItemState(long Amount, bool IsSelected, bool IsNew);

/// <summary>
/// The shelves with the player's items. Nodes exist only for the shelves in sight, so that a large inventory is as fast as a small one.
/// </summary>
internal sealed class Cupboard : Node
{
    private const float HEIGHT = 768, FRAME = 18;
    private const float SHELF = 208;
    private const int LEAST_SHELVES = 4;
    private const float FOOT = 24;

    private static readonly TextLook m_PlateLook = TextLook.DarkBold with { Name = "Plate", Face = FontFace.Narrow };

    private readonly Action<ItemData> m_Select;
    private readonly Func<ItemData, ItemState> m_StateOf;
    private readonly ScrollView m_View = new() { Stretch = new Edges(FRAME) };
    private readonly Node m_List = new() { Anchor = Anchors.Top };
    private readonly Node m_Light;
    private readonly Dictionary<int, Node> m_Shelves = [];
    private readonly Dictionary<int, ItemPlace> m_Places = [];
    private ShelfPlan m_Plan = new([]);

    /// <param name="select">Called when an item is pressed.</param>
    public Cupboard(Action<ItemData> select, Func<ItemData, ItemState> stateOf)
    {
        (m_Select, m_StateOf) = (select, stateOf);
        Size = new Vector2(862, HEIGHT);
        m_Light = new Node
        {
            Active = false,
            Anchor = Anchors.Top,
            Content =
            {
                new Image("fx/glow", 270) { Y = -96, Light = true, Tint = "#FFC65A" },
                new Frame("ui/frame_lit") { Size = new Vector2(ItemPlace.WIDTH - 4, 146), Y = -102 },
            },
        };
        m_List.Add(m_Light);
        m_View.Content.Add(m_List);
        m_View.Moved += _ => Fill();
        Add(new Frame("ui/frame_cupboard") { Stretch = 0 });
        Add(m_View);
        Add(new Shade("#5A362400", "#4A2A1AFF") { Anchor = Anchors.Bottom, Sides = (FRAME, FRAME), Y = FRAME, Height = 50 });
        Add(new ScrollBar(m_View) { AnchorMin = Anchors.BottomRight, AnchorMax = Anchors.TopRight, X = -2, Size = new Vector2(13, -68) });
    }

    /// <summary>
    /// Arranges all items. Those that are already on a shelf move to their new places, and those that the player no longer has shrink away.
    /// </summary>
    public void Show(ShelfPlan plan)
    {
        m_Plan = plan;
        m_List.Size = new Vector2(826, Math.Max(HEIGHT - 2 * FRAME, plan.Shelves * SHELF + FOOT));
        foreach (var shelf in m_Shelves.Values) shelf.Destroy();
        m_Shelves.Clear();
        var left = plan.Spots.Select(static spot => spot.Item.ItemId).ToHashSet();
        foreach (var (item, place) in m_Places.Where(entry => !left.Contains(entry.Key)).ToArray())
        {
            m_Places.Remove(item);
            place.Interactable = false;
            place.TweenScale(0, 0.25f, Ease.InBack).OnComplete(place.Destroy);
        }
        Fill();
        Refresh();
    }

    /// <summary>Updates amounts and marks, and lets the light glide to the selected item.</summary>
    public void Refresh()
    {
        var hasSelected = false;
        foreach (var spot in m_Plan.Spots)
        {
            var state = m_StateOf(spot.Item);
            m_Places.GetValueOrDefault(spot.Item.ItemId)?.Show(state);
            if (!state.IsSelected) continue;
            hasSelected = true;
            if (!m_Light.Active) m_Light.Position = PlaceOf(spot);
            else m_Light.TweenPosition(PlaceOf(spot), 0.2f, Ease.OutQuad).Replacing();
        }
        m_Light.Active = hasSelected;
    }

    /// <summary>Scrolls to the shelf of an item if that shelf is below the visible ones.</summary>
    public void JumpTo(ItemData item)
    {
        var spot = m_Plan.Spots.FirstOrDefault(spot => spot.Item == item);
        m_View.ArrangeNow();
        if ((spot.Shelf + 1) * SHELF <= m_View.Extent.Y) return;
        m_View.Offset = Vector2.Clamp(new Vector2(0, (spot.Shelf - 1) * SHELF), Vector2.Zero, m_View.Range);
        Fill();
    }

    private static Vector2 PlaceOf(ShelfPlan.Spot spot) => At(spot.Shelf, spot.Column);
    private static Vector2 At(int shelf, float column) => new((column - (ShelfPlan.COLUMNS - 1) / 2f) * ItemPlace.WIDTH, -shelf * SHELF);

    /// <summary>Creates shelves and items that have come into sight, and removes those that are far away.</summary>
    private void Fill()
    {
        var first = (int)(m_View.Offset.Y / SHELF) - 1;
        var last = first + 2 + (int)(Size.Y / SHELF) + 1;
        for (var shelf = Math.Max(0, first); shelf <= last; shelf++)
            if (!m_Shelves.ContainsKey(shelf) && shelf < Math.Max(LEAST_SHELVES, m_Plan.Shelves)) AddShelf(shelf);
        foreach (var (shelf, node) in m_Shelves.Where(entry => entry.Key < first || entry.Key > last).ToArray())
        {
            m_Shelves.Remove(shelf);
            node.Destroy();
        }
        foreach (var spot in m_Plan.Spots)
        {
            var place = m_Places.GetValueOrDefault(spot.Item.ItemId);
            var isNear = spot.Shelf >= first && spot.Shelf <= last;
            if (isNear && place is null) AddPlace(spot);
            else if (isNear && place!.Position != PlaceOf(spot)) place.TweenPosition(PlaceOf(spot), 0.25f, Ease.OutQuad).Replacing();
            else if (!isNear && place is not null)
            {
                m_Places.Remove(spot.Item.ItemId);
                place.Destroy();
            }
        }
    }

    private void AddShelf(int number)
    {
        var shelf = new Node { Anchor = Anchors.Top, Y = -number * SHELF, Content = { new Frame("ui/shelf_board") { Size = new Vector2(822, 34), Y = -190 } } };
        foreach (var plate in m_Plan.Plates.Where(plate => plate.Shelf == number)) shelf.Add(PlateOf(plate));
        if (m_Plan.Lantern is { } lantern && lantern.Shelf == number)
            shelf.Add(new Image("scenes/garden_lantern", 330) { Pivot = Anchors.Bottom, Position = new Vector2(At(0, lantern.Column).X, -252) });
        m_Shelves.Add(number, shelf);
        m_List.Insert(0, shelf);
    }

    private void AddPlace(ShelfPlan.Spot spot)
    {
        ItemPlace? place = null;
        place = new ItemPlace(spot.Item, () =>
        {
            m_Select(spot.Item);
            place?.Hop();
        })
        { Anchor = Anchors.Top, Position = PlaceOf(spot) };
        place.Show(m_StateOf(spot.Item));
        m_Places.Add(spot.Item.ItemId, place);
        m_List.Add(place);
    }

    /// <summary>Creates a brass plate with the name of a group, for the edge of a shelf.</summary>
    private static Node PlateOf(ShelfPlan.Plate plate)
    {
        var words = new Label(Text.Key(plate.Title), m_PlateLook, 22)
        {
            Y = 1,
            Wraps = true,
            PrefersOneLine = true,
            LineHeight = 1,
            MaxWidth = plate.Width * ItemPlace.WIDTH - 26,
        };
        return new Frame("ui/tag")
        {
            Pivot = Anchors.Top,
            Size = new Vector2(words.PreferredSize.X + 24, Math.Max(36, words.PreferredSize.Y + 10)),
            Position = new Vector2(At(0, plate.Column).X, -182),
            Tint = "#F2C264",
            Content = { words },
        };
    }
}
