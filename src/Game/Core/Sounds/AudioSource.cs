using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Sound;

namespace Quillfern.Game.Core.Sounds;

/// <summary>Where one named sound comes from. All that plays of it shares one volume.</summary>
internal sealed class AudioSource(Sound sound)
{
    /// <summary>Whoever begins anew lets go of what it was playing; a voice that ends at once ticks.</summary>
    private const float LETTING_GO = 0.06f;

    /// <summary>
    /// Several gifts often ask for one sound at almost the same time. Before a tenth of it has been heard, nobody would notice that it
    /// begins anew, only that it stutters.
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

    /// <summary>Of what begins from now on; a factor of the sound's own.</summary>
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

    /// <summary>0 when the player has switched off all sounds of this type.</summary>
    public float GroupVolume
    {
        set
        {
            m_GroupVolume = value;
            SetVoices();
        }
    }

    /// <summary>Plays from the start. Music that isn't ready yet begins as soon as it is; any other sound would come too late.</summary>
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

    /// <summary>Plays once, on top of what is playing. Several in one frame, as after a slow one, would be the same sound, only much too loud.</summary>
    public void PlayOneShot()
    {
        var now = Stage.Current.Time.Real;
        if (now == m_LastOneShot) return;
        m_LastOneShot = now;
        m_OneShots.RemoveAll(static voice => !voice.IsPlaying);
        if (Start(loop: false) is { } voice) m_OneShots.Add(voice);
    }

    /// <summary>Goes on from where it was paused, else from the start.</summary>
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
