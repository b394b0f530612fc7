namespace Quillfern.Engine.Hosting;

public enum LogLevel
{
    Debug,
    Info,
    Warning,
    Error,
}

public readonly record struct LogLine(LogLevel Level, string Text, Exception? Fault);

/// <summary>The engine's log. Listeners write it to the console, to a file, or count errors in tests.</summary>
public static class Log
{
    public static event Action<LogLine>? Written;

    public static void Debug(string text) => Write(LogLevel.Debug, text);
    public static void Info(string text) => Write(LogLevel.Info, text);
    public static void Warning(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text, Exception? fault = null) => Write(LogLevel.Error, text, fault);

    private static void Write(LogLevel level, string text, Exception? fault = null) => Written?.Invoke(new LogLine(level, text, fault));
}
