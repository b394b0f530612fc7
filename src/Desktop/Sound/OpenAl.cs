using System.Runtime.InteropServices;

namespace Quillfern.Desktop.Sound;

/// <summary>
/// Calls the sound library that MonoGame uses, for what MonoGame doesn't offer: to notice that the sound device is gone, as after
/// headphones were unplugged, and to play through another one. Can be used on any thread. Except for <see cref="HasDevice"/>, MonoGame must
/// have opened the device before.
/// </summary>
internal static unsafe partial class OpenAl
{
    private const string LIBRARY = "openal";
    private const int CONNECTED = 0x313, STOPS_SOUNDS_WHEN_LOST = 0x19AB;

    /// <summary>Whether the system has a sound device that can be opened.</summary>
    public static bool HasDevice => alcOpenDevice(null) is not 0 and var device && alcCloseDevice(device) != 0;

    public static bool IsConnected
    {
        get
        {
            // The library leaves this value as it is while the game ends and the device is already closed.
            var isConnected = 1;
            alcGetIntegerv(Device, CONNECTED, 1, &isConnected);
            return isConnected != 0;
        }
    }

    private static nint Device => alcGetContextsDevice(alcGetCurrentContext());

    /// <summary>Lets sounds wait when their device is lost, and continue after <see cref="TryReopen"/>. Otherwise, they would end.</summary>
    public static void KeepSoundsOfLostDevice() => alDisable(STOPS_SOUNDS_WHEN_LOST);

    /// <summary>Plays everything through the system's present default device. Returns false if there is none.</summary>
    public static bool TryReopen()
    {
        var device = Device;
        var reopen = (delegate* unmanaged[Cdecl]<nint, byte*, int*, byte>)alcGetProcAddress(device, "alcReopenDeviceSOFT");
        return reopen != null && reopen(device, null, null) != 0;
    }

    [LibraryImport(LIBRARY)] private static partial nint alcOpenDevice(byte* name);
    [LibraryImport(LIBRARY)] private static partial byte alcCloseDevice(nint device);
    [LibraryImport(LIBRARY)] private static partial nint alcGetCurrentContext();
    [LibraryImport(LIBRARY)] private static partial nint alcGetContextsDevice(nint context);
    [LibraryImport(LIBRARY)] private static partial void alcGetIntegerv(nint device, int what, int size, int* values);
    [LibraryImport(LIBRARY, StringMarshalling = StringMarshalling.Utf8)] private static partial nint alcGetProcAddress(nint device, string name);
    [LibraryImport(LIBRARY)] private static partial void alDisable(int what);
}
