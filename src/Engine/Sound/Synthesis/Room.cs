namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>
/// The room around a sound: <c>room level 0.2 long 1.2s below 5000</c>. Eight echoes of unlike lengths feed each other, and each round
/// loses more of the high notes.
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

    private sealed class Echoes
    {
        private readonly float[][] m_Lines = new float[LINES][];
        private readonly int[] m_At = new int[LINES];
        private readonly float[] m_Keep = new float[LINES];
        private readonly float[] m_Dull = new float[LINES];
        private readonly float m_Damping;

        public Echoes(double seconds, double below)
        {
            // A short echo belongs to a small room, whose walls stand close.
            var size = Math.Clamp(seconds / 1.6, 0.3, 1);
            m_Damping = (float)Math.Exp(-Math.Tau * below / Mix.RATE);
            for (var i = 0; i < LINES; i++)
            {
                m_Lines[i] = new float[(int)(m_Lengths[i] * size)];
                m_Keep[i] = (float)(Math.Pow(0.001, m_Lines[i].Length / (seconds * Mix.RATE)) / Math.Sqrt(LINES));
            }
        }

        public (float Left, float Right) Step(float left, float right)
        {
            Span<float> heard = stackalloc float[LINES];
            for (var i = 0; i < LINES; i++)
            {
                var echo = m_Lines[i][m_At[i]];
                heard[i] = m_Dull[i] = echo + (m_Dull[i] - echo) * m_Damping;
            }
            var wet = (heard[0] + heard[2] - heard[4] - heard[6], heard[1] + heard[3] - heard[5] - heard[7]);
            Scatter(heard);
            for (var i = 0; i < LINES; i++)
            {
                m_Lines[i][m_At[i]] = (i % 2 == 0 ? left : right) + heard[i] * m_Keep[i];
                if (++m_At[i] == m_Lines[i].Length) m_At[i] = 0;
            }
            return wet;
        }

        /// <summary>Every echo goes into every other, with as much power as before (times the number of lines).</summary>
        private static void Scatter(Span<float> values)
        {
            for (var half = 1; half < LINES; half *= 2)
                for (var i = 0; i < LINES; i++)
                    if ((i & half) == 0) (values[i], values[i + half]) = (values[i] + values[i + half], values[i] - values[i + half]);
        }
    }
}
