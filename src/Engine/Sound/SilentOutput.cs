namespace Quillfern.Engine.Sound;

/// <summary>
/// Plays nothing, but keeps time: a voice ends when its length has passed on the clock, unless it loops. For tests, and for sounds that no
/// device can play at the moment.
/// </summary>
public sealed class SilentOutput(Func<double> clock) : ISoundOutput
{
    private readonly List<SilentVoice> m_Voices = [];

    /// <summary>The voices that are playing now, in the order in which they were started.</summary>
    public IReadOnlyList<SilentVoice> Playing
    {
        get
        {
            m_Voices.RemoveAll(static voice => voice.HasEnded);
            return m_Voices.FindAll(static voice => voice.IsPlaying);
        }
    }

    /// <summary>The task that <see cref="Fetch"/> returns, for which music waits. Tests replace it.</summary>
    public Task Fetching { get; set; } = Task.CompletedTask;

    public Task Fetch(SoundBuffer buffer) => Fetching;

    public IVoice Play(SoundBuffer buffer, float volume = 1, float pitch = 1, bool loop = false)
    {
        m_Voices.RemoveAll(static voice => voice.HasEnded);
        var voice = new SilentVoice(buffer, clock, pitch, loop) { Volume = volume };
        m_Voices.Add(voice);
        return voice;
    }
}

public sealed class SilentVoice : IVoice
{
    private readonly Func<double> m_Clock;
    private double m_End;
    private double? m_Left;
    private bool m_Stopped;

    internal SilentVoice(SoundBuffer buffer, Func<double> clock, float pitch, bool loop)
    {
        (Buffer, Loop, m_Clock) = (buffer, loop, clock);
        m_End = clock() + buffer.Seconds / pitch;
    }

    public SoundBuffer Buffer { get; }
    public bool Loop { get; }
    public float Volume { get; set; }
    public bool IsPlaying => !HasEnded && m_Left is null;
    internal bool HasEnded => m_Stopped || !Loop && m_Left is null && m_Clock() >= m_End;

    public void Pause()
    {
        if (IsPlaying) m_Left = m_End - m_Clock();
    }

    public bool Resume()
    {
        if (HasEnded || m_Left is not { } left) return false;
        (m_End, m_Left) = (m_Clock() + left, null);
        return true;
    }

    public void Stop() => m_Stopped = true;
}
