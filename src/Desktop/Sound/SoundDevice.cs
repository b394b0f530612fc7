using Microsoft.Xna.Framework.Audio;
using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Sound;

/// <summary>Opens the system's sound device in the background, since that may take a while.</summary>
internal sealed class SoundDevice
{
    /// <summary>Ends when the device is open, or when it is known that there is none. The result says whether there is one.</summary>
    public Task<bool> Opening { get; } = Task.Run(Open);

    /// <summary>Whether the device is open. Stays false if there is none.</summary>
    public bool IsOpen => Opening is { IsCompletedSuccessfully: true, Result: true };

    private static bool Open()
    {
        Alsa.BeQuiet();
        try
        {
            SoundEffect.Initialize();
            return true;
        }
        catch (Exception fault) when (fault is NoAudioHardwareException or DllNotFoundException or TypeInitializationException)
        {
            Log.Info($"There is no sound device, so the game plays in silence: {fault.Message}");
            return false;
        }
    }
}
