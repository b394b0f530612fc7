using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk.Street;

/// <summary>
/// Draws the tiles as wooden blocks in space, with figures that face the viewer. It draws them directly, since separate nodes would take
/// ten times as long.
/// </summary>
internal sealed class StreetPainter(StreetPlan plan)
{
    /// <summary>Tiles with a larger scale than this show names, amounts and all their sides.</summary>
    private const float NEAR = 52;

    private static readonly Vector2 m_Face = BlockPlanes.Face, m_Side = BlockPlanes.Side;

    /// <summary>The size of the die that marks where a piece waits.</summary>
    public const float MARKER = 52;

    /// <summary>The width of the arrow on a bar.</summary>
    public const float ARROW = 52;

    private static readonly Vector2 m_FactorSize = new(118, 88), m_JackpotSize = new(206, 88);
    private static readonly Text m_Jackpot = Text.Key("JACKPOT");

    /// <summary>
    /// Where the piece stands on its tile, its width in units of space, and the point of its drawing that touches the tile.
    /// </summary>
    private const float TOKEN_UP = -0.42f, TOKEN_WIDTH = 2.3f;
    private static readonly Vector2 m_TokenFoot = new(82, 148);
    private static readonly Vector2 m_Bar = new(132, 34);

    /// <summary>The middle of the arrow, counted from the middle of its bar.</summary>
    private static readonly Vector2 m_OnBar = new(m_Bar.X / 2 + 2, 3);
    private static readonly Colour m_Night = "#0B1526", m_Flash = "#FFE08A";

    /// <summary>The colours of the blocks' sides, for each of the ten boards.</summary>
    private static readonly Colour[] m_Wood = ["#6B3E26", "#1B5A45", "#234E86", "#7E3030", "#8A4A1C", "#0F5A58", "#46307A", "#3A4A66", "#6E1430", "#8E5A1C"];

    private readonly Picture m_Glow = PictureOf("fx/glow"), m_Rays = PictureOf("fx/rays"), m_SidePicture = PictureOf("board/side"),
        m_Band = PictureOf("board/band"), m_Plot = PictureOf("board/plot"), m_Hole = PictureOf("board/hole"),
        m_Sails = PictureOf("board/windmill_sails"), m_Wheel = PictureOf("board/watermill_wheel");

    private readonly Picture m_Track = PictureOf("ui/slider_track"), m_Filling = PictureOf("ui/progress_fill_ink"), m_Full = PictureOf("ui/progress_fill_fern"),
        m_Upgrade = PictureOf("board/upgrade"), m_JadeWindow = PictureOf("board/factor_jade"), m_MoonstoneWindow = PictureOf("board/factor_moonstone"),
        m_AmberWindow = PictureOf("board/factor_amber"), m_RubyWindow = PictureOf("board/factor_ruby"), m_JackpotWindow = PictureOf("board/factor_amber");

    private Picture m_FacePicture = PictureOf("board/face_01"), m_Edge = PictureOf("board/edge_01");
    private Colour m_WoodColour = m_Wood[0];
    private readonly BlockPlanes m_Planes = new(plan);
    private Matrix3x2 m_Space;

    /// <summary>The number of the board, which decides the colours.</summary>
    public int Look
    {
        set
        {
            var look = BoardLook.Of(value);
            (m_FacePicture, m_Edge, m_WoodColour) = (PictureOf($"board/face_{look:00}"), PictureOf($"board/edge_{look:00}"), m_Wood[look - 1]);
        }
    }

    /// <summary>The names of the pictures that each tile has, and of the parts that turn on the mills.</summary>
    public IEnumerable<string> Pictures => [m_FacePicture.Name, m_Edge.Name, m_SidePicture.Name, m_Plot.Name, m_Sails.Name, m_Wheel.Name];

    /// <summary>How dark it is: 0 for the usual evening light, 1 for the night in which deluxe dice are rolled.</summary>
    public float Night { get; set; }

    public bool IsNear(int tile) => plan.ScaleOf(tile) > NEAR;

    public void Begin(in Matrix3x2 space)
    {
        m_Planes.Update(plan.Version, space);
        m_Space = space;
    }

