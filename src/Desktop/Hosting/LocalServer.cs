using System.Diagnostics;
using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Hosting;

/// <summary>
/// The server that belongs to this game, as a process of its own. It is started again when it ends, and ends itself when its standard input
/// closes, however the game ends.
/// </summary>
internal sealed class LocalServer : IDisposable
{
    private const int MOST_FAILED_STARTS = 3;
    private static readonly TimeSpan m_Pause = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan m_LongestEnd = TimeSpan.FromSeconds(5);

    private readonly TaskCompletionSource<Uri> m_Ready = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly CancellationTokenSource m_Ending = new();
    private readonly ProcessStartInfo m_Start;
    private readonly Task m_Running;
    private Process? m_Process;
    private string m_LastWords = "";

    public LocalServer(string program, string dataFolder, string address, bool test)
    {
        m_Start = new ProcessStartInfo(program)
        {
            ArgumentList = { "--with-game", "--address", address, "--data", dataFolder },
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            CreateNoWindow = true,
        };
        if (test) m_Start.ArgumentList.Add("--test");
        m_Running = Task.Run(KeepRunning);
    }

    /// <summary>The program that the build has laid beside the game.</summary>
    public static string Program { get; } =
        Path.Combine(AppContext.BaseDirectory, "server", OperatingSystem.IsWindows() ? "Quillfern.Server.exe" : "Quillfern.Server");

    /// <summary>Its address, once it listens for the first time. Fails with a <see cref="StartFault"/> when it never does.</summary>
    public Task<Uri> Ready => m_Ready.Task;

    public void Dispose()
    {
        m_Ending.Cancel();
        if (!m_Running.Wait(m_LongestEnd)) m_Process?.Kill(entireProcessTree: true);
        m_Ending.Dispose();
    }

    private async Task KeepRunning()
    {
        for (var failed = 0; !m_Ending.IsCancellationRequested;)
        {
            var listened = await RunOnce();
            if (m_Ending.IsCancellationRequested) return;
            failed = listened ? 0 : failed + 1;
            Log.Warning($"The local server has ended and is started again. {m_LastWords}");
            if (failed >= MOST_FAILED_STARTS && m_Ready.TrySetException(new StartFault(
                $"The local server doesn't start. {m_LastWords} Beside another game it needs an address of its own: --address 127.0.0.2"))) return;
            await Task.Delay(m_Pause * Math.Clamp(failed, 0, 10), m_Ending.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    /// <summary>Returns whether it has listened.</summary>
    private async Task<bool> RunOnce()
    {
        try
        {
            using var process = m_Process = Process.Start(m_Start) ?? throw new InvalidOperationException("The system starts no process.");
            process.ErrorDataReceived += (_, line) => Note(line.Data);
            process.BeginErrorReadLine();
            await using var end = m_Ending.Token.Register(() => process.StandardInput.Close());
            var listened = false;
            while (await process.StandardOutput.ReadLineAsync() is { } line) listened |= Read(line);
            await process.WaitForExitAsync();
            return listened;
        }
        catch (Exception fault) when (fault is InvalidOperationException or System.ComponentModel.Win32Exception or IOException)
        {
            m_LastWords = fault.Message;
            return false;
        }
    }

    private void Note(string? line)
    {
        if (string.IsNullOrWhiteSpace(line)) return;
        m_LastWords = line;
        Log.Info($"Server: {line}");
    }

    private bool Read(string line)
    {
        const string READY = "ready ";
        if (line.StartsWith("server-test ", StringComparison.Ordinal)) Console.WriteLine(line);
        if (!line.StartsWith(READY, StringComparison.Ordinal)) return false;
        m_Ready.TrySetResult(new Uri(line[READY.Length..]));
        return true;
    }
}
