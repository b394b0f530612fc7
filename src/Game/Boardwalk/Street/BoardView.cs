using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk.Street;

/// <summary>
/// The street around the green. The player moves it by a drag, an arrow or a press on a tile. The tile that arrives in the middle is lifted,
/// and a press on it puts it back. Tab reaches the whole street as a single control, which Left and Right move, and in which Enter acts like
/// a press on the middle tile.
/// </summary>
public sealed class BoardView : Node, IPress, IDrag, IFocus
{
    private const float OPENING_SECONDS = 1;
    private const float SKY = 14, RISE_SECONDS = 0.25f, FALL_SECONDS = 0.35f, YIELD = 0.12f;

    private readonly StreetPlan m_Plan;
    private readonly StreetRoll m_Roll;
    private readonly StreetPainter m_Painter;
    private readonly TileLook[] m_Looks;
    private readonly BoardwalkData m_Board;
    private readonly FocusRing m_Ring = new();
    private bool m_IsDragged;

    public BoardView(BoardwalkData board)
    {
        (Stretch, MeetsPointer, Haste, m_Board) = (0, true, AfterRoll, board);
        m_Plan = new StreetPlan(board.Tiles.Count);
        m_Roll = new StreetRoll(this, m_Plan);
        m_Painter = new StreetPainter(m_Plan) { Look = board.BoardwalkLevel };
        m_Looks = [.. board.Tiles.Select(LookOf)];
    }

    /// <summary>The pause after a roll of deluxe dice in which the street and the roll button ignore presses.</summary>
    public Haste AfterRoll { get; } = new() { IsFixed = true };

    /// <summary>Called with the index of the middle tile when it is pressed, or when a pressed tile has arrived there.</summary>
    public Action<int>? Pressed { get; set; }

    /// <summary>Called when the street begins to move.</summary>
    public Action? Moved { get; set; }

    /// <summary>
    /// The tile in the middle, with fractions while the street moves. The number can be beyond the last tile if the street has gone round.
    /// </summary>
    public float Centre
    {
        get => m_Plan.Centre;
        set => m_Plan.Look(m_Plan.Camera, value);
    }

    public int CentreTile => m_Plan.Around((int)MathF.Round(Centre));

    /// <inheritdoc cref="StreetRoll.AimedTile"/>
    public int AimedTile => m_Roll.AimedTile;

    /// <summary>The tile that is lifted out of the street; -1 for none.</summary>
    public int Lifted { get; set; } = -1;

    /// <summary>The factors by which tiles pay more with deluxe dice. Null unless the player is rolling such dice.</summary>
    public FactorWindows? Factors { get; set; }

    /// <summary>
    /// The tiles where the pieces of deluxe dice wait, with the picture and item number of those dice. Hidden while the player rolls deluxe
    /// dice.
    /// </summary>
    public IReadOnlyList<(int Tile, Picture Die, int Item)> Markers { get; set; } = [];

    /// <summary>Called when a waiting piece is pressed, with the item number of the dice that move this piece.</summary>
    public Action<int>? MarkerPressed { get; set; }

    /// <summary>Called when the player's piece is pressed while it stands on its tile and no tile is lifted.</summary>
    public Action? TokenPressed { get; set; }

    /// <summary>The names of the pictures of which the street consists, with everything that stands on it.</summary>
    public IEnumerable<string> Pictures =>
        m_Looks.SelectMany(static look => look.Figures).Select(static figure => figure.Picture.Name).Concat(m_Painter.Pictures).Distinct();

    public Picture Token { get; set; } = Stage.Current.Host.Pictures["tokens/boot"];

    /// <summary>The place of the player's piece, with fractions between two tiles, and the height of its hop.</summary>
    public float TokenPlace { get; set; }
    public float Hop { get; set; }

    /// <summary>
    /// The tile where the latest house was built, and how high that house still is above the tile; 0 once it has landed. The tile is -1
    /// until a house is built.
    /// </summary>
    public (int Tile, float Height) Falling { get; set; } = (-1, 0);

