namespace Quillfern.Engine.Sound;

/// <summary>Plays nothing, but keeps time: a voice ends when the clock has passed its length. For tests and machines without sound.</summary>
public sealed class SilentOutput(Func<double> clock) : ISoundOutput
{
    private readonly List<SilentVoice> m_Voices = [];

    /// <summary>What is playing now, in the order in which it was started.</summary>
    public IReadOnlyList<SilentVoice> Playing
    {
        get
        {
            m_Voices.RemoveAll(static voice => !voice.IsPlaying);
            return m_Voices;
        }
    }

    public IVoice Play(SoundBuffer buffer, float volume = 1, float pitch = 1, bool loop = false)
    {
        m_Voices.RemoveAll(static voice => !voice.IsPlaying);
        var voice = new SilentVoice(buffer, clock, loop) { Volume = volume, Pitch = pitch };
        m_Voices.Add(voice);
        return voice;
    }
}

public sealed class SilentVoice : IVoice
{
    private readonly Func<double> m_Clock;
    private double m_Since;
    private double m_Left;
    private float m_Pitch = 1;
    private bool m_Stopped;

    internal SilentVoice(SoundBuffer buffer, Func<double> clock, bool loop)
    {
        (Buffer, Loop, m_Clock) = (buffer, loop, clock);
        (m_Since, m_Left) = (clock(), buffer.Seconds);
    }

    public SoundBuffer Buffer { get; }
    public bool Loop { get; }
    public float Volume { get; set; }

    public float Pitch
    {
        get => m_Pitch;
        set
        {
            // What has been heard until now was heard at the old speed.
            var now = m_Clock();
            m_Left -= (now - m_Since) * m_Pitch;
            (m_Since, m_Pitch) = (now, value);
        }
    }

    public bool IsPlaying => !m_Stopped && (Loop || (m_Clock() - m_Since) * m_Pitch < m_Left);
    public void Stop() => m_Stopped = true;
}