    /// <summary>Draws one layer of a block. Drawing the whole street layer by layer takes far fewer calls to the graphics card.</summary>
    public void DrawBlock(Painter painter, int index, TileLook look, BlockLayer layer)
    {
        var (light, isNear) = (LightOn(index), IsNear(index));
        switch (layer)
        {
            case BlockLayer.Shadow:
                DrawPlane(painter, index, BlockPlane.Shadow, m_Glow, m_Night.Fade(0.85f));
                break;
            case BlockLayer.Ends:
                DrawSide(painter, index, BlockPlane.Back, light, 0.72f, m_Edge);
                DrawSide(painter, index, BlockPlane.Front, light, 1, m_Edge);
                break;
            case BlockLayer.Sides when isNear:
                DrawSide(painter, index, BlockPlane.Left, m_WoodColour * light, 0.7f, m_SidePicture);
                DrawSide(painter, index, BlockPlane.Right, m_WoodColour * light, 0.7f, m_SidePicture);
                break;
            case BlockLayer.Face:
                DrawPlane(painter, index, BlockPlane.Face, m_FacePicture, light);
                break;
            case BlockLayer.Colour:
                var picture = look.IsStreet ? m_Band : m_Plot;
                var size = picture.Size * (m_Face.X / picture.Size.X);
                Lie(painter, index, BlockPlane.Face);
                painter.Draw(picture, new Box(new Vector2(-size.X / 2, look.IsStreet ? m_Face.Y / 2 - size.Y : -size.Y / 2), size), look.Colour * light);
                break;
            case BlockLayer.Words when isNear:
                if (Lie(painter, index, BlockPlane.Front)) Write(painter, look.Name.Value, TextLook.Light, 38, new(0, -2), 272);
                Lie(painter, index, BlockPlane.Face);
                if (look.Pays.Length > 0) Write(painter, look.Pays, TextLook.DarkBold, 92, new(0, look.IsStreet ? -84 : -138), 240);
                break;
        }
        painter.Slant = null;
    }

    /// <param name="fall">How high the newest house still is above its tile. 0 once it has landed.</param>
    public void DrawFigures(Painter painter, int index, TileLook look, float fall)
    {
        var light = LightOn(index);
        for (var i = 0; i < look.Figures.Count; i++) Stand(painter, look.Figures[i], index, light, i == look.Newest ? fall : 0);
        var time = (float)(Stage.Current.Time.Real % 24);
        switch (look.Tile.Type)
        {
            case BoardwalkTileType.PowerPlant:
                Turn(painter, m_Sails, plan.See(index, 0, 0.1f, 1.5f), 2.2f, time / 12, light);
                break;
            case BoardwalkTileType.PumpHouse:
                Turn(painter, m_Wheel, plan.See(index, 0.38f, 0.1f, 0.55f), 1.3f, time / 8, light);
                break;
        }
    }

    /// <summary>
    /// Draws a bar below a street that shows its cards: blue while some are missing, green when there are enough, grey at the highest
    /// level.
    /// </summary>
    public void DrawBar(Painter painter, int index, TileLook look, bool isMiddle)
    {
        const float RIM = 4, LEAST = 20;
        painter.Transform = Matrix3x2.CreateTranslation(BarPlace(index)) * m_Space;
        painter.DrawNine(m_Track, new Box(-m_Bar / 2, m_Bar), Colour.White);
        painter.Grey = look.Tile.IsMaxLevel ? 1 : 0;
        if (look.Progress > 0)
            painter.DrawNine(
                look.CanBuild ? m_Full : m_Filling,
                new Box(-m_Bar.X / 2 + RIM, -m_Bar.Y / 2 + RIM, float.Lerp(LEAST, m_Bar.X - 2 * RIM, look.Progress), m_Bar.Y - 2 * RIM),
                Colour.White);
        painter.Grey = 0;
        Write(painter, look.Bar, TextLook.OnBar, 22, Vector2.Zero, 110);
        if (!look.CanBuild) return;
        var size = m_Upgrade.Size * (ARROW / m_Upgrade.Size.X) * (isMiddle ? 1 + 0.08f * MathF.Sin((float)(Stage.Current.Time.Real % 1) * MathF.Tau) : 1);
        painter.Draw(m_Upgrade, new Box(m_OnBar - size / 2, size), Colour.White);
    }

