using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Game.Items;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk.Street;

/// <summary>
/// The street round the green. The player rolls it with a drag, an arrow or a press on a tile; the one in the middle answers the next press.
/// </summary>
public sealed class BoardView : Node, IPress, IDrag
{
    private const float OPENING_SECONDS = 1;

    private readonly StreetPlan m_Plan;
    private readonly StreetRoll m_Roll;
    private readonly StreetPainter m_Painter;
    private readonly TileLook[] m_Looks;
    private readonly BoardwalkData m_Board;
    private bool m_IsDragged;

    public BoardView(BoardwalkData board)
    {
        (Stretch, MeetsPointer, m_Board) = (0, true, board);
        m_Plan = new StreetPlan(board.Tiles.Count);
        m_Roll = new StreetRoll(this, m_Plan);
        m_Painter = new StreetPainter(m_Plan) { Look = board.BoardwalkLevel };
        m_Looks = [.. board.Tiles.Select(LookOf)];
    }

    /// <summary>The middle tile was pressed.</summary>
    public Action<int>? Pressed { get; set; }

    /// <summary>The street has begun to roll.</summary>
    public Action? Moved { get; set; }

    /// <summary>Which tile lies in the middle; parts of tiles while the street rolls. The street may have gone round several times.</summary>
    public float Centre
    {
        get => m_Plan.Centre;
        set => m_Plan.Look(m_Plan.Camera, value);
    }

    public int CentreTile => m_Plan.Around((int)MathF.Round(Centre));

    /// <inheritdoc cref="StreetRoll.AimedTile"/>
    public int AimedTile => m_Roll.AimedTile;

    /// <summary>Taken out of the row, because it is held up; -1 for none.</summary>
    public int Lifted { get; set; } = -1;

    /// <summary>By how much more each tile pays with deluxe dice, while it is night.</summary>
    public FactorWindows? Factors { get; set; }

    /// <summary>Where the pieces of deluxe dice wait, by day.</summary>
    public IReadOnlyList<(int Tile, Picture Die, int Item)> Markers { get; set; } = [];

    /// <summary>A waiting piece was pressed; told by the dice to which it belongs.</summary>
    public Action<int>? MarkerPressed { get; set; }

    /// <summary>The piece was pressed while no tile was held up.</summary>
    public Action? TokenPressed { get; set; }

    public Picture Token { get; set; } = Stage.Current.Host.Pictures["tokens/boot"];

    /// <summary>Where the piece stands, also between two tiles, and how high it hops.</summary>
    public float TokenPlace { get; set; }
    public float Hop { get; set; }

    /// <summary>How high the newest house of a tile still is.</summary>
    public (int Tile, float Height) Falling { get; set; } = (-1, 0);

    /// <summary>False: neither drags nor presses move the street. By night it can be looked at, and nothing else be done there.</summary>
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

    /// <summary>1 when the shorter way to a tile leads to the right, else -1.</summary>
    public int SideOf(int tile) => m_Plan.Around(tile - CentreTile) <= m_Plan.Count / 2 ? 1 : -1;

    public Vector2 Seen(float place, float across, float up, float height = 0) => m_Plan.See(place, across, up, height).Place;
    public TileLook LookOf(int tile) => m_Looks[tile];

    /// <summary>The camera comes down to the street.</summary>
    public void Open() =>
        Tween.Between(0f, 1f, OPENING_SECONDS, part => m_Plan.Look(Camera.Between(Camera.Above, Camera.AtRest, part), Centre), Ease.OutExpo).Of(this);

    /// <summary>Shows a tile as it is now.</summary>
    public void Refresh(BoardwalkTileData tile) => m_Looks[tile.Index] = LookOf(tile);

    /// <summary>Shows all of the street as it is now: another board may lie there, or the same in another place.</summary>
    public void Lay()
    {
        m_Painter.Look = m_Board.BoardwalkLevel;
        foreach (var tile in m_Board.Tiles) Refresh(tile);
    }

    /// <summary>The player has other cards than before.</summary>
    public void CountCards()
    {
        foreach (var look in m_Looks.Where(static look => look.IsStreet)) Refresh(look.Tile);
    }

    /// <param name="night">1 for night, 0 for the evening.</param>
    public void FadeTo(float night, float seconds) =>
        Tween.To(m_Painter, static painter => painter.Night, static (painter, value) => painter.Night = value, night, seconds, Ease.Linear).Of(this);

    public void Jump(int tile) => m_Roll.Jump(tile);

    /// <inheritdoc cref="StreetRoll.Step"/>
    public void Step(int side) => m_Roll.Step(side);

    /// <inheritdoc cref="StreetRoll.GoTo"/>
    public Tween GoTo(int tile) => m_Roll.GoTo(tile);

    /// <summary>Gives way under a piece that lands, or under a new house.</summary>
    public void GiveWay(int tile, float depth)
    {
        Tween.Between(0f, -depth, 0.07f, height => m_Plan.SetHeight(tile, height), Ease.OutQuad).Of(this)
            .OnComplete(() => Tween.Between(-depth, 0f, 0.22f, height => m_Plan.SetHeight(tile, height), Ease.OutBack).Of(this));
    }

    /// <summary>Also what lies beside its box in a wide window.</summary>
    public override bool Covers(Vector2 local) => true;

    protected override void Draw(Painter painter)
    {
        m_Painter.Begin(World);
        var half = Stage.Current.Screen.Canvas.X / WorldScale / 2;
        Span<int> seen = stackalloc int[m_Plan.Count];
        var count = 0;
        foreach (var tile in m_Plan.Order)
        {
            // Wide enough for what stands on it and leans over its sides.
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
        painter.Transform = World;
    }

    private void DrawStanding(Painter painter, int tile)
    {
        if (tile != Lifted) m_Painter.DrawFigures(painter, tile, m_Looks[tile], Falling.Tile == tile ? Falling.Height : 0);
        if (Factors is { } factors && m_Painter.IsNear(tile)) m_Painter.DrawFactor(painter, tile, factors);
        else if (IsFree && m_Painter.IsNear(tile)) DrawMarkers(painter, tile);
        if (TokenTile == tile) m_Painter.DrawToken(painter, Token, TokenPlace, Hop, Factors?.Glow);
    }

    private void DrawMarkers(Painter painter, int tile)
    {
        var order = 0;
        for (var i = 0; i < Markers.Count; i++)
            if (Markers[i].Tile == tile) m_Painter.DrawMarker(painter, tile, Markers[i].Die, order++);
    }

    /// <summary>The dice whose marker is seen at a point, or 0.</summary>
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

    /// <summary>The bar under a street belongs to it. -1 where there is none.</summary>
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
        if (IsFree && Lifted < 0 && m_Painter.IsNear(TokenTile) && m_Painter.IsOnToken(Token, TokenPlace, ToLocal(at.Place)))
        {
            TokenPressed?.Invoke();
            return;
        }
        if (!IsFree || TileAt(ToLocal(at.Place)) is not (>= 0 and var tile)) return;
        if (tile != AimedTile) GoTo(tile);
        else if (Factors is null) Pressed.Raise(tile);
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
        m_Roll.EndDrag();
    }

    private TileLook LookOf(BoardwalkTileData tile) =>
        new(tile, m_Board.Edition, RollingParty.Instance.FactorOf(tile), InventoryManager.Instance.GetInventoryAmount(tile.ItemID));
}
