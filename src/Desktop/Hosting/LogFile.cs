using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Hosting;

/// <summary>Writes the log of this run until the file has 16 MB, and keeps the log of the run before.</summary>
internal sealed class LogFile : IDisposable
{
    private const long MOST_BYTES = 16 << 20;

    private readonly StreamWriter m_Writer;
    private readonly Lock m_Gate = new();

    public LogFile(string path)
    {
        KeepLast(path);
        m_Writer = Open(path);
        Log.Written.Add(Write);
    }

    private static void KeepLast(string path)
    {
        try
        {
            if (File.Exists(path)) File.Move(path, path + ".last", overwrite: true);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // On Windows, the old log can't be moved while another program reads it.
            Log.Warning($"The log of the last run can't be saved: {fault.Message}");
        }
    }

    private static StreamWriter Open(string path)
    {
        try
        {
            return new StreamWriter(path) { AutoFlush = true };
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // On Windows, another program can lock the log. The game is played without it.
            Log.Warning($"This run has no log: {fault.Message}");
            return new StreamWriter(Stream.Null);
        }
    }

    public void Dispose()
    {
        Log.Written.Remove(Write);
        lock (m_Gate)
        {
            try
            {
                m_Writer.Dispose();
            }
            catch (IOException)
            {
                // If the disk is full, the last lines are lost.
            }
        }
    }

    private void Write(LogLine line)
    {
        var text = $"{DateTime.UtcNow:yyyy-MM-dd HH:mm:ss.fff} {line.Level} {line}";
        lock (m_Gate)
            try
            {
                if (m_Writer.BaseStream is { CanWrite: true, Position: < MOST_BYTES }) m_Writer.WriteLine(text);
            }
            catch (IOException)
            {
                // The disk may be full. The log continues as soon as there is room again.
            }
    }
}