    /// <summary>The street whose bar is visible although the player can't move the board, because its cards are being counted; null for none.</summary>
    public TileLook? Counted { get; set; }

    /// <summary>The street whose new house is about to fall from the sky, and can't be seen before. -1 for none.</summary>
    public int Expecting { get; set; } = -1;

    /// <summary>
    /// Whether the player can move the street and press its tiles. While they roll deluxe dice, a press doesn't lift a tile.
    /// </summary>
    public bool IsFree
    {
        get;
        set
        {
            field = value;
            if (!value && m_IsDragged) EndDrag();
        }
    } = true;

    public int TokenTile => m_Plan.Around((int)MathF.Round(TokenPlace));

    /// <summary>Returns 1 if the shorter way to a tile leads to the right, else -1.</summary>
    public int SideOf(int tile) => m_Plan.Around(tile - CentreTile) <= m_Plan.Count / 2 ? 1 : -1;

    public Vector2 Seen(float place, float across, float up, float height = 0) => m_Plan.See(place, across, up, height).Place;
    public TileLook LookOf(int tile) => m_Looks[tile];

    /// <summary>Whether one of the arrows that invite the player to build is visible between two places from left to right in the window.</summary>
    public bool HasArrowBetween(float left, float right)
    {
        if (!IsFree || Factors is not null) return false;
        for (var i = 0; i < m_Looks.Length; i++)
            if (m_Looks[i] is { IsStreet: true, CanBuild: true } && i != Lifted && m_Painter.IsNear(i)
                && ToWorld(m_Painter.ArrowPlace(i)).X is var x && x > left - StreetPainter.ARROW && x < right + StreetPainter.ARROW) return true;
        return false;
    }

    /// <summary>Moves the camera from above down to the street.</summary>
    public void Open() =>
        Tween.Between(0f, 1f, OPENING_SECONDS, part => m_Plan.Look(Camera.Between(Camera.Above, Camera.AtRest, part), Centre), Ease.OutExpo).Of(this);

    public void Refresh(BoardwalkTileData tile) => m_Looks[tile.Index] = LookOf(tile);

    /// <summary>Updates all tiles, since the board or its edition may have changed.</summary>
    public void Lay()
    {
        m_Painter.Look = m_Board.BoardwalkLevel;
        foreach (var tile in m_Board.Tiles) Refresh(tile);
    }

    /// <summary>Shows in a street's bar how the cards for its new house are used up.</summary>
    public void CountDown(BoardwalkTileData tile, float seconds)
    {
        var left = InventoryManager.Instance.GetInventoryAmount(tile.ItemID);
        Tween.Count(left + tile.Levels[tile.Level - 1].CardsRequired, left, seconds, cards => Counted = LookWith(tile, cards)).Of(this);
    }

    /// <summary>Updates all streets after the player's cards have changed.</summary>
    public void CountCards()
    {
        foreach (var look in m_Looks.Where(look => look.IsStreet && look.Tile.Index != Expecting)) Refresh(look.Tile);
    }

    /// <param name="night">1 for the night in which deluxe dice are rolled, 0 for the usual evening light.</param>
    public void FadeTo(float night, float seconds) =>
        Tween.To(m_Painter, static painter => painter.Night, static (painter, value) => painter.Night = value, night, seconds, Ease.Linear).Of(this);

    public void Jump(int tile) => m_Roll.Jump(tile);

    /// <summary>Moves the street by one tile, and lifts the tile that arrives in the middle.</summary>
    public void Step(int side) => LiftAfter(m_Roll.Step(side));

    /// <summary>Brings a tile to the middle on the shorter way, and lifts it there.</summary>
    public void Present(int tile) => LiftAfter(m_Roll.GoTo(tile));

    /// <inheritdoc cref="StreetRoll.GoTo"/>
    public Tween GoTo(int tile) => m_Roll.GoTo(tile);

    /// <summary>Lifts the player's piece into the sky, until <see cref="DropToken"/>.</summary>
    public void TakeToken() => HopTo(SKY, RISE_SECONDS, Ease.InQuad);

