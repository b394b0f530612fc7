using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk.Packs;

/// <summary>A panel below the received cards, with the packs that are still closed and a button to the board.</summary>
internal sealed class PacksLeft : Frame
{
    /// <param name="build">The button to the board; null if no street can be upgraded.</param>
    public PacksLeft(ItemData pack, Button? build) : base("ui/frame_panel")
    {
        Size = new Vector2(1330, 168);
        var left = InventoryManager.Instance.GetInventoryAmount(pack);
        var most = (int)CardPacks.Use.Most(pack);
        var room = build is null ? 660 : 312;
        Add(new Image(pack.Drawing) { Size = new Vector2(150), X = -574, Rotation = 6 });
        Add(new Label(Text.Key(left == 1 ? "ONE_CARDPACK_LEFT" : "X_CARDPACKS_LEFT", ("AMOUNT", $"{left}")), TextLook.Plain, 32)
        {
            Pivot = Anchors.Left,
            Position = new Vector2(-480, most > 1 ? 34 : 0),
            MaxWidth = room,
        });
        if (most > 1)
            Add(new Label(Text.Key("HOLD_TO_OPEN_X", ("AMOUNT", $"{most}")), TextLook.Soft, 25)
            {
                Pivot = Anchors.Left,
                Position = new Vector2(-480, -20),
                MaxWidth = room,
                Wraps = true,
                PrefersOneLine = true,
                LineHeight = 1.05f,
                Align = Anchors.Left,
            });
        if (build is not null)
        {
            build.X = 38;
            Add(build);
        }
        Add(new HoldButton("ui/btn_orange", Text.Key("OPEN_NEXT_PACK"), () => _ = CardPacks.Open(pack, 1), () => _ = CardPacks.Open(pack, most), 38)
        {
            Name = "OpenMoreButton",
            Size = new Vector2(376, 112),
            X = 446,
        });
    }
}
