/*
 * Lays out a collection's items four to a shelf, in the order the collection lists them, and hands
 * a pressed item to the callback from the constructor. Everything is built once in that
 * constructor, so a new selection, a change of ownership or another worn piece is shown by
 * building new shelves. Each item is a Thing that receives its state as plain arguments and keeps
 * no link to the collection.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk.Collection;

/// <summary>Shelves with four items each. They scroll if there are more than fit.</summary>
internal sealed class CollectionShelves : Node
{
    private const int ON_A_SHELF = 4, SHELVES_IN_SIGHT = 3;
    private const float SHELF = 186;

    /// <summary>
    /// Three shelves take 558 of the height, and four items 184 apart span 716 of the width.
    /// </summary>
    private static readonly Vector2 m_Size = new(772, 590);

    /// <param name="worn">The item number of the player's current piece.</param>
    public CollectionShelves(ItemCollection collection, ItemData? picked, int worn, Action<ItemData> pick)
    {
        var shelves = new Column { Padding = new Edges(0, 8, 0, 8) };
        foreach (var things in collection.Items.Chunk(ON_A_SHELF))
        {
            var shelf = new Node
            {
                Size = new Vector2(m_Size.X, SHELF),
                Content = { new Image("ui/shelf") { Size = new Vector2(m_Size.X - 24, 62), Scaling = Scaling.Stretched, Y = -78 } },
            };
            // Items stand at x = -276, -92, 92 and 276, so a last shelf with fewer than four fills
            // from the left.
            for (var i = 0; i < things.Length; i++)
                shelf.Add(new Thing(things[i], collection.Has(things[i]), things[i] == picked, things[i].ItemId == worn, pick)
                {
                    Position = new Vector2(-276 + 184 * i, 6),
                });
            shelves.Add(shelf);
        }
        Size = m_Size;
        // Twelve items still fit without scrolling; a thirteenth starts a fourth shelf.
        if (collection.Items.Count > ON_A_SHELF * SHELVES_IN_SIGHT)
        {
            shelves.Anchor = Anchors.TopLeft;
            Add(new ScrollWell { Stretch = 0, Content = { shelves } });
            return;
        }
        shelves.Anchor = Anchors.Top;
        Add(new Frame("ui/frame_well") { Stretch = 0, Content = { shelves } });
    }

    private sealed class Thing : Pressable
    {
        private const float PICTURE = 132;

        private readonly ItemData m_Item;
        private readonly Action<ItemData> m_Pick;
        private readonly Image m_Picture;
        private readonly bool m_IsPicked;

        public Thing(ItemData item, bool isCollected, bool isPicked, bool isWorn, Action<ItemData> pick)
        {
            (m_Item, m_Pick, m_IsPicked, IsSilent, Name, Size) = (item, pick, isPicked, isPicked, item.LanguageKeyName, new Vector2(164));
            m_Picture = new Image(item.Drawing) { Size = new Vector2(PICTURE), Alpha = isCollected ? 1 : 0.3f, Grey = isCollected ? 0 : 1 };
            if (isPicked) Add(new Frame("ui/frame_lit") { Stretch = 0 });
            Add(m_Picture);
            if (isWorn) Add(new Image("ui/tick_on", 46) { Position = new Vector2(62, 58) });
        }

        /// <summary>Lets the item that was just selected hop.</summary>
        protected override void OnStart()
        {
            base.OnStart();
            // Selecting an item rebuilds the shelves, so without this check all items would hop
            // each time.
            if (!m_IsPicked) return;
            m_Picture.TweenY(14, 0.15f, Ease.OutQuad).OnComplete(() => m_Picture.TweenY(0, 0.2f, Ease.OutBounce));
        }

        protected override void OnPress() => m_Pick(m_Item);
        /// <summary>
        /// Only the picture shrinks, to 0.96 when Down is 1; the frame and the tick keep their
        /// size.
        /// </summary>
        protected override void OnMoved() => m_Picture.Scale = new Vector2(1 - 0.04f * Down);
    }
}
