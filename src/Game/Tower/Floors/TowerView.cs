using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tower;

namespace Quillfern.Game.Tower.Floors;

/// <summary>
/// The whole tower, from its foot to the lantern. It sinks floor by floor, so that the current floor is the second from below. If the
/// player drags it away, it comes back after a while, unless the climb is over.
/// </summary>
internal sealed class TowerView : Node, IUpdate
{
    /// <summary>The upper edge of the board with the stakes, on which the tower seems to stand.</summary>
    public const float BOARD_TOP = 356;

    private const float BEHIND_BOARD = 180, FIRST_FLOOR = 92, LOWER = 70, TOP = 84;
    private const float SINK_SECONDS = 0.4f, TRAVEL_SECONDS = 0.4f, COMES_BACK_AFTER = 3, BETWEEN_FLOORS = 0.06f;
    private const float BEAM_SWING = 16, BEAM_SECONDS = 2, DUSK_SECONDS = 0.25f;

    /// <summary>Drawings that are only seen during a climb.</summary>
    private static readonly string[] m_Lit =
        ["tower/card_back", "tower/floor_lit", "tower/window_lit", "tower/sign_lit", "tower/mark_lit", "tower/top_lit"];

    private readonly Node m_Tower = new() { Anchor = Anchors.Bottom, X = -24 };
    private readonly Node m_Floors = new(), m_Beams = new();
    private readonly Image m_Top = new("tower/top") { Pivot = Anchors.Bottom };

    /// <summary>Darkens the upper edge as long as the tower goes on above it.</summary>
    private readonly Shade m_Dusk = new("#0C1636E0", "#0C163600")
    { AnchorMin = Anchors.TopLeft, AnchorMax = Anchors.TopRight, Pivot = Anchors.Top, Size = new Vector2(0, 170) };

    /// <summary>The highest win, on the beam below the lantern.</summary>
    private readonly Label m_Jackpot =
        new("", TextLook.Gold, 36) { Name = "TowerJackpot", Anchor = Anchors.Bottom, Pivot = Anchors.Centre, Y = 27, MaxWidth = 420 };
    private IReadOnlyList<TowerFloor> m_All = [];
    private int m_Home;
    private float m_Sunk, m_Height;
    private double m_ComesBackAt = double.PositiveInfinity;
    private bool m_IsOver, m_IsAtTop;

    public TowerView()
    {
        Stretch = new Edges(0, 0, 0, BEHIND_BOARD);
        Clips = true;
        AddComponent(new PointerEvents
        {
            Pressed = _ =>
            {
                if (m_IsOver) Tween.Kill(this);
            },
            Clicked = _ => Clicked?.Invoke(),
            DragBegan = _ => m_ComesBackAt = double.PositiveInfinity,
            Dragged = Drag,
            DragEnded = _ => m_ComesBackAt = m_IsOver ? double.PositiveInfinity : Stage.Current.Time.Scaled + COMES_BACK_AFTER,
        });
        m_Tower.Add(m_Beams, new Image("tower/foot") { Pivot = Anchors.Top, Y = FIRST_FLOOR }, m_Floors, m_Top);
        m_Top.Add(m_Jackpot);
        Add(m_Tower);
        Add(m_Dusk);
        // These drawings are made now, so that no floor flickers when the climb begins.
        _ = Stage.Current.Host.Prepare(m_Lit, isForLater: true);
        Sunk = 0;
    }

    public IReadOnlyList<TowerFloor> Floors => m_All;

    /// <summary>Called when the tower is pressed anywhere but on a card.</summary>
    public Action? Clicked { get; set; }

    /// <summary>The chips that the top pays.</summary>
    public long Jackpot { set => m_Jackpot.Text = Amounts.Written(value); }

    private float Sunk
    {
        get => m_Sunk;
        set
        {
            m_Sunk = value;
            m_Tower.Y = BOARD_TOP - BEHIND_BOARD - value;
            var isAtTop = m_All.Count > 0 && value >= HomeOf(m_All.Count);
            if (isAtTop == m_IsAtTop) return;
            m_IsAtTop = isAtTop;
            m_Dusk.TweenAlpha(isAtTop ? 0 : 1, DUSK_SECONDS, Ease.Linear).Replacing();
        }
    }

    private float Highest => m_All.Count * TowerFloor.PITCH - LOWER;

    /// <summary>Builds the floors of a difficulty, all of them dark.</summary>
    public void Build(TowerDifficultyConfiguration difficulty)
    {
        m_Floors.Clear();
        m_All = [.. Enumerable.Range(0, difficulty.TotalRows)
            .Select(row => new TowerFloor(difficulty, row) { Y = (row + 0.5f) * TowerFloor.PITCH + FIRST_FLOOR })];
        m_Floors.Add([.. m_All]);
        for (var row = 0; row < m_All.Count; row++) m_All[row].Wait(row);
        m_Top.Y = m_All.Count * TowerFloor.PITCH + TOP;
        m_Top.Show("tower/top");
        m_Beams.Clear();
    }

