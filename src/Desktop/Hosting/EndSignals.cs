using System.Runtime.InteropServices;

namespace Quillfern.Desktop.Hosting;

/// <summary>
/// Lets Ctrl+C, a closed terminal and the system's shutdown close the game as the window's cross does, so that the game can still save
/// everything. A second Ctrl+C ends the game immediately.
/// </summary>
internal sealed class EndSignals : IDisposable
{
    private readonly PosixSignalRegistration[] m_Signals;
    private bool m_IsAsked;

    public EndSignals(Action end)
    {
        m_Signals = [.. new[] { PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP }.Select(
            signal => PosixSignalRegistration.Create(signal, Answer))];

        void Answer(PosixSignalContext signal)
        {
            // A terminal that is closed sends its signal twice, so this signal never ends the game immediately.
            var isFromTerminal = signal.Signal == PosixSignal.SIGHUP;
            signal.Cancel = isFromTerminal || !m_IsAsked;
            m_IsAsked |= !isFromTerminal;
            end();
        }
    }

    public void Dispose()
    {
        foreach (var signal in m_Signals) signal.Dispose();
    }
}
