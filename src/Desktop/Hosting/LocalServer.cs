using System.ComponentModel;
using System.Diagnostics;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Net;
using Quillfern.Protocol.Hosting;

namespace Quillfern.Desktop.Hosting;

/// <summary>
/// Runs this game's own server as a separate process. A server that has ended is started again, unless its data were written by a newer
/// version. The server ends itself when its standard input closes, so it soon ends even if the game has crashed. When the player closes the
/// game, the server first plays out the running hands.
/// </summary>
internal sealed class LocalServer : ILocalServer, IDisposable
{
    /// <summary>
    /// How many starts may fail in a row before the player is informed. The second start usually succeeds: by then, the server of a game
    /// that was just closed has ended, for example.
    /// </summary>
    private const int SILENT_FAILED_STARTS = 1;
    private static readonly TimeSpan m_Pause = TimeSpan.FromSeconds(1);

    /// <summary>A server that ends sooner than this counts as a failed start, even if it has listened.</summary>
    private static readonly TimeSpan m_ShortestRun = TimeSpan.FromSeconds(30);

    /// <summary>How long the server may take to end after the game was closed. Running hands take up to five seconds of this.</summary>
    private static readonly TimeSpan m_LongestEnd = TimeSpan.FromSeconds(7);

    private readonly TaskCompletionSource<Uri> m_Ready = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly CancellationTokenSource m_Ending = new();
    private readonly ProcessStartInfo m_Start;
    private readonly string[] m_Options;
    private Task m_Running = Task.CompletedTask;
    private ServerPlace? m_Place;
    private Process? m_Process;
    private string m_LastWords = "";

    /// <param name="address">The address at which the server must listen, or null for any free one.</param>
    public LocalServer(string program, string dataFolder, string? address, bool test)
    {
        m_Place = address is null ? null : new(address);
        m_Start = new ProcessStartInfo(program)
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            CreateNoWindow = true,
        };
        m_Options = ["--with-game", "--data", dataFolder, .. test ? (string[])["--test"] : []];
    }

    /// <summary>The server's program, which the build puts beside the game.</summary>
    public static string Program { get; } =
        Path.Combine(AppContext.BaseDirectory, "server", OperatingSystem.IsWindows() ? "Quillfern.Server.exe" : "Quillfern.Server");

    /// <summary>The server's address. The task ends when the server listens for the first time.</summary>
    public Task<Uri> Ready => m_Ready.Task;

    public ServerTrouble? Trouble { get; private set; }

    public long Player { get; set; }

    /// <summary>
    /// Starts the server. SDL must have been started before: that may launch a helper process and wait until a pipe to it closes. A server
    /// that is started at that moment inherits the pipe, so that the game would wait until the server has ended.
    /// </summary>
    public void Start() => m_Running = Task.Run(KeepRunning);

    public void Dispose()
    {
        m_Ending.Cancel();
        if (!m_Running.Wait(m_LongestEnd)) Kill();
    }

    private void Kill()
    {
        try
        {
            m_Process?.Kill(entireProcessTree: true);
        }
        catch (Exception fault) when (fault is InvalidOperationException or Win32Exception or AggregateException)
        {
            // Usually, the process has ended before it could be killed.
            Log.Info($"The server had already ended: {fault.Message}");
        }
    }

    private async Task KeepRunning()
    {
        for (var failed = 0; !m_Ending.IsCancellationRequested;)
        {
            var start = Stopwatch.GetTimestamp();
            var (listened, end) = await RunOnce();
            if (m_Ending.IsCancellationRequested) return;
            if (end == ServerEnd.NewerData)
            {
                // This server is too old for the data. Starting it again would change nothing, and would only get in the way of the newer
                // version.
                Trouble = new ServerTrouble(end, m_LastWords);
                return;
            }
            failed = listened && Stopwatch.GetElapsedTime(start) > m_ShortestRun ? 0 : failed + 1;
            Log.Warning($"The local server has ended ({end}) and is started again. {m_LastWords}");
            if (failed > SILENT_FAILED_STARTS) Trouble = new ServerTrouble(end, m_LastWords);
            // The reason disappears as soon as the server listens. If the server keeps crashing after that, the player gets time to read it.
            await Task.Delay(m_Pause * Math.Min(failed, listened ? 10 : 3), m_Ending.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    private async Task<(bool Listened, ServerEnd End)> RunOnce()
    {
        m_LastWords = "";
        try
        {
            var place = m_Place ?? ServerPlace.FindFree();
            SetOptions(place);
            using var process = m_Process = Process.Start(m_Start) ?? throw new InvalidOperationException("The system hasn't started the process.");
            process.ErrorDataReceived += (_, line) => Record(line.Data);
            process.BeginErrorReadLine();
            await using var end = m_Ending.Token.Register(() => Close(process.StandardInput));
            var listened = false;
            while (await process.StandardOutput.ReadLineAsync() is { } line) listened |= Read(line);
            // The game keeps this address, so the server must use it again after a restart.
            if (listened) m_Place = place;
            await process.WaitForExitAsync();
            return (listened, (ServerEnd)process.ExitCode);
        }
        catch (Exception fault) when (fault is InvalidOperationException or Win32Exception or IOException)
        {
            m_LastWords = fault.Message;
            return (false, ServerEnd.Unknown);
        }
    }

    private void Close(StreamWriter orders)
    {
        try
        {
            orders.WriteLine(ServerOrders.PlayOut(Player));
            orders.Close();
        }
        catch (IOException fault)
        {
            Log.Info($"The server has ended before the game: {fault.Message}");
        }
    }

    private void SetOptions(ServerPlace place)
    {
        m_Start.ArgumentList.Clear();
        foreach (var option in (string[])[.. m_Options, "--address", place.Address, "--ports", $"{place.WebPort},{place.TablePort}"])
            m_Start.ArgumentList.Add(option);
    }

    private void Record(string? line)
    {
        if (string.IsNullOrWhiteSpace(line)) return;
        // The indented lines of a crash are the stack trace, which tells players nothing.
        if (!char.IsWhiteSpace(line[0])) m_LastWords = line;
        Log.Info($"Server: {line}");
    }

    private bool Read(string line)
    {
        const string READY = "ready ";
        if (line.StartsWith("server-test ", StringComparison.Ordinal)) Console.WriteLine(line);
        if (!line.StartsWith(READY, StringComparison.Ordinal)) return false;
        Trouble = null;
        m_Ready.TrySetResult(new Uri(line[READY.Length..]));
        return true;
    }
}
