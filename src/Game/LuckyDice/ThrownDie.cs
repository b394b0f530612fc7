using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.LuckyDice;

/// <summary>One of the three dice on the way to its place. Its sign changes while it turns, until the right one stays.</summary>
internal sealed class ThrownDie : Node, IUpdate
{
    private const float SECONDS_A_SIGN = 0.07f, RIGHT_SIGN_BEFORE_END = 0.15f, HOP = 12;
    private const float WIN_HOP = 26, WIN_SCALE = 1.2f, WIN_SECONDS = 0.45f;

    private static readonly Vector2[] m_Places = [new(-2, 168), new(140, 186), new(280, 164)];
    private static readonly float[] m_Tilts = [-9, 5, 13], m_Seconds = [0.6f, 0.75f, 0.9f], m_Turns = [400, 550, 700];

    private readonly Image m_Face;
    private readonly float m_Length;
    private float m_Time;

    /// <param name="number">The index of the die, 0 to 2.</param>
    /// <param name="isAtRest">Whether the die lies there since an earlier roll.</param>
    public ThrownDie(int number, int sign, bool isAtRest = false)
    {
        (Sign, m_Length) = (sign, m_Seconds[number % 3]);
        m_Face = new Image(DiceSigns.PictureOf(sign + 1), 82) { Position = new Vector2(-3, 24) };
        Add(new Image("dice/die", 136));
        Add(m_Face);
        var (place, tilt) = (m_Places[number % 3], m_Tilts[number % 3]);
        if (isAtRest)
        {
            (m_Time, Position, Rotation) = (float.MaxValue, place, tilt);
            m_Face.Show(DiceSigns.PictureOf(sign));
            return;
        }
        (Position, Rotation) = (new Vector2(330, 300), tilt + m_Turns[number % 3]);
        this.TweenRotation(tilt, m_Length, Ease.OutSine);
        this.TweenPosition(place, m_Length, Ease.OutSine)
            .OnComplete(() => this.TweenY(place.Y + HOP, 0.07f, Ease.OutQuad).OnComplete(() => this.TweenY(place.Y, 0.07f, Ease.InQuad)));
    }

    public int Sign { get; }

    /// <summary>Seconds until all three dice lie still.</summary>
    public static float LongestThrow => m_Seconds[^1] + 0.14f;

    /// <summary>Puts a glow behind the die, because its sign has won.</summary>
    /// <param name="hops">Whether the die also hops and grows for a moment.</param>
    public void Celebrate(bool hops)
    {
        Insert(0, new Image("fx/glow", 260) { Light = true, Tint = "#FFC25EC0" });
        if (!hops) return;
        this.TweenY(Y + WIN_HOP, WIN_SECONDS / 2, Ease.OutQuad).Repeat(2, Rounds.Yoyo);
        this.TweenScale(WIN_SCALE, WIN_SECONDS / 2, Ease.OutQuad).Repeat(2, Rounds.Yoyo);
    }

    public void Update()
    {
        if (m_Time > m_Length) return;
        m_Time += Stage.Current.Time.Delta;
        m_Face.Show(DiceSigns.PictureOf(m_Time > m_Length - RIGHT_SIGN_BEFORE_END ? Sign : Sign + 1 + (int)(m_Time / SECONDS_A_SIGN)));
    }
}