    /// <summary>Moves the street to a tile, and lets the player's piece fall onto it from the sky.</summary>
    /// <param name="sound">The sound of the landing.</param>
    /// <returns>The seconds until the street reaches the tile.</returns>
    public float DropToken(int tile, string sound)
    {
        // The player may move the street on at once, and the piece must still come. So it waits for a time, not for the street.
        var delay = m_Roll.SecondsTo(tile);
        GoTo(tile);
        (TokenPlace, Hop) = (tile, SKY);
        HopTo(0, FALL_SECONDS, Ease.InQuad).Delay(delay).OnComplete(() =>
        {
            GiveWay(tile, YIELD);
            SoundManager.Instance.PlaySound(sound, oneShot: true);
        });
        return delay;
    }

    private Tween HopTo(float height, float seconds, Ease ease) =>
        Tween.To(this, static street => street.Hop, static (street, hop) => street.Hop = hop, height, seconds, ease).Replacing();

    /// <summary>
    /// Lets a tile sink for a moment when a piece or a new house lands on it. If the depth is negative, the tile jumps instead.
    /// </summary>
    public void GiveWay(int tile, float depth)
    {
        Tween.Between(0f, -depth, 0.07f, height => m_Plan.SetHeight(tile, height), Ease.OutQuad).Of(this)
            .OnComplete(() => Tween.Between(-depth, 0f, 0.22f, height => m_Plan.SetHeight(tile, height), Ease.OutBack).Of(this));
    }

    /// <summary>In a wide window, the street also takes presses outside its box.</summary>
    public override bool Covers(Vector2 local) => true;

    protected override void Draw(Painter painter)
    {
        m_Painter.Begin(World);
        var half = Stage.Current.Screen.Canvas.X / WorldScale / 2;
        Span<int> seen = stackalloc int[m_Plan.Count];
        var count = 0;
        foreach (var tile in m_Plan.Order)
        {
            // The margin leaves room for figures that lean over the sides of their tile.
            var sight = m_Plan.See(tile, 0, 0);
            if (MathF.Abs(sight.Place.X) <= half + 3 * sight.Scale) seen[count++] = tile;
        }
        seen = seen[..count];
        for (var layer = BlockLayer.Shadow; layer <= BlockLayer.Words; layer++)
            foreach (var tile in seen)
                if (tile != Lifted) m_Painter.DrawBlock(painter, tile, m_Looks[tile], layer);
                else if (layer == BlockLayer.Shadow) m_Painter.DrawHole(painter, tile);
        foreach (var tile in seen) DrawStanding(painter, tile);
        if (IsFree && Factors is null)
            foreach (var tile in seen)
                if (tile != Lifted && m_Looks[tile].IsStreet && m_Painter.IsNear(tile)) m_Painter.DrawBar(painter, tile, m_Looks[tile], tile == AimedTile);
        if (Counted is { } counted) m_Painter.DrawBar(painter, counted.Tile.Index, counted, isMiddle: true);
        painter.Transform = World;
        if (Stage.Current.Keyboard.Marks(this)) m_Ring.Draw(painter, MiddleTile, 32);
    }

    /// <summary>The box around the upper face of the tile in the middle.</summary>
    private Box MiddleTile
    {
        get
        {
            var (left, right, top) = (Seen(Centre, -1, -1), Seen(Centre, 1, -1), Seen(Centre, 0, 1));
            return new Box(left.X, left.Y, right.X - left.X, top.Y - left.Y);
        }
    }

    private void DrawStanding(Painter painter, int tile)
    {
        if (tile != Lifted) m_Painter.DrawFigures(painter, tile, m_Looks[tile], Falling.Tile == tile ? Falling.Height : 0);
        var isPaying = Factors?.IsPaying(tile) == true;
        if (Factors is { } factors && m_Painter.IsNear(tile) && !isPaying) m_Painter.DrawFactor(painter, tile, factors);
        else if (IsFree && m_Painter.IsNear(tile)) DrawMarkers(painter, tile);
        if (TokenTile == tile) m_Painter.DrawToken(painter, Token, TokenPlace, Hop, Factors?.Glow);
        // The piece would cover the factor of its own tile.
        if (isPaying) m_Painter.DrawFactor(painter, tile, Factors!);
    }

