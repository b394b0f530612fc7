namespace Quillfern.Engine.Sound;

/// <summary>The host's loudspeaker. Called on the game thread; nothing here waits.</summary>
public interface ISoundOutput
{
    /// <summary>
    /// Starts a buffer beside whatever else is playing. Volume is a factor of the amplitude, 0 to 1; pitch a factor of the speed,
    /// 0.5 to 2. Without a sound device, or with no voice left, the voice that comes back isn't playing.
    /// </summary>
    IVoice Play(SoundBuffer buffer, float volume = 1, float pitch = 1, bool loop = false);

    /// <summary>Gets a long buffer ready beside the game, which would stand still for it. The task ends when it can be played at once.</summary>
    Task Fetch(SoundBuffer buffer);
}

/// <summary>One buffer being played. Once it has ended it stays silent, and setting anything does nothing.</summary>
public interface IVoice
{
    bool IsPlaying { get; }
    float Volume { get; set; }

    void Pause();

    /// <summary>Goes on from where it was paused. False when it wasn't.</summary>
    bool Resume();

    void Stop();
}
