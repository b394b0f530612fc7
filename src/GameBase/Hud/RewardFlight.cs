using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud;

/// <summary>
/// The pieces of a reward, such as chips, that fly to a counter or another target, as a loose swarm on a curved path. They get smaller on
/// the way.
/// </summary>
public sealed class RewardFlight : Node, IUpdate
{
    private readonly record struct Piece(Picture Picture, Vector2 Aside, float Turn);

    private const float FLIGHT_SECONDS = 0.7f;

    /// <summary>Seconds within which all pieces start.</summary>
    private const float SECONDS_OF_START = 0.5f;

    private const float START_SIZE = 84, END_SIZE = 50;

    private static readonly Colour m_Gold = "#FFC65A4D";
    private static readonly Vector2 m_Scatter = new(110, 60);

    private readonly Piece[] m_Pieces;
    private readonly Picture m_Glow = Stage.Current.Host.Pictures["fx/glow"];
    private readonly Vector2 m_From;
    private readonly Vector2 m_Bend;
    private readonly Node m_Target;
    private readonly IDisposable? m_Held;
    private readonly Action<bool> m_Arrived;

    /// <summary>Keeps queued popups waiting, since they might hide the counter. Letters and reminders wait with them.</summary>
    private IDisposable? m_Queue;
    private float m_Time;
    private int m_ArrivedCount;

    /// <param name="pictures">The pictures that fly, used in turn.</param>
    /// <param name="count">The number of pieces.</param>
    /// <param name="from">The start, counted from the middle of the screen.</param>
    /// <param name="target">The node where the pieces land. It may move during the flight.</param>
    /// <param name="held">
    /// Keeps the reward out of its counter. Disposed of when the first piece lands, or when none can land any more.
    /// </param>
    /// <param name="arrived">Called for each piece that lands, with true for the last one.</param>
    public RewardFlight(IReadOnlyList<string> pictures, int count, Vector2 from, Node target, IDisposable? held, Action<bool> arrived)
    {
        (Layer, m_From, m_Bend, m_Target, m_Held, m_Arrived) = (UiLayers.Effects, from, from + new Vector2(-280, 240), target, held, arrived);
        m_Pieces = new Piece[count];
        for (var i = 0; i < count; i++)
        {
            m_Pieces[i] = new Piece(
                Stage.Current.Host.Pictures[pictures[i % pictures.Count]],
                new Vector2(Random.Shared.NextSingle() - 0.5f, Random.Shared.NextSingle() - 0.5f) * m_Scatter,
                Random.Shared.NextSingle() * MathF.Tau);
        }
    }

    public void Update()
    {
        Stage.Current.KeepFullFrameRate();
        m_Time += Stage.Current.Time.Delta;
        // As soon as it is the player's turn at a table, all remaining pieces land together.
        var isCalled = PopupManager.Instance.IsCalled;
        while (m_ArrivedCount < m_Pieces.Length && (isCalled || PartOf(m_ArrivedCount) >= 1))
        {
            m_Held?.Dispose();
            m_Arrived(++m_ArrivedCount == m_Pieces.Length);
        }
        if (m_ArrivedCount == m_Pieces.Length) Destroy();
    }

    protected override void OnCreate() => m_Queue = PopupManager.Instance.HoldQueue();

    protected override void OnDestroy()
    {
        m_Held?.Dispose();
        m_Queue?.Dispose();
    }

    protected override void Draw(Painter painter)
    {
        var (space, to) = (World, ToLocal(m_Target.WorldPosition));
        for (var i = m_Pieces.Length - 1; i >= m_ArrivedCount; i--)
        {
            var part = PartOf(i);
            if (part <= 0) continue;
            var (piece, way, left) = (m_Pieces[i], part * part, 1 - part * part);
            var at = left * left * m_From + 2 * left * way * m_Bend + way * way * to + piece.Aside * left;
            painter.Transform = Matrix3x2.CreateRotation(piece.Turn + 5 * way) * Matrix3x2.CreateTranslation(at) * space;
            var size = float.Lerp(START_SIZE, END_SIZE, way);
            painter.Light = true;
            painter.Draw(m_Glow, Around(size * 1.32f, m_Glow), m_Gold);
            painter.Light = false;
            painter.Draw(piece.Picture, Around(size, piece.Picture), Colour.White);
        }
        painter.Transform = space;
    }

    private float PartOf(int piece) => (m_Time - piece * SECONDS_OF_START / m_Pieces.Length) / FLIGHT_SECONDS;

    private static Box Around(float width, Picture picture)
    {
        var size = (picture.Shown ?? picture).Size;
        size *= width / size.X;
        return new Box(-size / 2, size);
    }
}
