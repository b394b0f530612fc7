using System.Globalization;

namespace Quillfern.Server.Core;

/// <summary>Writes the log into a file, since nobody may be reading the server's output. The previous log file is kept, too.</summary>
public sealed class FileLog : ILoggerProvider
{
    private const string LAST = ".old";
    private const long MOST_BYTES = 10 * 1024 * 1024;
    private const int MOST_CHARACTERS = 1000;

    private readonly Lock m_Lock = new();
    private readonly string m_Path;
    private StreamWriter m_File;

    public FileLog(string path)
    {
        m_Path = path;
        m_File = Open();
    }

    public ILogger CreateLogger(string category) => new Writer(this, category[(category.LastIndexOf('.') + 1)..]);

    public void Dispose()
    {
        lock (m_Lock) m_File.Dispose();
    }

    /// <summary>Renames the log of a server that couldn't start, and restores the log of the last successful start.</summary>
    public void PutAside()
    {
        Dispose();
        try
        {
            File.Move(m_Path, m_Path + ".failed", overwrite: true);
            if (File.Exists(m_Path + LAST)) File.Move(m_Path + LAST, m_Path);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // This exception isn't thrown, since it would hide the reason why the server can't start.
            Console.Error.WriteLine($"The log can't be put aside: {fault.Message}");
        }
    }

    private StreamWriter Open()
    {
        try
        {
            if (File.Exists(m_Path)) File.Move(m_Path, m_Path + LAST, true);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // On Windows, another program may have the old log open. The new lines then follow those of the present log.
        }
        try
        {
            return new(m_Path, append: true) { AutoFlush = true };
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // Nobody can be told, and the game goes on without its log.
            return new(Stream.Null);
        }
    }

    private void Write(string line)
    {
        lock (m_Lock)
            try
            {
                if (m_File.BaseStream.Length > MOST_BYTES)
                {
                    m_File.Dispose();
                    m_File = Open();
                }
                m_File.WriteLine(line);
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or ObjectDisposedException)
            {
                // The disk is full, or the server is ending. Nobody can be told, and the game goes on without its log.
            }
    }

    private sealed class Writer(FileLog log, string category) : ILogger
    {
        public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;

        public bool IsEnabled(LogLevel level) => level != LogLevel.None;

        public void Log<TState>(LogLevel level, EventId id, TState state, Exception? fault, Func<TState, Exception?, string> print)
        {
            var time = DateTime.UtcNow.ToString("yyyy-MM-dd HH:mm:ss.fff", CultureInfo.InvariantCulture);
            // Text from clients can't fake lines of the log, since line breaks are removed.
            var message = string.Concat(print(state, fault).Take(MOST_CHARACTERS).Select(c => char.IsControl(c) ? ' ' : c));
            log.Write($"{time} {level,-11} {category}: {message}{(fault is null ? "" : $"\n{fault}")}");
        }
    }
}
