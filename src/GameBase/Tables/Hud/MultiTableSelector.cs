using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Tables;

/// <summary>
/// The tiles of all open tables at the right edge, and buttons to open one more. In tall windows they form a row along the upper edge.
/// </summary>
public sealed class MultiTableSelector : Node
{
    /// <summary>
    /// Seconds in which the other tiles make room for a tile that calls the player. The clock of that tile appears afterwards.
    /// </summary>
    internal const float MAKE_ROOM = 0.2f;

    private const float MARGIN = 24, GAP = 16, TOP = 112, TALL_SCALE = 1.18f;

    /// <summary>The room that a calling tile needs for the tag above it and the clock below it.</summary>
    private const float ABOVE_CALL = 20, BELOW_CALL = 40;

    /// <summary>In the order of the tiles on the screen: the newest first, but after them the games that have their own entrance.</summary>
    private readonly List<(BaseGame Game, MultiTableSelectable Tile)> m_Selectables = [];
    private readonly SmallTile m_AddTable = new("icons/plus", 54, OnClickAddTable) { Name = "AddTable" };
    private readonly Dictionary<TableEntrance, SmallTile> m_Entrances = GamesController.Instance.Entrances
        .ToDictionary(static one => one.Entrance, static one => new SmallTile(one.Entrance.Icon, 76, one.Entrance.Open) { Name = one.Entrance.Icon });

    /// <summary>
    /// How far the tiles reach into the window from its right edge. 0 if the player may not switch tables or open more, and in tall
    /// windows.
    /// </summary>
    public static float Reach => IsAllowed && !WindowShape.IsTall ? MARGIN + MultiTableSelectable.WIDEST : 0;

    public MultiTableSelector()
    {
        Stretch = 0;
        Add(m_AddTable);
        Add([.. m_Entrances.Values]);
    }

    /// <summary>
    /// Whether the player may switch between tables or open more. During a lesson and at a table that is kept apart, they may only do so if
    /// they already sit at other tables.
    /// </summary>
    private static bool IsAllowed =>
        GamesController.Instance.Games.Count > 1
        || !(GamesController.Instance.Active is { Tournament: var table } && (table.IsTutorial || TournamentManager.IsApart(table)))
        && UserManager.Instance.Information.Level >= DataPairManager.Instance.GetInt("MIN_LEVEL_FOR_MULTITABLE", 0);

    protected override void OnEnable()
    {
        Hear(GamesControllerEvents.OnLoading, Wait);
        Hear(GamesControllerEvents.OnGameStarted, AddTile);
        Hear(GamesControllerEvents.OnGameActivated, OnGameActivated);
        Hear(GamesControllerEvents.OnGameRemoved, OnGameRemoved);
        HearAny(PopupEvents.OnPopupOpened, Light);
        HearAny(PopupEvents.OnCurrentOpenPopupUpdated, Light);
    }

    private void Light() => Layer = PopupManager.Instance.TopInSight is { LeavesHud: true } ? UiLayers.OtherTables : null;

    public void OnGameActivated(BaseGame game)
    {
        AddTile(game);
        foreach (var (other, tile) in m_Selectables) tile.IsSelected = other == game;
        UpdatePositioning();
    }

    /// <summary>Shows that a table is being joined. Until the join has ended, the player can't open another table.</summary>
    private void Wait(bool isLoading)
    {
        foreach (var tile in m_Entrances.Values.Append(m_AddTable)) tile.IsWaiting = isLoading;
    }

    private void AddTile(BaseGame game)
    {
        if (m_Selectables.Exists(one => one.Game == game) || GamesController.Instance.GameOf(game.Tournament)?.Tile(game) is not { } tile) return;
        tile.Alpha = 0;
        tile.Changed += UpdatePositioning;
        tile.TweenAlpha(1, 0.33f, Ease.Linear);
        var place = HasEntrance(game) ? m_Selectables.Count(static one => !HasEntrance(one.Game)) : 0;
        m_Selectables.Insert(place, (game, tile));
        // Tab goes through the tiles in the same order.
        Insert(m_AddTable.ChildIndex + 1 + place, tile);
        UpdatePositioning();
    }

    private static bool HasEntrance(BaseGame game) => GamesController.Instance.GameOf(game.Tournament)?.Entrance is not null;

