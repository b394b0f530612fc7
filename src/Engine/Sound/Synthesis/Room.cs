using System.Runtime.Intrinsics;

namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>
/// The echo of a room: <c>room level 0.2 long 1.2s below 5000</c>. Eight echoes of different lengths feed each other, and lose more of the
/// high tones in each round.
/// </summary>
internal sealed class Room
{
    private const int LINES = 8;

    private static readonly int[] m_Lengths = [1447, 1693, 1951, 2179, 2477, 2797, 3083, 3371];

    private readonly Amount m_Level;
    private readonly Amount m_Long;
    private readonly Pitch m_Below;

    public Room(Line line)
    {
        var settings = new Settings(line);
        m_Level = settings.Number("level", "0.2");
        m_Long = settings.Time("long", "1s");
        m_Below = settings.Pitch("below", "5000");
        settings.Close();
    }

    public void Apply(Mix mix, Dice dice)
    {
        var seconds = m_Long.Draw(dice);
        var echoes = new Echoes(seconds, m_Below.Draw(default, dice)[0]);
        var level = (float)m_Level.Draw(dice);
        mix.Lengthen(mix.Length + (int)(seconds * Mix.RATE));
        var (left, right) = (mix.Left, mix.Right);
        for (var i = 0; i < mix.Length; i++)
        {
            var (wetLeft, wetRight) = echoes.Step(left[i], right[i]);
            left[i] += wetLeft * level;
            right[i] += wetRight * level;
        }
    }

    /// <summary>The eight echoes, calculated together: one vector holds one sample of each.</summary>
    private sealed class Echoes
    {
        private const int MOMENTS = 4096;

        private static readonly Vector256<float> m_ToLeft = Vector256.Create(1f, 0, 1, 0, -1, 0, -1, 0);
        private static readonly Vector256<float> m_ToRight = Vector256.Create(0f, 1, 0, 1, 0, -1, 0, -1);

        private readonly float[] m_Past = new float[MOMENTS * LINES];
        private readonly int[] m_Delays;
        private readonly Vector256<float> m_Keep;
        private readonly float m_Damping;
        private Vector256<float> m_Heard;
        private int m_Now;

        public Echoes(double seconds, double below)
        {
            // A room with a short echo is small, so its walls return the sound sooner.
            var size = Math.Clamp(seconds / 1.6, 0.3, 1);
            m_Delays = Array.ConvertAll(m_Lengths, length => (int)(length * size));
            m_Keep = Vector256.Create(Array.ConvertAll(m_Delays, delay => (float)Math.Pow(0.001, delay / (seconds * Mix.RATE))));
            m_Damping = (float)Math.Exp(-Math.Tau * below / Mix.RATE);
        }

        public (float Left, float Right) Step(float left, float right)
        {
            m_Now = (m_Now + 1) % MOMENTS;
            var echo = Vector256.Create(Past(0), Past(1), Past(2), Past(3), Past(4), Past(5), Past(6), Past(7));
            m_Heard = echo + (m_Heard - echo) * m_Damping;
            // Each echo feeds all others, without changing their power as a whole.
            var scattered = m_Heard - Vector256.Create(Vector256.Sum(m_Heard) * 2 / LINES);
            var sound = Vector256.Create(left, right, left, right, left, right, left, right);
            (sound + scattered * m_Keep).CopyTo(m_Past, m_Now * LINES);
            return (Vector256.Dot(m_Heard, m_ToLeft), Vector256.Dot(m_Heard, m_ToRight));
        }

        private float Past(int line) => m_Past[((m_Now - m_Delays[line]) & (MOMENTS - 1)) * LINES + line];
    }
}
