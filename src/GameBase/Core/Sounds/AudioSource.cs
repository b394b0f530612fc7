using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Sound;

namespace Quillfern.GameBase.Core.Sounds;

/// <summary>Plays one named sound. All of its voices share one volume.</summary>
internal sealed class AudioSource(Sound sound)
{
    /// <summary>
    /// Seconds in which the previous voice fades out when the sound starts again. A voice that stops abruptly makes a click.
    /// </summary>
    private const float LETTING_GO = 0.06f;

    /// <summary>
    /// A sound isn't started again until this share of it has been played. Several rewards often request the same sound at almost the same
    /// time, and restarting it would only make it stutter.
    /// </summary>
    private const float HARDLY_BEGUN = 0.1f;

    private readonly List<IVoice> m_OneShots = [];
    private IVoice? m_Voice;
    private float m_Volume = 1;
    private float m_GroupVolume = 1;
    private bool m_AwaitsClip;
    private double m_Began, m_LastOneShot = -1;
    private double m_Seconds;

    public Sound Sound => sound;

    /// <summary>The pitch of voices that start from now on, as a factor of the sound's own pitch.</summary>
    public float Pitch { get; set; } = 1;
    public bool IsPlaying => m_AwaitsClip || m_Voice is { IsPlaying: true } || m_OneShots.Exists(static voice => voice.IsPlaying);

    public float Volume
    {
        get => m_Volume;
        set
        {
            m_Volume = value;
            SetVoices();
        }
    }

    /// <summary>The volume of all sounds of this type. 0 if the player has switched them off.</summary>
    public float GroupVolume
    {
        set
        {
            m_GroupVolume = value;
            SetVoices();
        }
    }

    /// <summary>
    /// Plays the sound from the start. Music that isn't ready yet begins as soon as it is. Other sounds are skipped, since they would come
    /// too late.
    /// </summary>
    public void Play()
    {
        var now = Stage.Current.Time.Real;
        if (m_Voice is { IsPlaying: true } last)
        {
            if (!sound.Loop && now - m_Began < m_Seconds * HARDLY_BEGUN) return;
            Tween.To(last, static voice => voice.Volume, static (voice, volume) => voice.Volume = volume, 0, LETTING_GO, Ease.Linear).OnComplete(last.Stop);
        }
        else m_Voice?.Stop();
        m_Began = now;
        m_Voice = Start(sound.Loop);
        m_AwaitsClip = m_Voice is null && sound.Loop;
    }

    /// <summary>
    /// Plays the sound once, on top of what is playing. Only one voice starts per frame, since several voices together would sound like one
    /// that is much too loud.
    /// </summary>
    public void PlayOneShot()
    {
        var now = Stage.Current.Time.Real;
        if (now == m_LastOneShot) return;
        m_LastOneShot = now;
        m_OneShots.RemoveAll(static voice => !voice.IsPlaying);
        if (Start(loop: false) is { } voice) m_OneShots.Add(voice);
    }

    /// <summary>Continues where the sound was paused. A sound that wasn't paused is played from the start.</summary>
    public void Resume()
    {
        if (m_Voice?.Resume() != true) Play();
    }

    public void Pause()
    {
        m_AwaitsClip = false;
        m_Voice?.Pause();
    }

    public void Stop()
    {
        m_AwaitsClip = false;
        m_Voice?.Stop();
        foreach (var voice in m_OneShots) voice.Stop();
        m_OneShots.Clear();
    }

    public void ClipsCame()
    {
        if (m_AwaitsClip) Play();
    }

    public void Fade(float volume, float seconds, Action? completed = null)
    {
        StopFade();
        Tween.To(this, static source => source.Volume, static (source, value) => source.Volume = value, volume, seconds, Ease.Linear)
            .OnComplete(() => completed?.Invoke());
    }

    public void StopFade() => Tween.Kill(this);

    private IVoice? Start(bool loop)
    {
        if (sound.Clip is not { } clip) return null;
        if (loop && Stage.Current.Host.Sound.Fetch(clip) is { IsCompleted: false } fetching)
        {
            GoOnAfter(fetching);
            return null;
        }
        m_Seconds = clip.Seconds;
        return Stage.Current.Host.Sound.Play(clip, m_Volume * m_GroupVolume, sound.Pitch * Pitch, loop);
    }

    private async void GoOnAfter(Task fetching)
    {
        await fetching;
        ClipsCame();
    }

    private void SetVoices()
    {
        if (m_Voice is not null) m_Voice.Volume = m_Volume * m_GroupVolume;
        foreach (var voice in m_OneShots) voice.Volume = m_Volume * m_GroupVolume;
    }
}