    /// <param name="row">The index of the floor to be played. The index after the last floor stands for the lantern.</param>
    public void SinkTo(int row, bool isAtOnce = false)
    {
        m_IsOver = false;
        m_Home = row;
        m_ComesBackAt = double.PositiveInfinity;
        for (var above = row + 1; above < m_All.Count; above++) m_All[above].Wait(above - row, isAtOnce ? 0 : SINK_SECONDS);
        if (!isAtOnce)
        {
            GoHome();
            return;
        }
        Tween.Kill(this);
        Sunk = HomeOf(m_Home);
    }

    /// <summary>
    /// Moves past the remaining floors up to the lantern when a climb is over. A press on the tower stops this, and the tower then stays where
    /// the player puts it.
    /// </summary>
    /// <param name="row">The floor on which the climb has ended.</param>
    public void TravelUp(int row)
    {
        m_IsOver = true;
        m_Home = m_All.Count;
        GoHome(TRAVEL_SECONDS * Math.Max(1, m_All.Count - row), Ease.InOutCubic);
    }

    /// <summary>Clears away a climb floor by floor, from below, while the tower travels back to its foot.</summary>
    /// <returns>Seconds until all floors are clear.</returns>
    public float Clean()
    {
        (m_IsOver, m_Home) = (false, 0);
        GoHome();
        foreach (var (row, floor) in m_All.Index())
        {
            this.DelayedAction(() =>
            {
                floor.Clean();
                floor.GoDark();
                floor.Wait(row, TowerFloor.LIGHT_SECONDS);
            }, row * BETWEEN_FLOORS);
        }
        return (m_All.Count - 1) * BETWEEN_FLOORS + TowerFloor.LIGHT_SECONDS;
    }

    /// <summary>Lights the lantern, whose beams sweep over the country.</summary>
    public void LightTop()
    {
        m_Top.Show("tower/top_lit");
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var beam = new Image("fx/beam", 460)
            {
                Pivot = Anchors.Bottom,
                Y = m_All.Count * TowerFloor.PITCH + 290,
                Rotation = side * 82,
                Light = true,
                Alpha = 0,
                Tint = "#FFE0A0",
            };
            m_Beams.Add(beam);
            beam.TweenAlpha(0.9f, 0.3f);
            beam.TweenRotation(side * 82 + BEAM_SWING, BEAM_SECONDS, Ease.InOutQuad).Forever(Rounds.Yoyo);
        }
    }

    /// <summary>
    /// Shows which cards are safe, floor by floor from below. Floors that the player hasn't passed are dark, and after a lost climb all of them are.
    /// </summary>
    /// <returns>Seconds until everything has been shown.</returns>
    public float Reveal(IReadOnlyList<TowerRow> path, IReadOnlyList<int> turned, bool isLost)
    {
        for (var row = 0; row < m_All.Count; row++)
        {
            var (floor, tiles, own) = (m_All[row], row < path.Count ? path[row] : new(), row < turned.Count ? turned[row] : (int?)null);
            this.DelayedAction(() =>
            {
                if (isLost || own is null) floor.GoDark();
                floor.Reveal(tiles, own);
            }, row * BETWEEN_FLOORS);
        }
        return (m_All.Count - 1) * BETWEEN_FLOORS + TowerFloor.LIGHT_SECONDS;
    }

    protected override bool Arranges => true;

    /// <summary>Sinks the tower as far as it may in a window of this height.</summary>
    protected override void Arrange()
    {
        if (m_Height == Extent.Y) return;
        m_Height = Extent.Y;
        Tween.Kill(this);
        Sunk = HomeOf(m_Home);
    }

    public void Update()
    {
        if (Stage.Current.Time.Scaled < m_ComesBackAt) return;
        m_ComesBackAt = double.PositiveInfinity;
        GoHome();
    }

    /// <summary>
    /// Returns how far the tower sinks for a floor. The lantern never sinks below the upper edge, where tall windows show many floors at once.
    /// </summary>
    private float HomeOf(int row)
    {
        var tip = BOARD_TOP - BEHIND_BOARD + m_All.Count * TowerFloor.PITCH + TOP + m_Top.PreferredSize.Y;
        return Math.Max(0, Math.Min((row - 1) * TowerFloor.PITCH - LOWER, tip - Extent.Y));
    }

    private void GoHome(float seconds = SINK_SECONDS, Ease ease = Ease.InOutQuad) =>
        Tween.To(this, static view => view.Sunk, static (view, sunk) => view.Sunk = sunk, HomeOf(m_Home), seconds, ease).Replacing();

    private void Drag(PointerEvent at)
    {
        Tween.Kill(this);
        Sunk = Math.Clamp(Sunk - at.Moved.Y, 0, Highest);
    }
}
