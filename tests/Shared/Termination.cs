using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Quillfern.Shared;

/// <summary>Ends tests and benches when the system asks for it, for example by <c>timeout</c>.</summary>
internal static class Termination
{
    private const int EXIT_CODE = 143;

    /// <summary>Without this, the web server of a running test keeps the signal to itself, and all other tests still run.</summary>
#pragma warning disable CA2255 // Whoever uses this library may start such a server.
    [ModuleInitializer]
    internal static void Follow()
#pragma warning restore CA2255
    {
        var signal = PosixSignalRegistration.Create(PosixSignal.SIGTERM, static _ => Environment.Exit(EXIT_CODE));
        // The signal is followed only as long as something refers to it.
        AppDomain.CurrentDomain.ProcessExit += (_, _) => signal.Dispose();
    }
}