    private void DrawMarkers(Painter painter, int tile)
    {
        var order = 0;
        for (var i = 0; i < Markers.Count; i++)
            if (Markers[i].Tile == tile) m_Painter.DrawMarker(painter, tile, Markers[i].Die, order++);
    }

    /// <summary>Returns the item number of the dice whose waiting piece is at a point, or 0.</summary>
    private int MarkerAt(Vector2 point)
    {
        for (var i = 0; i < Markers.Count; i++)
        {
            var (tile, order) = (Markers[i].Tile, 0);
            for (var j = 0; j < i; j++) order += Markers[j].Tile == tile ? 1 : 0;
            if (m_Painter.IsNear(tile) && Vector2.Distance(m_Painter.MarkerPlace(tile, order), point) < StreetPainter.MARKER / 2) return Markers[i].Item;
        }
        return 0;
    }

    /// <summary>Returns the tile at a point, or -1. The bar below a street belongs to its tile.</summary>
    private int TileAt(Vector2 point)
    {
        for (var i = 0; i < m_Looks.Length; i++)
            if (m_Looks[i].IsStreet && m_Painter.IsNear(i) && m_Painter.IsOnBar(i, point)) return i;
        return m_Plan.At(point);
    }

    void IPress.Click(in PointerEvent at)
    {
        if (IsFree && Factors is null && MarkerAt(ToLocal(at.Place)) is > 0 and var dice)
        {
            MarkerPressed.Raise(dice);
            return;
        }
        if (IsFree && Lifted < 0 && Hop == 0 && m_Painter.IsNear(TokenTile) && m_Painter.IsOnToken(Token, TokenPlace, ToLocal(at.Place)))
        {
            TokenPressed?.Invoke();
            return;
        }
        if (!IsFree || TileAt(ToLocal(at.Place)) is not (>= 0 and var tile)) return;
        if (tile == AimedTile) PressMiddle(tile);
        else Present(tile);
    }

    bool IFocus.CanFocus => IsFree && Factors is null;

    bool IFocus.KeyDown(in InputEvent key)
    {
        if (key.Key is Key.Left or Key.Right) Step(key.Key == Key.Right ? 1 : -1);
        else if (key.Key is Key.Enter or Key.Space) PressMiddle(AimedTile);
        else return false;
        return true;
    }

    private void PressMiddle(int tile)
    {
        if (Factors is null) Pressed.Raise(tile);
    }

    bool IDrag.Takes(in PointerEvent start) => IsFree;

    void IDrag.BeginDrag(in PointerEvent at)
    {
        m_IsDragged = true;
        m_Roll.BeginDrag();
    }

    void IDrag.Drag(in PointerEvent at)
    {
        if (m_IsDragged) m_Roll.Drag(-at.Moved.X / (m_Plan.ScaleOf(CentreTile) * StreetPlan.WIDTH * WorldScale));
    }

    void IDrag.EndDrag(in PointerEvent at)
    {
        if (m_IsDragged) EndDrag();
    }

    private void EndDrag()
    {
        m_IsDragged = false;
        LiftAfter(m_Roll.EndDrag());
    }

    /// <summary>Lifts the tile in the middle when the street has stopped, if the player can press it then.</summary>
    private void LiftAfter(Tween way) => way.OnComplete(() => { if (IsFree && Lifted < 0) PressMiddle(AimedTile); });

    private TileLook LookOf(BoardwalkTileData tile) => LookWith(tile, InventoryManager.Instance.GetInventoryAmount(tile.ItemID));

    private TileLook LookWith(BoardwalkTileData tile, long cards) => new(tile, m_Board.Edition, RollingParty.Instance.FactorOf(tile), cards);
}