    /// <summary>Returns the place of the arrow on the bar of a street that can be built.</summary>
    public Vector2 ArrowPlace(int index) => BarPlace(index) + m_OnBar;

    /// <summary>Whether a point is on a street's bar, with some room around it for the arrow and imprecise presses.</summary>
    public bool IsOnBar(int index, Vector2 point) => Vector2.Abs(point - BarPlace(index)) is var away && away.X < m_Bar.X / 2 + 28 && away.Y < 32;

    /// <summary>Draws the window with a tile's factor, or the word "Jackpot" above the start.</summary>
    public void DrawFactor(Painter painter, int index, FactorWindows windows)
    {
        var (isJackpot, scale) = (windows.IsJackpot(index), windows.ScaleOf(index));
        if (scale <= 0) return;
        var size = isJackpot ? m_JackpotSize : m_FactorSize;
        var place = plan.See(index, 0, 0.6f, windows.HeightOf(index)).Place;
        if (windows.FlashOf(index) is > 0 and var flash)
        {
            painter.Light = true;
            var width = size.X * (2 + 2 * flash);
            Put(painter, m_Glow, place, width, Vector2.One, m_Flash.Fade(flash));
            Put(painter, m_Rays, place, 1.2f * width, Vector2.One, m_Flash.Fade(flash));
            painter.Light = false;
        }
        painter.Transform = Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(place) * m_Space;
        painter.DrawNine(isJackpot ? m_JackpotWindow : WindowOf(windows.Dice), new Box(-size / 2, size), Colour.White);
        Write(painter, isJackpot ? m_Jackpot.Value : windows.WordOf(index), TextLook.Gold, isJackpot ? 36 : 46, Vector2.Zero, size.X - 44);
    }

    /// <summary>Draws the die that marks a piece waiting on this tile.</summary>
    public void DrawMarker(Painter painter, int index, Picture die, int order)
    {
        painter.Transform = Matrix3x2.CreateTranslation(MarkerPlace(index, order)) * m_Space;
        painter.Draw(die, new Box(-MARKER / 2, -MARKER / 2, MARKER, MARKER), Colour.White);
    }

    private Vector2 BarPlace(int index) => plan.See(index, 0, -1, -StreetPlan.THICKNESS).Place + new Vector2(0, -26);

    public Vector2 MarkerPlace(int index, int order) => plan.See(index, 0.72f, 0.9f, 2.3f + 0.75f * order).Place;

    private Picture WindowOf(string dice) =>
        dice switch { "amber" => m_AmberWindow, "moonstone" => m_MoonstoneWindow, "ruby" => m_RubyWindow, _ => m_JadeWindow };

    /// <summary>Draws the hole that a lifted tile has left.</summary>
    public void DrawHole(Painter painter, int index)
    {
        DrawPlane(painter, index, BlockPlane.Hole, m_Hole, Colour.White);
        painter.Slant = null;
    }

    /// <param name="place">The place along the street, with fractions between two tiles.</param>
    /// <param name="hop">The height of the piece above the street.</param>
    public void DrawToken(Painter painter, Picture token, float place, float hop, Colour? glow)
    {
        var ground = plan.See(place, 0, TOKEN_UP);
        if (glow is { } light)
        {
            painter.Light = true;
            Put(painter, m_Glow, ground.Place + new Vector2(0, 56), 4.6f * ground.Scale, Vector2.One, light);
            painter.Light = false;
        }
        Put(painter, m_Glow, ground.Place, 2.6f * ground.Scale, new Vector2(1, 0.4f), m_Night.Fade(0.5f / (1 + hop)));
        Stand(painter, FigureOf(token), place, Colour.White, hop);
    }

