using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Audio;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Sound;

namespace Quillfern.Desktop.Sound;

/// <summary>Plays through the system's sound device. Until the device is open, or if there is none, the game goes on in silence.</summary>
internal sealed class Loudspeaker : ISoundOutput
{
    private readonly ConditionalWeakTable<SoundBuffer, SoundEffect> m_Effects = [];
    private readonly List<Voice> m_Voices = [];
    private readonly SilentOutput m_Silence = new(static () => Stage.Current.Time.Real);
    private readonly SoundDevice m_Device = new();

    public IVoice Play(SoundBuffer buffer, float volume = 1, float pitch = 1, bool loop = false)
    {
        for (var i = m_Voices.Count - 1; i >= 0; i--)
            if (m_Voices[i].HasEnded) LetGo(i);
        // Music waits for a lost device. Other sounds are skipped, since they would all be heard at once when the device is back.
        if (!m_Device.IsOpen || m_Device.IsLost && !loop) return m_Silence.Play(buffer, volume, pitch, loop);
        try
        {
            return Start(buffer, volume, pitch, loop);
        }
        catch (InstancePlayLimitException)
        {
            Log.Info("All voices are taken, so a sound is left out.");
            return m_Silence.Play(buffer, volume, pitch, loop);
        }
    }

    /// <summary>
    /// Loads a sound as soon as the device is open. Music waits for this, since music that begins before the device is open stays silent.
    /// </summary>
    public Task Fetch(SoundBuffer buffer)
    {
        var isReady = m_Device.Opening.IsCompleted && (!m_Device.IsOpen || m_Effects.TryGetValue(buffer, out _));
        return isReady ? Task.CompletedTask : Task.Run(async () =>
        {
            if (await m_Device.Opening) m_Effects.GetValue(buffer, Load);
        });
    }

    private Voice Start(SoundBuffer buffer, float volume, float pitch, bool loop)
    {
        var instance = m_Effects.GetValue(buffer, Load).CreateInstance();
        // The device measures pitch in octaves.
        (instance.IsLooped, instance.Pitch) = (loop, MathF.Log2(Math.Clamp(pitch, 0.5f, 2)));
        var voice = new Voice(instance) { Volume = volume };
        m_Voices.Add(voice);
        instance.Play();
        return voice;
    }

    private void LetGo(int index)
    {
        m_Voices[index].Dispose();
        m_Voices.RemoveAt(index);
    }

    private static SoundEffect Load(SoundBuffer buffer) =>
        new(MemoryMarshal.AsBytes(InTwoChannels(buffer).AsSpan()).ToArray(), buffer.Rate, AudioChannels.Stereo);

    /// <summary>Returns the samples in two channels. The device would play a single channel 4.5 decibels softer.</summary>
    internal static short[] InTwoChannels(SoundBuffer buffer)
    {
        var samples = buffer.Read();
        if (buffer.Channels == 2) return samples;
        var both = new short[2 * samples.Length];
        for (var i = 0; i < both.Length; i++) both[i] = samples[i / 2];
        return both;
    }

    private sealed class Voice(SoundEffectInstance instance) : IVoice, IDisposable
    {
        public bool IsPlaying => !instance.IsDisposed && instance.State == SoundState.Playing;
        public bool HasEnded => instance.IsDisposed || instance.State == SoundState.Stopped;

        public float Volume
        {
            get => instance.IsDisposed ? 0 : instance.Volume;
            set
            {
                if (!instance.IsDisposed) instance.Volume = Math.Clamp(value, 0, 1);
            }
        }

        public void Pause()
        {
            if (IsPlaying) instance.Pause();
        }

        public bool Resume()
        {
            if (instance.IsDisposed || instance.State != SoundState.Paused) return false;
            instance.Resume();
            return true;
        }

        public void Stop()
        {
            if (!instance.IsDisposed) instance.Stop();
        }

        public void Dispose() => instance.Dispose();
    }
}
