using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Quillfern.Desktop.Tests.Support;

/// <summary>Lets the sound library play into nothing, at the right speed, so that sounds can be tested on machines without a loudspeaker.</summary>
internal static partial class SilentDevice
{
#pragma warning disable CA2255 // The library reads the variable only once, so it must be set before the first test.
    [ModuleInitializer]
    internal static void Choose()
#pragma warning restore CA2255
    {
        const string DRIVERS = "ALSOFT_DRIVERS", NONE = "null";
        if (OperatingSystem.IsWindows()) Environment.SetEnvironmentVariable(DRIVERS, NONE);
        else _ = setenv(DRIVERS, NONE, 1);
    }

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int setenv(string name, string value, int overwrite);
}