    /// <summary>Whether a point is on the piece, without the empty corners of its drawing.</summary>
    public bool IsOnToken(Picture token, float place, Vector2 point)
    {
        var (ground, figure) = (plan.See(place, 0, TOKEN_UP), FigureOf(token));
        var scale = TOKEN_WIDTH * ground.Scale / figure.Picture.Size.X;
        var (size, foot) = (figure.Picture.Size * scale, figure.Foot * scale);
        return new Box(ground.Place + new Vector2(-foot.X, foot.Y - size.Y), size).Grown(-0.16f * size.X).Contains(point);
    }

    /// <summary>Returns how a piece stands on the street. Pictures from the web have other sizes than the game's own pieces.</summary>
    private static Figure FigureOf(Picture token)
    {
        var shown = token.Shown ?? token;
        return new(shown, m_TokenFoot * shown.Size / token.Size, 0, TOKEN_UP, TOKEN_WIDTH);
    }

    /// <summary>Writes a line of text around a middle point, and shrinks it if it would be wider than the limit.</summary>
    public static void Write(Painter painter, string text, TextLook look, float size, Vector2 middle, float most)
    {
        var host = Stage.Current.Host;
        var width = host.Measure(text, look.Face) + look.Spacing * text.Length;
        size = Math.Min(size, most / Math.Max(0.1f, width));
        painter.Write(text, look, size, middle - new Vector2(width * size / 2, host.CapHeight(look.Face) * size / 2), Colour.White);
    }

    private static Picture PictureOf(string name) => Stage.Current.Host.Pictures[name];

    /// <summary>Returns the light on a tile. In the evening air, distant tiles are paler.</summary>
    private Colour LightOn(int index)
    {
        var scale = plan.ScaleOf(index);
        var evening = Colour.Mix("#8FA6C4", Colour.White, (scale - 24) / 36);
        return Night <= 0 ? evening : Colour.Mix(evening, Colour.Mix("#2A3A5C", "#98A6C8", (scale - 24) / 50), Night);
    }

    private void DrawPlane(Painter painter, int index, BlockPlane plane, Picture picture, Colour tint)
    {
        Lie(painter, index, plane);
        painter.Draw(picture, new Box(-m_Face / 2, m_Face), tint);
    }

    /// <summary>Draws one of the block's four sides, unless it faces away from the viewer.</summary>
    private void DrawSide(Painter painter, int index, BlockPlane plane, Colour light, float dark, Picture picture)
    {
        if (Lie(painter, index, plane)) painter.Draw(picture, new Box(-m_Side / 2, m_Side), light * Colour.Mix(Colour.Black, Colour.White, dark));
    }

    /// <summary>Prepares the painter for drawing on a plane of a block. Returns false if that faces away from the viewer.</summary>
    private bool Lie(Painter painter, int index, BlockPlane plane)
    {
        var (_, isSeen, slant) = m_Planes.Of(index, plane, m_Space);
        (painter.Transform, painter.Slant) = (Matrix3x2.Identity, slant);
        return isSeen;
    }

    private void Stand(Painter painter, in Figure figure, float place, Colour light, float height)
    {
        var sight = plan.See(place, figure.Across, figure.Up, height);
        var size = figure.Picture.Size;
        painter.Transform = Matrix3x2.CreateScale(figure.Width * sight.Scale / size.X) * Matrix3x2.CreateTranslation(sight.Place) * m_Space;
        painter.Draw(figure.Picture, new Box(-figure.Foot.X, figure.Foot.Y - size.Y, size.X, size.Y), light);
    }

    private void Turn(Painter painter, Picture picture, Sight at, float width, float turns, Colour light)
    {
        var scale = Matrix3x2.CreateScale(width * at.Scale / picture.Size.X);
        painter.Transform = Matrix3x2.CreateRotation(-MathF.Tau * turns) * scale * Matrix3x2.CreateTranslation(at.Place) * m_Space;
        painter.Draw(picture, new Box(-picture.Size / 2, picture.Size), light);
    }

    private void Put(Painter painter, Picture picture, Vector2 place, float width, Vector2 shape, Colour tint)
    {
        painter.Transform = Matrix3x2.CreateScale(shape * width / picture.Size.X) * Matrix3x2.CreateTranslation(place) * m_Space;
        painter.Draw(picture, new Box(-picture.Size / 2, picture.Size), tint);
    }
}
