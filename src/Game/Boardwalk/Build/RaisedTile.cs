using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk.Build;

/// <summary>A lifted tile. A street's tile lists what the street pays at each level, with the current level highlighted.</summary>
internal sealed class RaisedTile : Node
{
    private const float WIDE = 172, NARROW = 160, HIGH = 226;
    private const float RISE_SECONDS = 0.25f, SETTLE_SECONDS = 0.1f, LIE_SECONDS = 0.2f;
    private const float LOW = -150;

    private readonly Node m_Block = new();

    public RaisedTile(TileLook look, int board)
    {
        var face = Plane(new Vector2(300, 420), HIGH, -HIGH, NARROW, WIDE);
        face.Add(new Image($"board/face_{BoardLook.Of(board):00}") { Stretch = 0, Scaling = Scaling.Stretched });
        face.Add(new Image("board/band", 300) { Size = new Vector2(300, 96), Scaling = Scaling.Stretched, Anchor = Anchors.Top, Tint = look.Colour });
        face.Add(new Label(look.Name, TextLook.Title, 36)
        { Y = 166, Size = new Vector2(264, 84), Align = Anchors.Centre, Wraps = true, PrefersOneLine = true, LineHeight = 1.1f });
        if (look.IsStreet) AddLevels(face, look);
        else
        {
            var isWindmill = look.Tile.Type == BoardwalkTileType.PowerPlant;
            var figure = new Image(look.Figures[0].Picture) { Size = new Vector2(isWindmill ? 170 : 210), Y = isWindmill ? -18 : -4 };
            face.Add(figure);
            // The drawings of the mills lack the parts that turn.
            if (isWindmill) figure.Add(new Image("board/windmill_sails", 180) { Position = new Vector2(-3, 45) });
            else if (look.Tile.Type == BoardwalkTileType.PumpHouse)
                figure.Add(new Image("board/watermill_wheel", 115) { Position = new Vector2(32, -15) });
            face.Add(new Label(look.Pays, TextLook.DarkBold, 60) { Y = -150, MaxWidth = 250 });
        }
        var edge = Plane(new Vector2(300, 84), -HIGH + 4, -HIGH - 26, WIDE, WIDE - 3);
        edge.Add(new Image($"board/edge_{BoardLook.Of(board):00}") { Stretch = 0, Scaling = Scaling.Stretched });
        Add(new Image("fx/glow", 620) { Scale = new Vector2(1, 0.34f), Y = -246, Tint = "#0B1526", Alpha = 0.8f });
        Add(new Image("fx/glow", 760) { Tint = "#FFD98A", Light = true, Alpha = 0.4f });
        m_Block.Add(edge);
        m_Block.Add(face);
        Add(m_Block);
    }

    /// <summary>Lets the tile rise out of the street and grow to its full size.</summary>
    public void Rise()
    {
        (Alpha, m_Block.Y, m_Block.Scale) = (0, LOW, new Vector2(0.1f, 0.55f));
        this.TweenAlpha(1, SETTLE_SECONDS, Ease.Linear);
        m_Block.TweenY(14, RISE_SECONDS, Ease.OutQuad).OnComplete(() => m_Block.TweenY(0, SETTLE_SECONDS, Ease.InOutSine));
        m_Block.TweenScale(1, RISE_SECONDS, Ease.OutBack);
    }

    public void LieDown(Action lies)
    {
        Tween.Kill(m_Block);
        m_Block.TweenY(LOW, LIE_SECONDS, Ease.InQuad);
        m_Block.TweenScale(new Vector2(0.9f, 0.45f), LIE_SECONDS, Ease.InQuad).OnComplete(() =>
        {
            lies();
            Destroy();
        });
    }

    private static void AddLevels(Node face, TileLook look)
    {
        for (var level = 0; level < look.Tile.Levels.Count; level++)
        {
            var isOwn = level == look.Tile.Level;
            var isInn = level == look.Tile.Levels.Count - 1;
            var row = new Node
            {
                Size = new Vector2(262, 46),
                Y = 84 - 47.5f * level,
                Content =
                {
                    new Frame("ui/frame_lit") { Stretch = new(-8, -4, -8, -4), Active = isOwn },
                    new Image(look.Edition.PictureOf(isInn ? "board/inn" : "board/house_red"), isInn ? 50 : 54)
                    { X = -98, Y = 1, Alpha = level == 0 ? 0.2f : isOwn ? 1 : 0.72f },
                    new Label(level.ToString(CultureInfo.InvariantCulture), TextLook.DarkBold, 28) { X = -54, Alpha = level == 0 ? 0.3f : isOwn ? 1 : 0.72f },
                    new Label(Amounts.Written(look.Paid(look.Tile.Levels[level].Reward)), TextLook.DarkBold, 32)
                    { Pivot = Anchors.Right, X = 116, Alpha = isOwn ? 1 : 0.72f },
                },
            };
            face.Add(row);
            // The player's league rank adds a percentage to what the tile pays.
            if (isOwn && TileLook.Bonus is > 0 and var percent)
                row.Add(new Frame("ui/tag")
                {
                    Size = new Vector2(92, 40),
                    X = 176,
                    Tint = "#F2C264",
                    Content = { new Label(Amounts.Percent(percent, "+"), TextLook.DarkBold, 24) { Name = "RankBonus" } },
                });
        }
    }

    private static Leaning Plane(Vector2 size, float top, float bottom, float above, float below) => new()
    {
        Size = size,
        UpperLeft = new Vector2(-above, top),
        UpperRight = new Vector2(above, top),
        LowerRight = new Vector2(below, bottom),
        LowerLeft = new Vector2(-below, bottom),
    };
}
