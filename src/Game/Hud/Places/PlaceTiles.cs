using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Tables.View;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud.Places;

/// <summary>
/// Tiles that open beside a button, for the player to choose from. They close if the player presses elsewhere or Escape, if a popup opens,
/// and when the player's turn begins. A press elsewhere usually only closes the tiles, but it also works on the button of another table
/// and, if it is the player's turn, on their own buttons. Players often press the button that opens the tiles more than once, so presses
/// there don't close them at first.
/// </summary>
public sealed class PlaceTiles : Node, IUpdate
{
    public const float TILE = 180;
    private const float GAP = 8, HEIGHT = 250, BESIDE = 84, OVER = 230, OPEN_SECONDS = 0.33f;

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

    /// <param name="tiles">The tiles, each as wide as <see cref="TILE"/>.</param>
    public void Open(IReadOnlyList<Node> tiles)
    {
        m_Tiles.Clear();
        var width = tiles.Count * (TILE + GAP) + GAP;
        m_Tiles.Add(new Frame("ui/frame_panel") { Size = new Vector2(width, HEIGHT) });
        foreach (var (i, tile) in tiles.Index())
        {
            tile.X = (i - (tiles.Count - 1) / 2f) * (TILE + GAP);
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
        var y = beyond > 0 ? OVER : HEIGHT / 2 - 55;
        var above = Stage.Current.Root.ToLocal(ToWorld(new Vector2(0, y + HEIGHT / 2 + GAP))).Y - Stage.Current.Root.Box.Top;
        m_Tiles.Position = new Vector2(BESIDE + width / 2 - Math.Max(0, beyond), y - Math.Max(0, above) / WorldScale);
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
