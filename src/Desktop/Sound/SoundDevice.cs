using Microsoft.Xna.Framework.Audio;
using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Sound;

/// <summary>
/// Opens the system's sound device in the background, since that may take a while. If the device is lost later, for example because it was
/// unplugged, opens the one that the system uses instead.
/// </summary>
internal sealed class SoundDevice
{
    private static readonly TimeSpan m_BetweenLooks = TimeSpan.FromSeconds(1);

    private volatile bool m_IsLost;

    public SoundDevice() => Task.Run(Watch);

    /// <summary>Ends when the device is open, or when it is known that there is none. The result says whether there is one.</summary>
    public Task<bool> Opening { get; } = Task.Run(Open);

    /// <summary>Whether the device was opened. Stays false if there was none at the start.</summary>
    public bool IsOpen => Opening is { IsCompletedSuccessfully: true, Result: true };

    /// <summary>Whether the device was lost and the system has no other one yet. Sounds that are played now wait for it.</summary>
    public bool IsLost => m_IsLost;

    private static bool Open()
    {
        Alsa.BeQuiet();
        try
        {
            SoundEffect.Initialize();
            OpenAl.KeepSoundsOfLostDevice();
            return true;
        }
        catch (Exception fault) when (fault is NoAudioHardwareException or DllNotFoundException or TypeInitializationException)
        {
            Log.Info($"There is no sound device, so the game plays in silence: {fault.Message}");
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
