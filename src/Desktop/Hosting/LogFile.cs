using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Hosting;

/// <summary>Writes the log of this run, and keeps that of the last.</summary>
internal sealed class LogFile : IDisposable
{
    private const long MOST_BYTES = 16 << 20;

    private readonly StreamWriter m_Writer;
    private readonly Lock m_Gate = new();

    public LogFile(string path)
    {
        if (File.Exists(path)) File.Move(path, path + ".last", overwrite: true);
        m_Writer = new StreamWriter(path) { AutoFlush = true };
        Log.Written += Write;
    }

    public void Dispose()
    {
        Log.Written -= Write;
        lock (m_Gate) m_Writer.Dispose();
    }

    private void Write(LogLine line)
    {
        var text = $"{DateTime.UtcNow:yyyy-MM-dd HH:mm:ss.fff} {line.Level} {line}";
        lock (m_Gate)
            if (m_Writer.BaseStream is { CanWrite: true, Position: < MOST_BYTES }) m_Writer.WriteLine(text);
    }
}
