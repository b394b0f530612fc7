using Microsoft.Xna.Framework.Audio;
using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Sound;

/// <summary>
/// Opens the system's sound device in the background, since that may take a while. If there is none, waits until one is plugged in. If the
/// device is lost later, opens the one that the system uses instead.
/// </summary>
internal sealed class SoundDevice
{
    private static readonly TimeSpan m_BetweenLooks = TimeSpan.FromSeconds(1);

    private volatile bool m_IsLost;

    public SoundDevice() => Task.Run(Watch);

    /// <summary>
    /// Ends with true when the device is open, which may take until the player plugs one in. Ends with false if there can't be any sound.
    /// </summary>
    public Task<bool> Opening { get; } = Task.Run(Open);

    /// <summary>Whether the device was opened. Stays true when it is lost later.</summary>
    public bool IsOpen => Opening is { IsCompletedSuccessfully: true, Result: true };

    /// <summary>Whether the device was lost and the system has no other one yet. Sounds that are played now wait for it.</summary>
    public bool IsLost => m_IsLost;

    private static async Task<bool> Open()
    {
        Alsa.BeQuiet();
        try
        {
            // MonoGame looks for a device only once, so it must not do so before there is one.
            if (!OpenAl.HasDevice)
            {
                Log.Info("There is no sound device. The game plays in silence until there is one.");
                do await Task.Delay(m_BetweenLooks);
                while (!OpenAl.HasDevice);
                Log.Info("There is a sound device now.");
            }
            SoundEffect.Initialize();
            OpenAl.KeepSoundsOfLostDevice();
            return true;
        }
        catch (Exception fault) when (fault is NoAudioHardwareException or DllNotFoundException or TypeInitializationException)
        {
            Log.Info($"The game can't play any sound: {fault.Message}");
            return false;
        }
    }

    private async Task Watch()
    {
        if (!await Opening) return;
        while (true)
        {
            await Task.Delay(m_BetweenLooks);
            var isLost = !OpenAl.IsConnected && !OpenAl.TryReopen();
            if (isLost != m_IsLost) Log.Info(isLost ? "The sound device is lost." : "There is a sound device again.");
            m_IsLost = isLost;
        }
    }
}
