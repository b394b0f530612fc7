using Microsoft.Xna.Framework.Audio;
using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Sound;

/// <summary>Opens the system's sound device beside the game, since that may take a while.</summary>
internal sealed class SoundDevice
{
    /// <summary>Ends with whether there is a device.</summary>
    public Task<bool> Opening { get; } = Task.Run(Open);

    /// <summary>False until the device is open, and for good when there is none.</summary>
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
