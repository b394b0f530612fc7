using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Puppets;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>An empty cupboard with Pembrik, who explains where items come from.</summary>
internal sealed class EmptyCupboard : Node
{
    public EmptyCupboard()
    {
        var pembrik = new PuppetView("robin") { Position = new Vector2(-170, -24), Scale = new Vector2(0.5f) };
        pembrik.Puppet.Play("idle");
        var shelves = new Frame("ui/frame_cupboard") { Size = new Vector2(862, 768), Position = new Vector2(-258, -18) };
        for (var i = 0; i < 3; i++) shelves.Add(new Frame("ui/shelf_board") { Size = new Vector2(822, 34), Y = 178 - i * 208 });
        shelves.Add(new Image("scenes/garden_lantern", 380) { Pivot = Anchors.Bottom, Position = new Vector2(240, -108) });
        shelves.Add(pembrik);
        Add(shelves);
        var words = new Node
        {
            Position = new Vector2(450, -18),
            Content =
            {
                new Label(Text.Key("CUPBOARD_EMPTY"), TextLook.DarkBold, 40) { Y = 196, MaxWidth = 480 },
                new Label(Text.Key("CUPBOARD_EMPTY_TEXT"), TextLook.Read, 28) { Y = 54, Size = new Vector2(470, 200), Wraps = true, LineHeight = 1.45f },
            },
        };
        if (ItemAction.Sources.TryGetValue(ItemTypes.CHEST, out var source))
            words.Add(new Button("ui/btn_orange", source.Button, () => _ = source.Do(new ItemData { Type = ItemTypes.CHEST }), 46)
            {
                Size = new Vector2(440, 116),
                Y = -132,
                IsArmed = true,
            });
        Add(words);
    }
}
