using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Gallery;

/// <summary>Exhibits that show how a host draws letters, pictures and shapes.</summary>
public static class DrawingExhibits
{
    private sealed class Drawn(Action<Painter> draw) : Node
    {
        protected internal override void Draw(Painter painter) => draw(painter);
    }

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("Letters", static () => new Drawn(DrawLetters)),
        new("Shapes", static () => new Drawn(DrawShapes)),
    ];

    private static void DrawLetters(Painter painter)
    {
        TextLook[] looks =
        [
            TextLook.Title, TextLook.Hero, TextLook.Button, TextLook.Gold, TextLook.Light, TextLook.Plain, TextLook.Soft,
            TextLook.Dark, TextLook.DarkBold, TextLook.Read, TextLook.Faint,
        ];
        painter.Fill(new Box(-960, -540, 1920, 540), "#F4E2BC", "#F4E2BC");
        for (var i = 0; i < looks.Length; i++)
        {
            var y = 450 - i * 92;
            painter.Write($"{looks[i].Name}: Sizing up, 1,250 chips", looks[i], 56, new Vector2(-900, y), Colour.White);
            painter.Write("Günaydın, ÄÖÜ, שלום 24, 你好", looks[i], 24, new Vector2(500, y), Colour.White);
        }
    }

    private static void DrawShapes(Painter painter)
    {
        var art = Stage.Current.Host.Pictures;
        painter.Draw(art["scenes/garden"], new Box(-960, -540, 1920, 1080), Colour.White);
        painter.DrawNine(art["ui/frame_popup"], new Box(-700, -300, 900, 600), Colour.White);
        painter.DrawNine(art["ui/btn_orange"], new Box(-600, -260, 320, 110), Colour.White);
        painter.DrawNine(art["ui/btn_green"], new Box(-200, -260, 60, 40), Colour.White);
        painter.Grey = 0.7f;
        painter.Draw(art["avatars/avatar_11_duck"], new Box(-600, 0, 200, 200), Colour.White);
        painter.Grey = 0;
        painter.Draw(art["avatars/avatar_12_wolf"], new Box(-350, 0, 200, 200), "#FFB0B0");
        painter.Light = true;
        painter.Draw(art["fx/card_glow"], new Box(300, -100, 300, 400), "#FFD080");
        painter.Light = false;
        painter.Fill(new Box(300, 250, 400, 100), "#F2C264", "#27446E80");
        painter.PushClip(new Box(650, -300, 120, 300));
        painter.Draw(art["avatars/avatar_10_cat"], new Box(620, -250, 200, 200), Colour.White);
        painter.PopClip();
        painter.DrawMesh(null, [new(new(300, -400), default, "#F00"), new(new(400, -250), default, "#0F0"), new(new(500, -400), default, "#00F")], [0, 1, 2]);
    }
}
