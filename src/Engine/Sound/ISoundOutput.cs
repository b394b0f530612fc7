namespace Quillfern.Engine.Sound;

/// <summary>Plays sounds through the host. Called on the game thread, so no method may block.</summary>
public interface ISoundOutput
{
    /// <summary>
    /// Starts a buffer in addition to everything else that is playing. Volume is a factor of the amplitude, 0 to 1; pitch is a factor of
    /// the speed, 0.5 to 2. Without a sound device, or if too many sounds are playing, the returned voice plays in silence.
    /// </summary>
    IVoice Play(SoundBuffer buffer, float volume = 1, float pitch = 1, bool loop = false);

    /// <summary>
    /// Prepares a long buffer in the background, since preparing it in <see cref="Play"/> would make the game stand still. The task ends
    /// when the buffer can be played without delay.
    /// </summary>
    Task Fetch(SoundBuffer buffer);
}

/// <summary>A buffer that is being played. When it has ended it stays silent, and setting anything has no effect.</summary>
public interface IVoice
{
    bool IsPlaying { get; }
    float Volume { get; set; }

    void Pause();

    /// <summary>Continues a paused sound. Returns false if the sound wasn't paused.</summary>
    bool Resume();

    void Stop();
}
