using Microsoft.Xna.Framework.Audio;
using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Sound;

/// <summary>Opens the system's sound device beside the game, since that may take a while.</summary>
internal sealed class SoundDevice
{
    private readonly Task<bool> m_Opened = Task.Run(Open);

    /// <summary>False until the device is open, and for good when there is none.</summary>
    public bool IsOpen => m_Opened is { IsCompletedSuccessfully: true, Result: true };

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