    private void OnGameRemoved(BaseGame game)
    {
        foreach (var (gone, tile) in m_Selectables)
            if (gone == game) tile.Leave();
        m_Selectables.RemoveAll(one => one.Game == game);
        UpdatePositioning();
    }

    private void UpdatePositioning() => LayoutChanged();

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        // A player who may not open a second table sees the tile of their table only while it calls them.
        Interactable = IsAllowed || m_Selectables.Exists(static one => one.Tile.IsCalling);
        Alpha = Interactable ? 1 : 0;
        m_AddTable.Active = IsAllowed && m_Selectables.Count > 0 && !GamesController.Instance.MaxTablesReached(TournamentType.CashGame);
        foreach (var (entrance, isOpen) in GamesController.Instance.Entrances) m_Entrances[entrance].Active = IsAllowed && m_Selectables.Count > 0 && isOpen;
        if (WindowShape.IsTall) PlaceInRow();
        else PlaceInColumn();
    }

    /// <summary>Puts the tiles into a column that ends above the raise bar, even if several tiles call the player.</summary>
    private void PlaceInColumn()
    {
        var y = TOP;
        var scale = Math.Min(1, (Extent.Y - TOP - TableLayout.WIDE_BAR) / Rows().Sum(static row => row.Above + row.Node.Size.Y + row.Below));
        foreach (var (node, above, below) in Rows())
        {
            Place(node, new Vector2(-MARGIN, -y - above * scale), scale);
            y += (above + node.Size.Y + below) * scale;
        }
    }

    /// <summary>The visible tiles of the column, each with the room that it needs above and below.</summary>
    private IEnumerable<(Node Node, float Above, float Below)> Rows()
    {
        if (m_AddTable.Active) yield return (m_AddTable, 0, GAP);
        foreach (var (_, tile) in m_Selectables)
            yield return tile.NeedsRoom ? (tile, ABOVE_CALL, MultiTableSelectable.HIGHEST - tile.Size.Y + BELOW_CALL + GAP) : (tile, 0, GAP);
        foreach (var tile in m_Entrances.Values.Where(static tile => tile.Active)) yield return (tile, 0, GAP);
    }

    private void PlaceInRow()
    {
        var x = MARGIN;
        foreach (var (node, _, _) in Rows().Reverse())
        {
            Place(node, new Vector2(-x, -MARGIN), TALL_SCALE);
            x += node.Size.X * TALL_SCALE + GAP;
        }
    }

    /// <summary>Moves a tile to its place. A new tile appears there without an animation.</summary>
    private static void Place(Node node, Vector2 position, float scale)
    {
        var isNew = node.Anchor != Anchors.TopRight;
        node.Anchor = Anchors.TopRight;
        if (node is MultiTableSelectable tile) (tile.Grown, tile.IsTight) = (scale, WindowShape.IsTall);
        else node.Scale = new Vector2(scale);
        if (node.Position != position) node.TweenPosition(position, isNew ? 0 : MAKE_ROOM, Ease.OutCubic).Replacing();
    }

    private static void OnClickAddTable()
    {
        if (GamesController.Instance.Active is not { } game) return;
        var buyIn = TournamentManager.Instance.LoadBuyInForTournament(game.Tournament, game.GameId);
        PopupManager.Instance.Show(new MultiTableChoice(buyIn < 1 ? game.Tournament.MinBuyin : buyIn));
        TournamentManager.Instance.LookForClosed();
    }

    private sealed class SmallTile : Pressable
    {
        private readonly Action m_Press;
        private readonly Image m_Icon;
        private readonly Loader m_Loader = new(56) { Active = false };
        private readonly Picture m_Row = Stage.Current.Host.Pictures["ui/frame_row"], m_Lit = Stage.Current.Host.Pictures["ui/frame_row_lit"];

        public SmallTile(string icon, float width, Action press)
        {
            (m_Press, Size) = (press, new Vector2(112, 104));
            Add(m_Icon = new Image(icon, width));
            Add(m_Loader);
        }

        public bool IsWaiting { set => (Interactable, m_Icon.Active, m_Loader.Active) = (!value, !value, value); }

        protected override void OnPress() => m_Press();
        protected override void Draw(Painter painter) => painter.DrawNine(IsHovered ? m_Lit : m_Row, Box, Colour.White.Fade(0.9f));
    }
}
