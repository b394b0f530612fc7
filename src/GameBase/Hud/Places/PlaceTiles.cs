using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>
/// Tiles that open beside a button, for the player to choose from. They close if the player presses elsewhere or Escape, if a popup opens,
/// and when the player's turn begins. A press elsewhere usually only closes the tiles, but it also works on the button of another table
/// and, if it is the player's turn, on their own buttons. Players often press the button that opens the tiles more than once, so presses
/// there don't close them at first.
/// </summary>
public sealed class PlaceTiles : Node, IUpdate
{
    public const float TILE = 196;
    private const float GAP = 8, HEIGHT = 250, ROW = 226, BESIDE = 84, OVER = 230, OVER_CORNER = 86, OPEN_SECONDS = 0.33f;

    private readonly Node m_Tiles = new(), m_Beside;
    private readonly HasteGuard m_Guard = new();
    private IDisposable? m_Escape;
    private bool m_WasAsked;

    public PlaceTiles()
    {
        (Active, Layer) = (false, UiLayers.Popups);
        Add(m_Beside = new Node { Size = new Vector2(9_000), With = { new PointerEvents { Clicked = _ => Shut() } }, Content = { m_Guard } });
        Add(m_Tiles);
    }

    /// <summary>
    /// Whether the button is in the lower left corner beside a table. The tiles then open above it, two in a row, so that they don't cover
    /// the player's own cards and chips.
    /// </summary>
    public bool IsInCorner { get; init; }

    /// <param name="tiles">The tiles, each as wide as <see cref="TILE"/>.</param>
    public void Open(IReadOnlyList<Node> tiles)
    {
        m_Tiles.Clear();
        var across = IsInCorner ? 2 : tiles.Count;
        var rows = (tiles.Count + across - 1) / across;
        var (width, height) = (across * (TILE + GAP) + GAP, HEIGHT + (rows - 1) * ROW);
        m_Tiles.Add(new Frame("ui/frame_panel") { Size = new Vector2(width, height) });
        foreach (var (i, tile) in tiles.Index())
        {
            tile.Position = new Vector2((i % across - (across - 1) / 2f) * (TILE + GAP), ((rows - 1) / 2f - i / across) * ROW);
            m_Tiles.Add(tile);
        }
        (Active, m_WasAsked) = (true, IsAsked);
        m_Guard.Begin(Haste.LONG);
        m_Escape ??= Stage.Current.Keyboard.OnEscape(Shut);
        // If the tiles are opened during the player's turn, the area that catches presses leaves the player's buttons free, so that one
        // press is enough to act.
        var answers = ToLocal(Stage.Current.Root.ToWorld(new Vector2(0, Stage.Current.Root.Box.Bottom + TableLayout.WIDE_BAR))).Y;
        m_Beside.Y = IsAsked ? answers + m_Beside.Size.Y / 2 : 0;
        // If there is no room to the right of the button, the tiles open above it.
        var beyond = Stage.Current.Root.ToLocal(ToWorld(new Vector2(BESIDE + width, 0))).X - Stage.Current.Root.Box.Right;
        var (x, y) = (BESIDE - Math.Max(0, beyond), beyond > 0 ? OVER : HEIGHT / 2 - 55);
        if (IsInCorner) (x, y) = (ToLocal(Stage.Current.Root.ToWorld(new Vector2(Stage.Current.Root.Box.Left, 0))).X + GAP, OVER_CORNER + height / 2);
        var above = Stage.Current.Root.ToLocal(ToWorld(new Vector2(0, y + height / 2 + GAP))).Y - Stage.Current.Root.Box.Top;
        m_Tiles.Position = new Vector2(x + width / 2, y - Math.Max(0, above) / WorldScale);
        m_Tiles.Scale = new Vector2(0.6f);
        m_Tiles.TweenScale(1, OPEN_SECONDS, Ease.OutBack);
    }

    public void Shut()
    {
        Active = false;
        m_Escape?.Dispose();
        m_Escape = null;
    }

    public void Update()
    {
        var wasAsked = m_WasAsked;
        m_WasAsked = IsAsked;
        if (m_WasAsked && !wasAsked) Shut();
    }

    protected override void OnEnable()
    {
        HearAny(PopupEvents.OnPopupOpened, Shut);
        Hear(Pressable.AnyPressed, ShutFor);
    }

    protected override void OnDisable()
    {
        Shut();
    }

    private static bool IsAsked => PopupManager.Instance.TableOnScreen is { WaitsForPlayer: true };

    /// <summary>
    /// Closes the tiles when a control outside them is pressed, such as the button of another table, which is drawn above everything.
    /// </summary>
    private void ShutFor(Pressable pressed)
    {
        if (!m_Tiles.Find<Pressable>().Contains(pressed)) Shut();
    }
}
