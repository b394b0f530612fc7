using Quillfern.Engine;
using Quillfern.Engine.Motion;

namespace Quillfern.Game.Boardwalk.Street;

/// <summary>Moves the street: to a tile, step by step, and with the player's finger.</summary>
internal sealed class StreetRoll(BoardView street, StreetPlan plan)
{
    private const float STEP_SECONDS = 0.35f, LONGEST_WAY = 1.2f;

    /// <summary>After a fling, the street runs on as far as its speed would take it in this many seconds.</summary>
    private const float FLING_SECONDS = 0.3f;

    /// <summary>If the finger rests for this many seconds before it is lifted, the street doesn't run on.</summary>
    private const double REST_SECONDS = 0.1;

    private float m_Aim;
    private float m_Speed;
    private double m_LastDrag;

    /// <summary>The tile at which the street is going to stop.</summary>
    public int AimedTile => plan.Around((int)m_Aim);

    public void Jump(int tile)
    {
        Tween.Kill(plan);
        street.Centre = m_Aim = tile;
    }

    /// <summary>Moves the street by one tile, counted from the tile at which it is going to stop.</summary>
    public Tween Step(int side) => RollTo(m_Aim + side, STEP_SECONDS);

    /// <summary>Brings a tile to the middle on the shorter way.</summary>
    public Tween GoTo(int tile) => RollTo(MathF.Round(street.Centre) + WayTo(tile), SecondsTo(tile));

    /// <summary>Returns how long <see cref="GoTo"/> takes.</summary>
    public float SecondsTo(int tile) => Math.Min(LONGEST_WAY, STEP_SECONDS + 0.05f * Math.Abs(WayTo(tile)));

    public void BeginDrag()
    {
        Tween.Kill(plan);
        m_Speed = 0;
        m_LastDrag = Stage.Current.Time.Real;
        street.Moved.Raise();
    }

    /// <param name="way">The distance in tiles.</param>
    public void Drag(float way)
    {
        var seconds = (float)(Stage.Current.Time.Real - m_LastDrag);
        if (seconds > 0) m_Speed = float.Lerp(m_Speed, way / seconds, 0.5f);
        m_LastDrag = Stage.Current.Time.Real;
        street.Centre += way;
    }

    public Tween EndDrag()
    {
        var fling = Stage.Current.Time.Real - m_LastDrag > REST_SECONDS ? 0 : m_Speed * FLING_SECONDS;
        return RollTo(MathF.Round(street.Centre + fling), Math.Min(LONGEST_WAY, STEP_SECONDS + 0.1f * MathF.Abs(fling)));
    }

    /// <summary>Returns the number of tiles from the middle to a tile on the shorter way; negative to the left.</summary>
    private int WayTo(int tile)
    {
        var way = plan.Around(tile - (int)MathF.Round(street.Centre));
        return way > plan.Count / 2 ? way - plan.Count : way;
    }

    private Tween RollTo(float aim, float seconds)
    {
        m_Aim = aim;
        street.Moved.Raise();
        Tween.Kill(plan);
        // Afterwards the position is counted from the first round again, so that fractions of tiles stay exact even after many rounds.
        return Tween.Between(street.Centre, aim, seconds, centre => street.Centre = centre, Ease.OutCubic).Id(plan).Of(street)
            .OnComplete(() => street.Centre = m_Aim = plan.Around((int)aim));
    }
}
